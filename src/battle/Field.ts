import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { skillTable } from '#core/tables/t_skill';
import { EntityUtils } from '#core/values/EntityUtils';
import { Tween } from '#engine/stage/Tween';
import type { Identity, Identity12 } from '#net/Identity';
import type { Point } from '#net/Point';
import type { SFightAttribute } from '#protocol/cards';
import type { SFightInfo, SFightSide, SMapFightEntity, SMapFightPlayer } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { AIUtils, type GridPoint } from '#scene/ai/AIUtils';
import { Format } from '#scene/fighters/Format';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { Hero, Monster } from '#scene/fighters/Hero';
import { G } from '#scene/G';
import { HandupLogic } from '#scene/HandupLogic';
import { GridMgr } from '#scene/map/GridMgr';
import { Action } from '#scene/models/AnimatorCtr';
import { FightPreload } from '#scene/preload/FightPreload';
import { FightUtil } from './FightUtil';

/** A side that stands on the first rows is the near one; otherwise the field is shown from its other end. */
const OWN_ROWS = 2;
const AHEAD = 1000;
/** These battles take place where the party is on its march, others at the beginning of the map. */
const ON_THE_WAY = [CopyType.MainLine, CopyType.Trail];
/** Milliseconds in which a party that stays takes its places again. */
const GATHERS = 900;
/** Moves both sides towards the middle of the screen. */
const BEHIND = 2;

/** Who stands on the battle's grid, and where. */
export class Field {
  readonly sides: Format[] = [];
  readonly names = { own: '', foe: '' };
  /** Owners of the sides, the own one first. */
  players: SMapFightPlayer[] = [];
  private readonly sideOf = new Map<string, Format>();
  /** Those whose figures are still on their way. */
  private readonly awaited = new Set<HeadObject>();
  private flipZ = 0;
  /** Where the grid begins. */
  startZ = 0;
  /** The player's side. In a replay it is the one that stands nearer. */
  ownId?: Identity;

  /** Places the fighters. Those who stayed from the last battle run to their new places. */
  createPlayers(info: SFightInfo, isVideo: boolean, stayed: ReadonlyMap<number, Vector3> = new Map()): void {
    const { gameScene: scene } = G.sceneManager;
    this.startZ = !isVideo && ON_THE_WAY.includes(info.copyType) ? scene.startZ || 0 : 0;
    HandupLogic.ins.stop();
    FightPreload.ins.clear();
    scene.clear();
    if (!stayed.size) scene.poses.moveCameraAngle(false);
    GridMgr.clear();
    const sides = (info.sides as (SFightSide | null)[]).filter((side) => !!side);
    if (sides.length < info.sides.length) Framework.logError('服务器下发战斗数据异常！msgs.SFightSide为空');
    this.ownId = isVideo ? FightUtil.chooseSelfEntityId(info) : Cache.role.entityId;
    const isOwn = ({ player }: SFightSide): boolean =>
      EntityUtils.isSameEntity((player as SMapFightPlayer).entityId, this.ownId);
    const rows = (of: readonly SFightSide[]): number[] =>
      of.flatMap(({ entities }) => (entities as SMapFightEntity[]).map(({ pos }) => pos.y));
    const isTurned = !isVideo && rows(sides.filter(isOwn)).some((row) => row > OWN_ROWS);
    const all = rows(sides);
    this.flipZ = isTurned ? Math.max(...all) : 0;
    // sideways, both sides stand around the middle of the map
    if (AIUtils.isMoveX) this.startZ = ((Math.max(...all) - Math.min(...all) + 1) / 2) * AIUtils.gh;
    for (const side of sides) this.addSide(side, isOwn(side), info.copyType);
    Dispatcher.raise(LocalEventName.SetFollowZ, BEHIND);
    for (const hero of this.membersOf(true)) gather(hero, stayed.get(hero.attr.heroId));
  }
  /** Where the party stands that goes on to the next floor of a climb. */
  staying(copyType: number): Map<number, Vector3> {
    const [own] = this.sides;
    if (copyType !== CopyType.Trail || own?.copyType !== copyType) return new Map();
    const heroes = this.membersOf(true).filter(({ isStanding }) => isStanding);
    return new Map(heroes.map(({ attr, transform }) => [attr.heroId, transform.localPosition.clone()]));
  }
  private addSide({ player: owner, entities }: SFightSide, isOwn: boolean, copyType: number): void {
    const { gameScene: scene } = G.sceneManager;
    const player = owner as SMapFightPlayer;
    this.names[isOwn ? 'own' : 'foe'] = player.name;
    const format = new Format(player.entityId, scene.objBox!, isOwn);
    format.copyType = copyType;
    format.isFight = true;
    scene.addEntity(player.entityId, format, this.ownId);
    this.sideOf.set(player.entityKey.sign, format);
    for (const entity of entities as SMapFightEntity[]) this.createHero(format, entity);
    const { zhanjianKey, machineKey } = player;
    if (zhanjianKey.id) this.addHelper(format, zhanjianKey).isZhanjian = true;
    if (machineKey.id) this.addHelper(format, machineKey).isRobot = true;
    if (isOwn) this.sides.unshift(format);
    else this.sides.push(format);
    this.players = isOwn ? [player, ...this.players] : [...this.players, player];
  }
  private createHero(format: Format, entity: SMapFightEntity): HeadObject {
    const attr = FightUtil.changeShowsToHero(entity.entityShows);
    const look = FightUtil.getEntityModelAndName(attr);
    const fighter = format.self ? new Hero() : new Monster();
    fighter.entityId = entity.entityKey;
    fighter.posIndex = entity.posIndex;
    fighter.gridpos = this.getPos(entity.pos);
    fighter.lastGridpos = fighter.gridpos;
    fighter.thero = look.hero;
    fighter.attr = attr;
    fighter.totalAttr = (entity.totalAttr as SFightAttribute | null) ?? undefined;
    fighter.self = format.self;
    fighter.isForming = !format.self;
    fighter.isBoss = !format.self && look.isBoss;
    fighter.grow(look.scale);
    fighter.headHeight = look.headHeight;
    fighter.headHp.heroName = String(entity.level);
    fighter.headHp.phyle = look.hero?.phyle ?? 0;
    fighter.objVisible = true;
    if (format.self)
      fighter.zidanSkillId = Math.max(0, ...entity.skills.filter((skillId) => skillTable.get(skillId)?.bullet));
    format.addMember(fighter, this.startZ);
    const { x, z } = fighter.transform.position;
    fighter.lookAt(new Vector3(x, 0, z + (format.self ? AHEAD : -AHEAD)));
    fighter.play(Action.Idle);
    // who comes without life falls where he stands
    fighter.initHp(entity.curLife, entity.maxLife);
    this.awaited.add(fighter);
    fighter.onLoaded = () => this.awaited.delete(fighter);
    FightPreload.ins.addRes(look.model);
    fighter.load(look.model);
    // of the party only those appear whom the march hasn't left there
    fighter.isForming = true;
    return fighter;
  }
  /** Ships and robots have no place on the grid: an invisible fighter uses their skills. */
  private addHelper(format: Format, key: Identity12): HeadObject {
    const helper = format.self ? new Hero() : new Monster();
    Object.assign(helper, { entityId: key, isHide: true, self: format.self, objVisible: false });
    format.members.set(key.sign, helper);
    return helper;
  }
  /** Adds a fighter to a running battle. */
  join(entity: SMapFightEntity): HeadObject | undefined {
    const format = this.sideOf.get(entity.ownerEntityKey.sign);
    const fighter = format && this.createHero(format, entity);
    // each new member of the party sets the camera back
    if (format?.self) Dispatcher.raise(LocalEventName.SetFollowZ, BEHIND);
    return fighter;
  }

  getPos({ x, y }: Point): GridPoint {
    return { x, y: this.flipZ ? this.flipZ - y : y };
  }
  placeOf(cell: Point): Vector3 {
    return AIUtils.sgposToCpos(this.getPos(cell), this.startZ);
  }
  /** Whoever is gone is nobody's member: a map that is on its way clears the field before the battle leaves it. */
  fighter(key: Identity12): HeadObject | undefined {
    return this.sides.find(({ members }) => members.has(key.sign))?.getMember(key);
  }
  /** Those on the screen, in the order of their places. */
  get everybody(): HeadObject[] {
    return this.sides.flatMap(({ members }) => [...members.values()].filter(({ isHide }) => !isHide));
  }
  membersOf(isOwn: boolean): HeadObject[] {
    return this.everybody.filter(({ self }) => self === isOwn);
  }

  /** The own side is the player's, and not that of a replay. */
  get isPlayers(): boolean {
    return EntityUtils.isMySelf(this.ownId);
  }
  /** Nobody may hide a boss, or somebody who fights alone. */
  get seenBeside(): 'duel' | 'party' | undefined {
    const alone = [true, false].filter((isOwn) => this.membersOf(isOwn).length === 1).length;
    if (alone === 2) return 'duel';
    return alone || this.everybody.some(({ isBoss }) => isBoss) ? 'party' : undefined;
  }
  get isThere(): boolean {
    return !this.awaited.size;
  }
  clear(): void {
    this.awaited.clear();
    const { gameScene: scene } = G.sceneManager;
    // on another map the party may march already, under the same id
    for (const side of this.sides.splice(0))
      if (scene.getEntity(side.entityId) === side) scene.removeEntity(side.entityId);
    this.players = [];
    this.sideOf.clear();
  }
}

function gather(hero: HeadObject, from?: Vector3): void {
  if (!from) return;
  const { transform } = hero;
  const { x, z } = transform.localPosition;
  transform.localPosition = from;
  hero.lookAt(new Vector3(x, 0, z));
  hero.play(Action.Run);
  Tween.to(transform, { localPositionX: x, localPositionZ: z }, GATHERS, 'linear', () => {
    if (hero.isDispose || !hero.isAIStop) return;
    hero.play(Action.Idle);
    hero.lookAt(new Vector3(x, 0, z + AHEAD));
  });
}
