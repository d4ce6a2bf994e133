/*
 * Draws the layer over a running battle and turns its buttons into commands to FightLogic.ins,
 * which holds the state of the fight. Events bring the view up to date: entering a copy refills
 * it, the start of the fight offers the skip and may introduce a boss, skills and damage add
 * texts. A tick on the battle's timer redraws the time and both life bars from the clock and the
 * fighters. initOptUI has to run before updateAll, since it creates the managers that updateAll
 * shows. onHide stops the work on both timers, gives up the kept pictures and brings the top bar
 * back.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { constTable } from '#core/tables/t_const';
import { type CopyRow, copyTable } from '#core/tables/t_copy';
import { skillTable } from '#core/tables/t_skill';
import { skinShopTable } from '#core/tables/t_skin_shop';
import { DateUtil } from '#core/time/DateUtil';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig, USUAL_TIME } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { FormationPhyleAttrInfo } from '#rules/formation/FormationPhyleAttrInfo';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import type { Main } from '#ui/fields/Copy';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { PackageManager } from '#ui/packages/PackageManager';
import { isHarmless } from '#ui/parts/offers';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { showCampBonus } from '#widgets/cells/campButton';
import { FightLogic } from '../FightLogic';
import { CLOSE_UP } from '../HeroEffectCtr';
import type { HelperSkill } from '../Playback';
import { CopyBufferFlyTipsMgr } from './CopyBufferFlyTipsMgr';
import { CopyFlyTextMgr } from './CopyFlyTextMgr';
import { CopySkillTipsMgr } from './CopySkillTipsMgr';
import type { ZhanJianFightItem } from './ZhanJianFightItem';

declare module '#core/events/Dispatcher' {
  interface Events {
    /**
     * False is raised when this screen is filled, true when it hides.
     */
    [LocalEventName.NarBarTopVisible]: [isVisible: boolean];
  }
}

/**
 * A replay offers these whatever speedsList says in the copy's row.
 */
const VIDEO_SPEEDS = [2, 3];
/**
 * Milliseconds on the stage's timer during which the fight stands still for a boss.
 */
const BOSS_TIME = 2300;
const EFFECT_TIME = 1500;
const TRIUMPH = 'UI_zdsl_01';
/** From this millisecond of a battle on its start isn't announced any more. */
const JUST_BEGUN = 100;
/**
 * The battle's clock counts milliseconds, while timeLimit is in seconds.
 */
const SECOND = 1000;
/**
 * With 29 fights the arena still refuses the skip; with 30 it allows it.
 */
const ARENA_SKIP = 30;
/** Over the top of these a feature lays a band: the floor and gains of a climb, a guardian's life. */
const WITH_BAND = [CopyType.Trail, CopyType.Valhalla];

/** Heroes with a close-up have a picture of their own for each skin. */
const closeUpOf = ({ thero, attr }: HeadObject): string =>
  thero ? URLManager.getIconHeroUrl(skinShopTable.get(attr.skinId)?.look || thero.id, 'closeup') : '';
/** Monsters without a race don't count as one more. */
const racesOf = (members: readonly HeadObject[]): number[] => members.flatMap(({ thero }) => thero?.phyle ?? []);
const sumOf = (members: readonly HeadObject[], of: (member: HeadObject) => number): number =>
  members.reduce((sum, member) => sum + of(member), 0);

/** Over the battle: both sides' life, the time, the player's fighters, and what happens to whom. */
export class CopyModule extends BaseModule<Main> {
  override readonly isKept = true;
  /**
   * Speeds on offer in this battle, replaced as a whole by updateSpeeds. An empty list hides the
   * button.
   */
  private fastList: readonly number[] = [];
  /** The speed that the next press brings. */
  private fastIndex = 0;
  /** Pictures of close-ups that may come, kept while the display is shown. */
  private readonly closeUps = new Set<string>();
  private readonly txtMgr = new CopyFlyTextMgr();
  /**
   * Both managers need layers of the view, so they can't be created before initOptUI.
   */
  private buffMgr!: CopyBufferFlyTipsMgr;
  private skillTipMgr!: CopySkillTipsMgr;

  constructor() {
    super(ModuleType.Copy, PackNameEnum.Copy);
  }
  override initOptUI(): void {
    const { view } = this;
    isHarmless(view.fast_btn);
    view.fast_btn.onClick(this, this.onFast);
    view.jump_btn.onClick(this, this.onSkip);
    // Outside a replay fight.video is missing, and a press does nothing.
    view.btn_stop_video.onClick(this, () => FightLogic.ins.fight?.video?.());
    view.buffBtn.onClick(this, () => ViewManager.showView(ModuleType.Copy, PanelType.CopyBuffView));
    view.formationBuffButtonL.on('click', this, () => this.showBonuses(true));
    view.formationBuffButtonR.on('click', this, () => this.showBonuses(false));
    this.buffMgr = new CopyBufferFlyTipsMgr(view.tips);
    this.skillTipMgr = new CopySkillTipsMgr(view.tips, this.ui3dEffect, (isOwn) => {
      // Asked anew for each name that flies, because the answer changes during a battle. Copies
      // with a band lower the names on both sides. Otherwise the own side gives way to the damage
      // count or the skill panel, and the foes' side to the bar of their ship.
      if (WITH_BAND.includes(this.copy?.type ?? 0)) return true;
      return isOwn ? !!(view.c_hurt.selectedIndex || view.c_skill.selectedIndex) : view.enemyZhanJian.visible;
    });
    // These layers only show things, so touches have to pass through them to what lies beneath.
    for (const layer of [view.scene, view.tips, view.closeUp]) layer.touchable = false;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.EnterCopy, this, () => this.updateAll());
    this.addAutoLocalEvent(LocalEventName.CopyTimeUpdate, this, this.tick);
    // A start that belongs to another kind of copy than the current fight is ignored.
    this.addAutoLocalEvent(LocalEventName.FightStart, this, (copyType) => {
      if (copyType === FightLogic.ins.fight?.info.copyType) this.onFightStart();
    });
    this.addAutoLocalEvent(LocalEventName.FightSkill, this, (skillId, { thero, attr, self }) =>
      this.skillTipMgr.play(skillId, thero ? HeroUtil.getIconUrlByHeroId(thero.id, attr.skinId) : '', self),
    );
    this.addAutoLocalEvent(LocalEventName.FightTips, this, this.updateHurtCount);
    this.addAutoLocalEvent(LocalEventName.FightPlayZiDangEffect, this, this.showCloseUp);
    // The close-up also hides itself when its animation ends; whichever comes first wins, and the
    // second changes nothing.
    this.addAutoLocalEvent(LocalEventName.FightPlayZiDangEffectFinish, this, () => {
      this.view.closeUp.visible = false;
    });
    this.addAutoLocalEvent(LocalEventName.FightWinEffect, this, () => this.playEffect(TRIUMPH));
    // updateAll hides both bars, so a side's bar appears with its first message. The cd goes on as
    // the time of the next salvo on the battle's clock, and players[0] is the own side, players[1]
    // the other.
    this.addAutoNetEvent(NetEventName.CopyFightZhanJianSkillUpdate, this, (skill) => {
      const bar = this.barOf(skill);
      bar.updateAll(skill.cd, FightLogic.ins.field.players[skill.enemy ? 1 : 0]?.machineSkills ?? []);
      bar.visible = true;
    });
    // This relies on the robots that the bar stored in its own updateAll; a skill that isn't among
    // them changes nothing there.
    this.addAutoNetEvent(NetEventName.CopyFightRobotSkillUpdate, this, (skill) => {
      this.barOf(skill).updateRobot(skill);
    });
  }
  /**
   * The row of the fight's copyId comes first, then the one configured for its copyType. It is
   * looked up on each read, so it follows the current fight, and callers have to cope with
   * undefined.
   */
  private get copy(): CopyRow | undefined {
    const { fight } = FightLogic.ins;
    return copyTable.get(fight?.copyId ?? 0) ?? CopyConfig.getCfgByCopyType(fight?.info.copyType ?? 0);
  }
  /**
   * The callback that stops a replay is also the mark by which one is known.
   */
  private get isVideo(): boolean {
    return !!FightLogic.ins.fight?.video;
  }

  /**
   * Runs for each copy entered, also while the screen is already open. What the last battle may
   * have left, such as the ships' bars, a close-up or the triumph, is therefore cleared before the
   * new names and fighters are filled in.
   */
  override updateAll(): void {
    const { view, copy } = this;
    const { ins } = FightLogic;
    view.myZhanJian.visible = false;
    view.enemyZhanJian.visible = false;
    view.closeUp.visible = false;
    this.ui3dEffect.removeEffect3d(TRIUMPH);
    view.c_video.selectedIndex = this.isVideo ? 1 : 0;
    view.playerNameL.text = ins.names.own;
    view.playerNameR.text = ins.names.foe;
    showCampBonus(view.formationBuffButtonL, racesOf(ins.membersOf(true)));
    showCampBonus(view.formationBuffButtonR, racesOf(ins.membersOf(false)));
    view.heroList.data = ins.membersOf(true);
    view.copyNameCtr.selectedIndex = copy?.type === CopyType.MainLine ? 1 : 0;
    view.copyName.text = CopyConfig.getCheckpointName(Cache.handup.id);
    view.c_hurt.selectedIndex = 0;
    this.updateSkillPanel();
    this.updateSpeeds();
    // Before the start there is nothing to skip; onFightStart decides about the button again.
    view.jump_btn.visible = ins.isStart && !!copy?.canSkip;
    this.txtMgr.show();
    this.buffMgr.show();
    Dispatcher.raise(LocalEventName.NarBarTopVisible, false);
    // The loop fires for the first time after a second, so the direct call below fills time and
    // life at once.
    FightTimer.timer.loop(SECOND, this, this.tick);
    this.tick();
  }
  /**
   * The skill comes from the player's cache and not from the fight, so a replay leaves the panel
   * closed. An open panel also makes the own side's skill names start lower.
   */
  private updateSkillPanel(): void {
    const isSecure = this.copy?.type === CopyType.GuildRealm && !this.isVideo;
    this.view.c_skill.selectedIndex = isSecure ? 1 : 0;
    if (isSecure) this.view.skillDescTxt.text = skillTable.get(Cache.secureArea.getFightSkillId())?.desc ?? '';
  }
  private tick(): void {
    const { view } = this;
    const { ins } = FightLogic;
    // A clock below zero counts as zero, which shows the full limit. With a timeLimit of 90 and a
    // clock of 30500, left is 59.5 seconds.
    const left = (this.copy?.timeLimit ?? USUAL_TIME) - Math.max(0, ins.clock) / SECOND;
    view.time.text = `${Lang.get('倒计时：')}${DateUtil.formatTime(left)}`;
    // The life of a whole side as a part of its greatest life, used directly as the bar's scale.
    // Two fighters with 50 of 100 and 0 of 300 give 50 / 400 = 0.125. The lower bound of 1 makes
    // an empty side 0 instead of dividing by zero.
    const share = (members: readonly HeadObject[]): number =>
      sumOf(members, ({ hp }) => hp) /
      Math.max(
        1,
        sumOf(members, ({ maxHp }) => maxHp),
      );
    const own = ins.membersOf(true);
    // Fighters are compared by identity and order, so a mere change of life doesn't give the list
    // new data every second.
    const { data: listed } = view.heroList;
    // a hero has joined, or the field was set up anew
    if (own.length !== listed?.length || own.some((hero, i) => hero !== listed[i])) view.heroList.data = own;
    view.tbarl.scaleX = share(own);
    view.tbarr.scaleX = share(ins.membersOf(false));
  }
  /**
   * Damage is counted in a GuildBoss copy only, and rounded up: 1200.3 is shown as 1201.
   */
  private updateHurtCount(): void {
    const isCounted = this.copy?.type === CopyType.GuildBoss;
    this.view.c_hurt.selectedIndex = isCounted ? 1 : 0;
    if (isCounted) this.view.txt_hurt.text = String(Math.ceil(FightLogic.ins.totalDmg));
  }
  private showBonuses(isOwn: boolean): void {
    const phyles = racesOf(FightLogic.ins.membersOf(isOwn));
    ViewManager.showView(ModuleType.Formation, PanelType.FormationRestraintWindow, FormationPhyleAttrInfo.of(phyles));
  }
  /**
   * The order is fixed, own side first: barOf picks by index.
   */
  private get bars(): ZhanJianFightItem[] {
    return [this.view.myZhanJian, this.view.enemyZhanJian];
  }
  private barOf({ enemy }: HelperSkill): ZhanJianFightItem {
    return this.bars[enemy ? 1 : 0]!;
  }

  // ---- speed and skip

  private updateSpeeds(): void {
    const { view, copy } = this;
    // Starts the cycle anew. In a normal battle the index kept in the cache is then put into
    // fastIndex and onFast is called as if pressed, so the speed and the title are set in one
    // place. With speeds [2, 3] and a kept 1, the battle runs at 3 and the next press returns to
    // 1.
    this.fastList = this.isVideo ? VIDEO_SPEEDS : (copy?.speedsList ?? []);
    this.fastIndex = 0;
    view.fast_btn.title = Lang.get('加速');
    view.fast_btn.visible = this.fastList.length > 0;
    // Below zero nothing is restored: a replay doesn't take over the speed chosen for battles, and
    // an empty list has none to offer.
    const chosen = this.isVideo || !this.fastList.length ? -1 : Cache.copy.fastIdx;
    if (chosen < 0 || !this.maySpeedUp) return;
    this.fastIndex = chosen;
    this.onFast();
  }
  /**
   * Reaching either number is enough to speed up. Without the FightSpeed row both are 0.
   */
  private get limits(): { level: number; vip: number } {
    const row = constTable.get('FightSpeed');
    return { level: row?.value ?? 0, vip: row?.value2 ?? 0 };
  }
  private get maySpeedUp(): boolean {
    return Cache.role.level >= this.limits.level || Cache.role.vipLevel >= this.limits.vip;
  }
  private onFast(): void {
    if (!this.maySpeedUp) {
      notices.roll(Lang.get('玩家{0}级或VIP{1}开启', this.limits.level, this.limits.vip));
      return;
    }
    // Kept before the index moves on, so the cache holds the speed now chosen and not the next
    // one. Presses in a replay leave it alone.
    if (!this.isVideo) Cache.copy.fastIdx = this.fastIndex;
    // Past the end of the list there is no speed, which stands for the normal one. With [2, 3] the
    // presses give 2, 3, 1 and then 2 again, while fastIndex goes 1, 2, 0, 1.
    const speed = this.fastList[this.fastIndex];
    this.fastIndex = speed ? this.fastIndex + 1 : 0;
    FightLogic.ins.timeSpeed = speed ?? 1;
    this.view.fast_btn.title = speed ? `X${speed}` : Lang.get('加速');
  }
  private onSkip(): void {
    const type = this.copy?.type;
    // a climb that waits for a choice has no fight to skip: the choice opens again
    if (type === CopyType.Trail && !this.isVideo && Cache.trail.checkWatingAndEnter()) return;
    if (type === CopyType.Arena && Cache.arena.count < ARENA_SKIP)
      notices.roll(Lang.get('本赛季挑战{0}次后可跳过', ARENA_SKIP));
    else if (FightLogic.ins.fight?.end) {
      // what the server tells in parts waits for the end of the introduction
      this.endIntroduction();
      // Comes after endIntroduction, so that a waiting fightBoss can't resume a fight that was
      // skipped.
      FightLogic.ins.skipCurFight();
    }
  }

  // ---- great moments

  private onFightStart(): void {
    const { copy } = this;
    // whoever comes back finds it in the middle
    this.tick();
    this.view.jump_btn.visible = !!copy?.canSkip;
    // what comes later comes at once: close-ups with their pictures, and the result before the screen behind it is seen
    for (const hero of FightLogic.ins.membersOf(true)) if (hero.zidanSkillId) this.keepCloseUp(closeUpOf(hero));
    void PackageManager.load(PackNameEnum.FightResult);
    // At a clock of 100 or more the pictures are still prepared, but neither the boss nor the
    // opening effect is shown.
    if (FightLogic.ins.clock >= JUST_BEGUN) return;
    // The boss is looked up by the player's own stage in the cache, which needn't be the stage of
    // a replay.
    const boss =
      copy?.type === CopyType.MainLine && !this.isVideo ? CopyConfig.getZjBossCfg(Cache.handup.id) : undefined;
    if (!boss) this.playBegin();
    else {
      // only the boss moves: no blow falls behind the picture
      FightLogic.ins.pause(FightLogic.ins.membersOf(false).find(({ isBoss }) => isBoss)?.entityId);
      ViewManager.showView(ModuleType.Copy, PanelType.CopyBossTipsView, boss);
      // Waits on the stage's timer, because the battle's belongs to the fight that was just
      // paused.
      timer.once(BOSS_TIME, this, this.fightBoss);
    }
  }
  /**
   * Fighters may share a picture. The set makes sure that putImage is called with true once for
   * each address, to be matched by one call with false in onHide.
   */
  private keepCloseUp(url: string): void {
    if (this.closeUps.has(url)) return;
    this.closeUps.add(url);
    AssetsManager.putImage(url, true);
    void loader.load(url, 'image');
  }
  /**
   * Resumes first, since the opening effect is timed by the battle's timer.
   */
  private fightBoss(): void {
    FightLogic.ins.resume();
    this.playBegin();
  }
  private playBegin(): void {
    this.playEffect('UI_jrzd_01');
  }
  /** A boss who is beaten already needs no introduction. */
  private endIntroduction(): void {
    timer.clear(this, this.fightBoss);
    ViewManager.hideView(ModuleType.Copy, PanelType.CopyBossTipsView);
  }
  /**
   * Passing the battle's timer ties the effect's duration to the fight and not to the stage.
   */
  private playEffect(name: string): void {
    this.ui3dEffect.addEffect3d(name, this.view, EFFECT_TIME, 0, 0, false, FightTimer.timer);
  }
  private showCloseUp(hero: HeadObject): void {
    const { closeUp } = this.view;
    closeUp.txt_skill.text = skillTable.get(hero.zidanSkillId)?.name ?? '';
    closeUp.loader_hero.url = closeUpOf(hero);
    closeUp.visible = true;
    closeUp.show.play(() => {
      closeUp.visible = false;
    });
    this.ui3dEffect.addEffect3d('UI_zd_01', closeUp, CLOSE_UP);
  }

  /**
   * The screen has work on both timers: the boss's wait on the stage's, the tick on the battle's.
   * The countdowns in the ships' bars are stopped separately through clearTime.
   */
  override onHide(): void {
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    for (const bar of this.bars) bar.clearTime();
    this.txtMgr.hide();
    this.buffMgr.hide();
    this.skillTipMgr.clear();
    this.endIntroduction();
    // Gives back what keepCloseUp took; emptying the set afterwards lets the next battle take its
    // pictures anew.
    for (const url of this.closeUps) AssetsManager.putImage(url, false);
    this.closeUps.clear();
    Dispatcher.raise(LocalEventName.NarBarTopVisible, true);
    super.onHide();
  }
}
