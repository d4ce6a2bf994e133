import { Vector3 } from 'three/src/math/Vector3.js';
import { Animator2 } from '#anim/Animator2';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Identity12 } from '#net/Identity';
import type { SFightAttribute } from '#protocol/cards';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import { EffectMgr, getEffectTime } from '#scene/effects/EffectMgr';
import { CRITICAL } from '#scene/effects/FightTextManager';
import { Action } from '#scene/models/AnimatorCtr';
import { AIObject } from '../ai/AIObject';
import type { GridPoint } from '../ai/AIUtils';
import { FightTimer } from '../FightTimer';
import { GridMgr } from '../map/GridMgr';
import { PosUtil } from '../PosUtil';
import { Buffs } from './Buffs';
import { HeadHp } from './HeadHp';
import { Impression } from './Impression';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** Somebody uses a skill, in a battle or on the march. */
    [LocalEventName.FightSkill]: [skillId: number, caster: HeadObject, target?: HeadObject, isHandup?: boolean];
    /** The skill with a close-up charges anew. */
    [LocalEventName.CopyHeroSkillUpdate]: [who: HeadObject];
    [LocalEventName.FightTips]: [text: string, hurtType: number, at: Vector3, who: Identity12, place: Vector3];
  }
}

/** However tall a boss is, his name stays below the bands at the top of the screen. */
const BOSS_TOP = 250;
/** Fighters further ahead than this are hidden by fog. */
const SEEN = 24;
const REMOVE_DELAY = 1000;
const HURT_TIME = 100;
/** Effects of a death by race; monsters without a race have that of humans. */
const DEATHS = ['death_human', 'death_human', 'death_psionic', 'death_machine', 'death_god', 'death_demon'];
/** Kinds of damage that change the life without any effect. */
export const SILENT = [102, 106];
/** Burns and poisons: all who suffer from them would flash and be thrown back together, second after second. */
const LASTING = 7;

/** A fighter with a life, and what shows it over the head. */
export class HeadObject extends AIObject {
  /** Metres from the foot to the point that the head bar follows. */
  headHeight = 2;
  readonly headPos = new Vector3();
  readonly headScreenPos = new Vector3();
  self = false;
  /** True for the invisible fighter that stands for a ship or robot. */
  isHide = false;
  isZhanjian = false;
  isRobot = false;
  /** What a battle says of the fighter. */
  attr = { heroId: 0, level: 0, star: 0, monsterId: 0, skinId: 0 };
  totalAttr?: SFightAttribute;
  /** The skill that is shown in a close-up, and how it charges: since when on the battle's clock, and for how long. */
  zidanSkillId = 0;
  skillCDStartClock = 0;
  private charge = 0;
  isBoss = false;
  /** Takes shape when the figure has loaded, instead of standing there all at once. */
  isForming = false;
  isDead = false;
  entityId!: Identity12;
  posIndex = 0;
  gridpos?: GridPoint;
  lastGridpos?: GridPoint;
  gridPosTy = 0;
  thero?: HeroRow;
  readonly headHp: HeadHp;
  readonly buffers = new Buffs(this);
  private readonly impression = new Impression();
  private bonesEffects: Effect3DBase[] = [];
  private life = 1;
  private most = 1;
  private isRevived = false;
  private isHpShown = false;
  private isNameShown = false;
  private hasStandIn = false;

  constructor(
    name: string,
    private readonly isFoe: boolean,
  ) {
    super(name);
    this.headHp = new HeadHp(isFoe ? 'FightHeroEnemyBar' : 'FightHeroBar');
    this.isShowHp = false;
    this.isShowName = false;
    this.animatorCtr.on('ActionFinish', this, (action: Action) => {
      if (action === Action.Die) this.laterRemove();
    });
  }

  /** Attaches an effect to a bone; without such a bone it stays where it is. */
  addEffectToBones(effect: Effect3DBase, boneName: string): void {
    const { animator } = this.animatorCtr;
    this.carry(effect);
    if (animator instanceof Animator2) {
      const name = [boneName, `${boneName}(mirrored)`].find((each) => animator.addLinkNode(each));
      if (name) animator.linkSprite3DToAvatarNode(name, effect);
      else Framework.log('无法找到骨骼', this.thero?.model, boneName);
      return;
    }
    const bone = this.model?._findByName(boneName);
    if (!bone) return;
    effect.transform.localPosition = new Vector3();
    bone.addChild(effect);
  }
  /** An effect that goes along with the fighter and ends with him. */
  carry(effect: Effect3DBase): void {
    this.bonesEffects = [...this.bonesEffects.filter((each) => !each.isDispose), effect];
  }
  /** Removes effects from the bones, since the model will be used for others. */
  private clearBonesEffect(): void {
    for (const effect of this.bonesEffects.splice(0)) effect.dispose();
  }

  /** Scales the figure, and raises the bar over its head. */
  grow(scale: number): void {
    this.transform.localScale = new Vector3(scale, scale, scale);
    this.headHeight *= scale;
  }
  protected override attach(model: Sprite3D): void {
    this.impression.wear(model, this.isBoss ? 'boss' : this.isFoe ? 'foe' : 'own');
    if (this.isForming) this.impression.form();
    super.attach(model);
  }

  /** The model can't be loaded: another one of the same race takes its place. */
  protected override missed(): void {
    const { url } = this;
    const others = heroTable.all().filter(({ model }) => URLManager.getHeroUrl(model) !== url);
    const other = others.find(({ phyle }) => phyle === this.thero?.phyle) ?? others[0];
    if (this.hasStandIn || !other) super.missed();
    else this.load(URLManager.getHeroUrl(other.model));
    this.hasStandIn = true;
  }

  get skillTime(): number {
    return this.charge;
  }
  set skillTime(time: number) {
    if (time && this.charge) Dispatcher.raise(LocalEventName.CopyHeroSkillUpdate, this);
    this.charge = time;
  }

  // ---- life

  /** Takes part in the fight and can be seen. */
  get isStanding(): boolean {
    return this.active && !this.isDead && !this.isHide;
  }
  get hp(): number {
    return this.life;
  }
  set hp(hp: number) {
    this.life = Math.min(Math.max(0, hp), this.most);
    if (this.life > 0) return;
    this.isDead = true;
    this.isShowHp = false;
    const { x, y, z } = this.transform.localPosition;
    const death = DEATHS[this.thero?.phyle ?? 0] ?? DEATHS[0]!;
    const effect = EffectMgr.createEffect3DBase(death, x, y, z);
    effect.fit(this);
    effect.time = getEffectTime(death);
    effect.play();
    this.play(Action.Die);
    this.impression.fall();
    FightTimer.timer.once(REMOVE_DELAY, this, this.laterRemove);
  }
  get maxHp(): number {
    return this.most;
  }
  initHp(hp: number, maxHp: number): void {
    this.most = maxHp;
    this.hp = hp;
    this.updateLife(hp, maxHp);
  }
  updateLife(value: number, maxValue: number, time = 0): void {
    this.headHp.updateValue(value, maxValue, time);
  }

  hurt(hurt: number, type: number, life: number): void {
    if (this.isDead) {
      if (!this.isRevived) return;
      this.returnToLife();
    }
    if (!SILENT.includes(type)) {
      if (this.animatorCtr.curname === Action.Idle) this.play(Action.Hurt);
      if (hurt > 0 && type !== LASTING)
        this.impression.hit(type === CRITICAL ? 1 : Math.min(1, 0.3 + (4 * hurt) / this.most));
    }
    this.hp = life;
    this.updateLife(this.life, this.most, HURT_TIME);
  }
  revive(hp: number, { x, y, z }: Vector3): void {
    LogUtil.debug(`复活 ${hp}`);
    this.returnToLife();
    this.isRevived = true;
    this.initHp(hp, this.most);
    this.transform.localPosition = new Vector3(x, y, z);
  }
  private returnToLife(): void {
    FightTimer.timer.clear(this, this.laterRemove);
    this.impression.rise();
    this.isShowHp = true;
    this.headHp.visible = true;
    this.active = true;
    this.isDead = false;
  }
  /** Removes the figure later, unless the fighter was revived. */
  private laterRemove(): void {
    if (this.isDead) this.event(String(LocalEventName.RemoveFormatMember), this);
  }

  // ---- head bar

  get isShowHp(): boolean {
    return this.isHpShown;
  }
  set isShowHp(isShown: boolean) {
    this.isHpShown = isShown;
    this.headHp.showHp = isShown;
  }
  get isShowName(): boolean {
    return this.isNameShown;
  }
  set isShowName(isShown: boolean) {
    this.isNameShown = isShown;
    this.headHp.showHeroName = isShown;
  }
  set objVisible(isVisible: boolean) {
    this.active = isVisible;
    this.isShowHp = isVisible;
    this.isShowName = isVisible;
  }

  override update(): void {
    super.update();
    this.impression.pass(FightTimer.timer.delta);
    FightTimer.timer.callLater(this, this.updateHpAndName);
  }
  /** During a pause bars follow the camera, and the fallen go on crumbling: nobody is to hang there half gone. */
  backUpdate(): void {
    this.updateHpAndName();
    if (this.isDead) this.impression.pass(FightTimer.timerBack.delta);
  }
  /** Bars of fighters further away are smaller. */
  private updateHpAndName(): void {
    if (this.isDead || this.isDispose || !(this.isHpShown || this.isNameShown)) return;
    const { x, y } = this.getHeadScreenPos();
    const ahead = this.transform.localPositionZ - PosUtil.followedZ;
    const near = ahead <= 0 ? 1 : Math.max(0, (100 - ahead) * 0.01);
    this.headHp.visible = ahead < SEEN && !!this.model;
    this.headHp.updatePos(x, y, near);
  }
  getHeadScreenPos(): Vector3 {
    this.headPos.copy(this.transform.position);
    this.headPos.y += this.headHeight;
    const at = PosUtil.worldToScreen(this.headPos, this.headScreenPos);
    if (this.isBoss) at.y = Math.max(at.y, BOSS_TOP);
    return at;
  }

  /** Removes the figure but keeps the fighter. */
  disposeModel(): void {
    GridMgr.clearPos(this.gridpos, this.gridPosTy);
    this.buffers.clearBuffEffects();
    this.headHp.visible = false;
    this.active = false;
  }
  override dispose(): void {
    if (this.isDispose) return;
    FightTimer.timer.clearAll(this);
    this.clearBonesEffect();
    this.buffers.clearBuffEffects();
    this.headHp.dispose();
    super.dispose();
  }
}
