/*
 * Holds the rules of warships: unlocking, growing and resetting them, their skins and relations,
 * and which ship flies with which team. The calls that change a fleet go through work, which
 * applies the change, drops the cached gains, pushes the new state and reports the heroes as
 * changed when the gains differ. Fights and hero attributes read the fleet through fleetOf, which
 * builds one from the level for a neighbour instead of taking stored state. The deeds at the end
 * count ships straight from the stored fleet.
 */
import { constTable } from '#core/tables/t_const';
import { missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { SIntIntPair } from '#protocol/value';
import { CMD_ZHAN_JIAN_BLESS_INC, CMD_ZHAN_JIAN_INFO, SZhanJianBlessInc } from '#protocol/warship';
import { CopyType } from '#rules/copies/CopyType';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionType } from '#rules/missions/MissionType';
import { MoneyId } from '#rules/player/MoneyId';
import { FIRST_SKIN, ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import { type Bonus, type Family, Refusal, tell } from '../family';
import { give, owned, pay } from '../goods/bag';
import { facts } from '../people/facts';
import { type Fleet, fleetAt, infoOf, noShips, SHIPS, sendShip } from '../people/fleets';
import { heroesChanged } from '../people/heroes';
import { isNeighbour } from '../people/neighbours';
import type { Session } from '../Session';
import { statusOf } from './mission';

/** What a step adds to the bless. */
const STEP = 10;

/**
 * One fleet per level, shared by all neighbours of that level, so nothing may change a fleet taken
 * from here. Sharing the object also lets the cache of gains serve them all.
 */
const known = new Map<number, Fleet>();
/** The ships of neighbours follow from their level. */
function fleetOf(session: Session): Fleet {
  if (!isNeighbour(session)) return session.of(zhanjian);
  const { level } = session.player;
  let fleet = known.get(level);
  if (!fleet) known.set(level, (fleet = fleetAt(level)));
  return fleet;
}
/** Gains are asked for once per hero: kept until the ships change. */
const gains = new WeakMap<Fleet, Bonus[]>();
function gainsOf(fleet: Fleet): Bonus[] {
  // The key is the object and not its content. Whoever changes a fleet in place has to delete its
  // entry, as work and growFleet do, or the heroes keep their old gains.
  let known = gains.get(fleet);
  if (!known) {
    known = ZhanJianUtil.getFleetAttr(infoOf(fleet)).map(({ type, value }): Bonus => [0, type, value]);
    gains.set(fleet, known);
  }
  return known;
}
/** Gives a player the ships that somebody of his level usually has. */
export function growFleet(session: Session): void {
  const fleet = session.of(zhanjian);
  // Copies into the stored object instead of replacing it, so the session keeps the same fleet.
  Object.assign(fleet, fleetAt(session.player.level));
  gains.delete(fleet);
}

/** Changes the ships, then tells the page about them and about the heroes' new power. */
function work(session: Session, change: (fleet: Fleet) => void): void {
  const fleet = session.of(zhanjian);
  // Kept as text because the change happens in place and leaves no old fleet to compare with.
  const before = String(gainsOf(fleet));
  // A refusal thrown in here skips the pushes and the dropping of the cache. The changes passed in
  // therefore make their checks and payments before they write to the fleet.
  change(fleet);
  gains.delete(fleet);
  session.push(CMD_ZHAN_JIAN_INFO, infoOf(fleet));
  if (String(gainsOf(fleet)) !== before) heroesChanged(session);
}
function needShip({ unlockMap }: Fleet, type: number): void {
  // An unlocked ship has a level and a skill level, which is why the calls read both without a
  // default after this check.
  if (!unlockMap[type]) throw new Refusal('BadParameter');
}
/** The value, or a refusal where there is none. */
function need<T>(row: T | undefined): T {
  // Refuses whatever is falsy, which suits table rows, as these are objects; a count of 0 would be
  // refused too.
  if (!row) throw new Refusal('BadParameter');
  return row;
}
/**
 * Coins have a column of their own beside the cost. The refund reads the cost alone and so leaves
 * them out.
 */
const withCoins = (cost: string, coins: number): Reward[] => [...readRewards(cost), { id: MoneyId.coin, count: coins }];

/** All that was spent on a ship but coins. */
function spentOn({ levelMap, blessMap, skillMap, jingLianLevelMap, starMap, danMap }: Fleet, type: number): Reward[] {
  // Lists the rows already paid for, from the first up to the one before the level: level 3
  // counted from 1 gives rows 1 and 2.
  const below = <T>(level: number, from: number, rowOf: (level: number) => T | undefined): T[] =>
    Array.from({ length: Math.max(0, level - from) }, (_, i) => need(rowOf(from + i)));
  // The cost is the price of one step, and a step adds 10: a bless of 20 at 3 alloy a step makes
  // 20 * 3 / 10 = 6 alloy.
  const steps = (cost: string, bless: number): Reward[] =>
    readRewards(cost).map(({ id, count }) => ({ id, count: (count * bless) / STEP }));
  const level = levelMap[type] ?? 1;
  // Finished levels count with their full need, the current one with the bless gathered so far.
  // Star rows hold the price of reaching the star, so they are counted from 1 up to the star
  // itself; row 0 is the unlock price and is not paid back.
  const spent = [
    ...below(level, 1, (each) => ZhanJianConfig.getUpgradeCfg(type, each)).flatMap((row) => steps(row.cost, row.bless)),
    ...steps(need(ZhanJianConfig.getUpgradeCfg(type, level)).cost, blessMap[type] ?? 0),
    ...[
      ...below(skillMap[type] ?? 1, 1, (each) => ZhanJianConfig.getSkillCfg(type, each)),
      ...below(jingLianLevelMap[type] ?? 0, 0, (each) => ZhanJianConfig.getJingLianCfg(type, each)),
      ...below((starMap[type] ?? 0) + 1, 1, (each) => ZhanJianConfig.getStarCfg(type, each)),
    ].flatMap(({ cost }) => readRewards(cost)),
    { id: ZhanJianUtil.pill?.id ?? 0, count: danMap[type] ?? 0 },
  ];
  // Several kinds of growth may use the same item, so the counts are added up to one entry per
  // item. Entries of 0, such as a bless not begun or pills not used, are dropped.
  const sums = new Map<number, number>();
  for (const { id, count } of spent) sums.set(id, (sums.get(id) ?? 0) + count);
  return [...sums].filter(([, count]) => count > 0).map(([id, count]) => ({ id, count }));
}

const tasksOf = (chapter: number) => missionTable.where({ type: MissionType.Warship, extend: chapter });
/**
 * Being finished is not enough, the rewards of the tasks must be claimed. A chapter without tasks
 * counts as claimed, since every holds for an empty list.
 */
const isClaimed = (session: Session, chapter: number): boolean =>
  tasksOf(chapter).every(({ id }) => statusOf(session, id) === MissionStatus.Committed);

/** Warships: how they grow, which of them flies with a team, and what they fire. */
export const zhanjian: Family<Fleet> = {
  name: 'zhanjian',
  start: noShips,
  data: [
    tell(CMD_ZHAN_JIAN_INFO, (session) => infoOf(session.of(zhanjian))),
    // this push tells of a moment
    tell(CMD_ZHAN_JIAN_BLESS_INC, () => null),
  ],
  common: (session) => gainsOf(fleetOf(session)),
  arm: (session, copyType, force, team) => sendShip(infoOf(fleetOf(session)), copyType, force, team),
  // Concerns items that belong to a skin; others are let through. What lies in the bag counts as
  // well, so nobody collects more items than the skin has stars left for.
  withholds(session, { itemId }) {
    const { type, subtype } = ItemConfig.getCfg(itemId) ?? {};
    if (type !== ItemType.Warship || !subtype) return false;
    return !ZhanJianUtil.canUseSkinItem(infoOf(session.of(zhanjian)), subtype, owned(session, itemId));
  },
  missions: () => missionTable.where({ type: MissionType.Warship }),
  calls: {
    'RPC_ZhanJian_Proxy.async_unlockZhanJian': (session, type) =>
      work(session, (fleet) => {
        if (fleet.unlockMap[type]) throw new Refusal('BadParameter');
        // Row 0 of the stars holds the price of the ship itself.
        pay(session, need(ZhanJianConfig.getStarCfg(type, 0)).cost);
        fleet.unlockMap[type] = true;
        // Level and skill start at 1 and must be written here, because later calls rely on them.
        // Refinement, stars, bless and pills may stay absent and are read as 0.
        fleet.levelMap[type] = 1;
        fleet.skillMap[type] = 1;
        // the first ship joins the campaign's party at once
        fleet.equipZhanJian[CopyType.MainLine] ??= { 0: type };
      }),
    'RPC_ZhanJian_Proxy.async_upgradeZhanJian': (session, type) =>
      work(session, (fleet) => {
        needShip(fleet, type);
        const level = fleet.levelMap[type]!;
        const { cost, coins, bless } = need(ZhanJianConfig.getUpgradeCfg(type, level));
        // The row of a level tells the price of leaving it. The next row has to exist before
        // anything is paid, so the highest level takes no more steps.
        need(ZhanJianConfig.getUpgradeCfg(type, level + 1));
        pay(session, withCoins(cost, coins));
        const gathered = (fleet.blessMap[type] ?? 0) + STEP;
        const isFull = gathered >= bless;
        // What goes beyond the need is carried into the next level. With 10 gathered and a need of
        // 20 the step gives 20 - 20 = 0 and one level more.
        fleet.blessMap[type] = isFull ? gathered - bless : gathered;
        if (isFull) fleet.levelMap[type] = level + 1;
        const blessInc = [record(SIntIntPair, { first: STEP, second: 100 })];
        // Goes out before the push of the whole fleet, which work sends after the change.
        session.push(CMD_ZHAN_JIAN_BLESS_INC, record(SZhanJianBlessInc, { type, blessInc }));
      }),
    'RPC_ZhanJian_Proxy.async_upgradeZhanJianSkill': (session, type) =>
      work(session, (fleet) => {
        needShip(fleet, type);
        const level = fleet.skillMap[type]!;
        const { cost, coins, needLevel } = need(ZhanJianConfig.getSkillCfg(type, level));
        need(ZhanJianConfig.getSkillCfg(type, level + 1));
        // The skill may not run ahead of the ship: the row of the current skill level names the
        // ship level needed for the next.
        if (fleet.levelMap[type]! < needLevel) throw new Refusal('ConditionNotMet');
        pay(session, withCoins(cost, coins));
        fleet.skillMap[type] = level + 1;
      }),
    'RPC_ZhanJian_Proxy.async_jingLianZhanJian': (session, type) =>
      work(session, (fleet) => {
        needShip(fleet, type);
        const level = fleet.jingLianLevelMap[type] ?? 0;
        const { cost, coins } = need(ZhanJianConfig.getJingLianCfg(type, level));
        need(ZhanJianConfig.getJingLianCfg(type, level + 1));
        pay(session, withCoins(cost, coins));
        fleet.jingLianLevelMap[type] = level + 1;
      }),
    'RPC_ZhanJian_Proxy.async_starZhanJian': (session, type) =>
      work(session, (fleet) => {
        needShip(fleet, type);
        // Unlike levels, a star is paid from the row it leads to, so a ship without stars pays row
        // 1. Past the last star there is no row and need refuses.
        const star = (fleet.starMap[type] ?? 0) + 1;
        pay(session, need(ZhanJianConfig.getStarCfg(type, star)).cost);
        fleet.starMap[type] = star;
      }),
    'RPC_ZhanJian_Proxy.async_resetZhanJian': (session, type) =>
      work(session, (fleet) => {
        needShip(fleet, type);
        // Must come first, as the refund is worked out from the very maps that are cleared below.
        give(session, spentOn(fleet, type));
        // These two go back to 1 instead of being deleted, since an unlocked ship must have them.
        // The ship stays unlocked and keeps its teams.
        Object.assign(fleet.levelMap, { [type]: 1 });
        Object.assign(fleet.skillMap, { [type]: 1 });
        for (const values of [fleet.blessMap, fleet.jingLianLevelMap, fleet.starMap, fleet.danMap]) delete values[type];
        // without this check the same blueprints could be used for every relation
        const rows = ZhanJianConfig.getRelationCfgs().filter(({ id }) => fleet.relation.includes(id));
        // Has to follow the clearing above, so that canRelate judges the ship without its stars.
        fleet.relation = rows.filter((row) => ZhanJianUtil.canRelate(infoOf(fleet), row)).map(({ id }) => id);
      }),
    'RPC_ZhanJian_Proxy.async_addFirePower': (session, type, pill, count) =>
      work(session, (fleet) => {
        needShip(fleet, type);
        const { remouldMax } = need(ZhanJianConfig.getUpgradeCfg(type, fleet.levelMap[type]));
        const used = (fleet.danMap[type] ?? 0) + count;
        // The limit is for all pills of the ship together and depends on its level: with a limit
        // of 3 and 2 used, one more fits. The lower bound keeps a negative count from taking pills
        // back out.
        if (pill !== ZhanJianUtil.pill?.id || count < 1 || used > remouldMax) throw new Refusal('BadParameter');
        pay(session, [{ id: pill, count }]);
        fleet.danMap[type] = used;
      }),
    'RPC_ZhanJian_Proxy.async_unlockZhanJianFashion': (session, skin) =>
      work(session, (fleet) => {
        const { itemId } = need(ZhanJianConfig.getFashionCfg(skin, 1));
        if (skin <= SHIPS || fleet.fashionStarMap[skin]) throw new Refusal('BadParameter');
        // The first skin costs no item; it is earned by claiming the tasks of the chapter that has
        // the same number.
        if (skin !== FIRST_SKIN) pay(session, [{ id: itemId, count: 1 }]);
        else if (!isClaimed(session, skin)) throw new Refusal('ConditionNotMet');
        fleet.fashionStarMap[skin] = 1;
      }),
    'RPC_ZhanJian_Proxy.async_starZhanJianFashion': (session, skin) =>
      work(session, (fleet) => {
        // A skin that is not unlocked gives NaN, for which there is no row, so need refuses. A
        // default of 0 would lead to star 1 and bypass the unlock.
        const star = (fleet.fashionStarMap[skin] || Number.NaN) + 1;
        const { itemId } = need(ZhanJianConfig.getFashionCfg(skin, star));
        pay(session, [{ id: itemId, count: 1 }]);
        fleet.fashionStarMap[skin] = star;
      }),
    'RPC_ZhanJian_Proxy.async_equipZhanJianFashion': (session, skin) =>
      work(session, (fleet) => {
        if (!fleet.fashionStarMap[skin]) throw new Refusal('BadParameter');
        // Choosing the skin that is already worn takes it off.
        fleet.equipFashion = fleet.equipFashion === skin ? 0 : skin;
      }),
    'RPC_ZhanJian_Proxy.async_equipZhanJian': (session, copyType, type, team) =>
      work(session, (fleet) => {
        if (type) needShip(fleet, type);
        // a ship flies with one team only; the first has the campaign's until one is chosen
        const flying = fleet.equipZhanJian[copyType] ?? fleet.equipZhanJian[CopyType.MainLine] ?? {};
        // Two entries go: the ship this team had, and the place the chosen ship had with another
        // team. From 0: 2, 1: 1, sending ship 1 with team 0 leaves 0: 1. A type of 0 just empties
        // the team.
        const others = Object.entries(flying).filter(([index, ship]) => Number(index) !== team && ship !== type);
        fleet.equipZhanJian[copyType] = { ...Object.fromEntries(others), ...(type ? { [team]: type } : {}) };
      }),
    'RPC_ZhanJian_Proxy.async_activeZhanJianRelation': (session, id) =>
      work(session, (fleet) => {
        const row = need(ZhanJianConfig.getRelationCfgs().find((each) => each.id === id));
        if (fleet.relation.includes(id)) throw new Refusal('BadParameter');
        if (!ZhanJianUtil.canRelate(infoOf(fleet), row)) throw new Refusal('ConditionNotMet');
        fleet.relation.push(id);
      }),
    'RPC_ZhanJian_Proxy.async_getStarTrekChapterReward': (session, chapter) =>
      work(session, (fleet) => {
        // The text is read as rewards but means pairs of chapter and item: the id is the chapter
        // and the count is the id of the item, of which one is given. For chapter 1 that is item
        // 501021.
        const gift = readRewards(constTable.get('StarTrek')?.map).find(({ id }) => id === chapter);
        if (fleet.chapter.includes(chapter)) throw new Refusal('RewardTaken');
        if (!gift || !isClaimed(session, chapter)) throw new Refusal('ConditionNotMet');
        give(session, [{ id: gift.count, count: 1 }]);
        fleet.chapter.push(chapter);
      }),
  },
};

const shipsFrom = (session: Session, least: number): number => {
  const { unlockMap, levelMap } = session.of(zhanjian);
  // A least level of 0 counts all unlocked ships, as levels start at 1. With ships at levels 1 and
  // 3, a least level of 2 counts one.
  return Object.keys(unlockMap).filter((type) => levelMap[Number(type)]! >= least).length;
};
facts.set(Deed.Warships, (session) => shipsFrom(session, 0));
facts.set(Deed.WarshipLevel, (session, { num }) => shipsFrom(session, num));
