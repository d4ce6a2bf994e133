/*
 * Holds the server's record of the player's warships and works out from it what can be done with
 * them now. While there is no record, lookups by ship give 0 or undefined instead of failing. The
 * checks join the record with config rows, the bag, coins and missions and answer 0 or 1; the
 * red-dot methods combine them, first for one ship, then for the whole feature. Apart from the
 * record, the last bless step and a countdown nothing is kept between calls, so an answer follows
 * the state at the time of asking.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { OpenConfig } from '#core/config/OpenConfig';
import type { ZhanJianRelationRow } from '#core/tables/t_zhan_jian_relation';
import type { ZhanJianSkillRow } from '#core/tables/t_zhan_jian_skill';
import { timer } from '#engine/stage/Timer';
import type { SIntIntPair } from '#protocol/value';
import { type SZhanJianBlessInc, SZhanJianInfo } from '#protocol/warship';
import type { AttrInfo } from '../heroes/AttrInfo';
import { ItemUtil } from '../items/ItemUtil';
import { RewardUtil } from '../items/RewardUtil';
import { MissionUtil } from '../missions/MissionUtil';
import { MoneyId } from '../player/MoneyId';
import { CHAPTERS, chapterTasks } from './chapterTasks';
import { FIRST_SKIN, LAST_SKIN, ZhanJianConfig } from './ZhanJianConfig';
import { ZhanJianUtil } from './ZhanJianUtil';

/**
 * Adds only the type of `Cache.zhanjian`; nothing is assigned at run time.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    zhanjian: ZhanJianCache;
  }
}

type Answer = 0 | 1;
/**
 * Turns whatever an `&&` chain ends in into 0 or 1: a missing row gives 0, and 7 items in the bag
 * give 1.
 */
const answer = (is: unknown): Answer => (is ? 1 : 0);
/**
 * Looks only at the first item of the cost text. Coins are a separate number, and a caller that
 * passes none asks for 0.
 */
const isCovered = (cost: string, coins = 0): boolean => {
  const [first] = RewardUtil.parseConsumeToItemDatas(cost);
  return RewardUtil.isEnoughItem(first) && Cache.role.money.getMoney(MoneyId.coin) >= coins;
};

/** The player's warships, and what can be done with them now. */
export class ZhanJianCache extends CacheBase {
  zhanjianInfo?: SZhanJianInfo;
  /** What the last step added to a ship's bless. */
  zhanjianBlessInfo?: SZhanJianBlessInc;
  private secondsLeft = 0;

  /** Empty until the server has told of ships. */
  get info(): SZhanJianInfo {
    // The empty record is made anew on each call and not stored, so anything written to it is
    // lost.
    return this.zhanjianInfo ?? new SZhanJianInfo();
  }
  /**
   * The order matters: `openZhanJianId` takes the first entry as its fallback.
   */
  get ships(): number[] {
    return ZhanJianConfig.getUpgradeCfgByLevel(1).map(({ type }) => type);
  }

  // ---- what the server said

  getUpgradeLevel(type: number): number | undefined {
    return this.zhanjianInfo?.levelMap[type];
  }
  getUpgradeBless(type: number): number | undefined {
    return this.zhanjianInfo?.blessMap[type];
  }
  /** How much of the next level's gains the bless has brought already. */
  getZhanJianBless(type: number): SIntIntPair[] | undefined {
    const pairs = this.zhanjianInfo?.blessPer[type]?.pairs;
    // An empty list counts as no progress, so callers need only one test.
    return pairs?.length ? pairs : undefined;
  }
  getJingLianLevel(type: number): number | undefined {
    return this.zhanjianInfo?.jingLianLevelMap[type];
  }
  getSkillLevel(type: number): number {
    return this.zhanjianInfo?.skillMap[type] ?? 0;
  }
  getStarLevel(type: number): number {
    return this.zhanjianInfo?.starMap[type] ?? 0;
  }
  getFashionStar(skin: number): number {
    return this.zhanjianInfo?.fashionStarMap[skin] ?? 0;
  }
  getZhanJianDanUseNum(type: number): number {
    return this.zhanjianInfo?.danMap[type] ?? 0;
  }
  getFightZhanJianId(copyType: number, team = 0): number {
    return this.zhanjianInfo?.equipZhanJian[copyType]?.[team] ?? 0;
  }
  isUnLock(type: number): boolean | undefined {
    return this.zhanjianInfo?.unlockMap[type];
  }
  get isAllUnLock(): boolean {
    // The first test keeps this false before the record has come, even if no ships were listed and
    // 0 >= 0 would pass.
    return !!this.zhanjianInfo && Object.values(this.info.unlockMap).filter(Boolean).length >= this.ships.length;
  }
  getUnlockNum(): number {
    // A missing level counts as 0, so level 0 shuts out no ship and only the unlocking is counted.
    return this.getReachLvCount(0);
  }
  /** How many of the player's ships have at least this level. */
  getReachLvCount(level: number): number {
    return this.ships.filter((type) => this.isUnLock(type) && (this.getUpgradeLevel(type) ?? 0) >= level).length;
  }
  isCanFight(): boolean {
    return this.ships.some((type) => this.isUnLock(type));
  }
  getMaxUpgradeLv(type: number): number {
    // Takes the last row as the highest level, so the rows of a ship must stand in rising order.
    return ZhanJianConfig.getUpgradeCfgByType(type).at(-1)?.level ?? 0;
  }
  isActiveRelation(id: number): Answer {
    return answer(this.zhanjianInfo?.relation.includes(id));
  }
  isGetChapterReward(chapter: number): Answer {
    return answer(this.zhanjianInfo?.chapter.includes(chapter));
  }
  /** Levels of the skill that strengthen the whole line-up. */
  getZhanJianSkillAdd(type: number): ZhanJianSkillRow[] {
    return ZhanJianConfig.getSkillByType(type).filter(({ teamAttributes }) => teamAttributes.length);
  }
  getUpgradeAttr(type: number): AttrInfo[] | undefined {
    return ZhanJianUtil.getUpgradeAttr(this.info, type);
  }

  /** The chosen skin is shown on all ships. */
  get skinModel(): string | undefined {
    return ZhanJianConfig.getFashionByType(this.info.equipFashion)[0]?.model;
  }
  modelOf(type: number): string {
    // Ships and skins share one table of looks. Without a chosen skin the ship's own first row is
    // used, and an empty text if it has none.
    return this.skinModel ?? ZhanJianConfig.getFashionByType(type)[0]?.model ?? '';
  }

  // ---- what the player can do now

  isCanUnlock(type: number): Answer {
    // The row of star 0 holds the price of the ship itself.
    const row = ZhanJianConfig.getStarCfg(type, 0);
    return answer(!this.isUnLock(type) && row && isCovered(row.cost));
  }
  isUpgradeZhanJian(type: number): Answer {
    // The row of the present level holds the price of the step to the next. Whether the ship is
    // unlocked isn't tested here; `isRedByZhanJianId` does that first.
    const row = ZhanJianConfig.getUpgradeCfg(type, this.getUpgradeLevel(type) ?? 0);
    return answer(row && row.level < this.getMaxUpgradeLv(type) && isCovered(row.cost, row.coins));
  }
  isStarZhanJian(type: number): Answer {
    // Unlike levels, a star is paid by the row of the star to be reached: going from star 2 to 3
    // costs what row 3 says.
    const next = ZhanJianConfig.getStarCfg(type, this.getStarLevel(type) + 1);
    return answer(this.isUnLock(type) && next && isCovered(next.cost));
  }
  isJingLianZhanJian(type: number): Answer {
    const level = this.getJingLianLevel(type) ?? 0;
    const row = ZhanJianConfig.getJingLianCfg(type, level);
    // The last level has a row but no successor, so the next row must exist as well before the
    // price is looked at.
    const isPossible = this.zhanjianInfo && row && ZhanJianConfig.getJingLianCfg(type, level + 1);
    return answer(isPossible && isCovered(row.cost, row.coins));
  }
  isUpgradeSkill(type: number): Answer {
    const level = this.getSkillLevel(type);
    const row = ZhanJianConfig.getSkillCfg(type, level);
    const isPossible = row && ZhanJianConfig.getSkillCfg(type, level + 1);
    // `needLevel` is compared with the level of the ship, not of the skill, and is read from the
    // row that is also paid.
    return answer(isPossible && (this.getUpgradeLevel(type) ?? 0) >= row.needLevel && isCovered(row.cost, row.coins));
  }
  isRemould(type: number): Answer {
    const row = ZhanJianConfig.getUpgradeCfg(type, this.getUpgradeLevel(type) ?? 0);
    const { pill } = ZhanJianUtil;
    // The limit on pills comes from the row of the ship's present level, so it has to be looked up
    // again after a level-up.
    return answer(row && pill && this.getZhanJianDanUseNum(type) < row.remouldMax && ItemUtil.getItemCount(pill.id));
  }
  /** Whether a skin can be activated or get a star. */
  isUpgradeStar(skin: number): Answer {
    const last = ZhanJianConfig.getFashionByType(skin).at(-1);
    const star = this.getFashionStar(skin);
    if (!last) return 0;
    // Until it has a star, the first skin depends on its tasks and not on items in the bag. One
    // completed task is enough for a 1, as is having all of them committed.
    if (!star && skin === FIRST_SKIN) {
      const tasks = chapterTasks(skin);
      const isReady = tasks.some(({ id }) => MissionUtil.hasCompleted(id));
      // `every` passes on an empty list, so the length is tested to keep a skin without tasks at
      // 0.
      return answer(isReady || (tasks.length && tasks.every(({ id }) => MissionUtil.hasCommited(id))));
    }
    // Star 0 means not yet activated, so a single item serves for activation and for each further
    // star below the last.
    return answer(star < last.star && ItemUtil.getItemCount(last.itemId));
  }
  isCanRelation(row: ZhanJianRelationRow): Answer {
    return answer(!this.isActiveRelation(row.id) && ZhanJianUtil.canRelate(this.info, row));
  }

  // ---- red dots

  private get isOpen(): boolean {
    return OpenConfig.isOpen('ZhanJian', false);
  }
  isRedByZhanJianId(type: number): Answer {
    // For a locked ship only unlocking counts; the checks below would treat its missing levels as
    // 0.
    if (!this.isUnLock(type)) return this.isCanUnlock(type);
    return answer(
      this.isSkinRed() ||
        this.isUpgradeZhanJian(type) ||
        this.isStarZhanJian(type) ||
        this.isUpgradeSkill(type) ||
        this.isJingLianZhanJian(type) ||
        this.isRemould(type) ||
        this.isRelationRedById(type),
    );
  }
  isRelationRedById(type: number): Answer {
    return answer(
      ZhanJianConfig.getRelationCfgs().some((row) => row.membersList.includes(type) && this.isCanRelation(row)),
    );
  }
  isRelationRed(): Answer {
    return answer(this.ships.some((type) => this.isRelationRedById(type)));
  }
  isSkinRed(): Answer {
    // The table of looks has rows for ships too; the range keeps only skins 6 to 10.
    const skins = ZhanJianConfig.getFashionByStar(1).filter(({ type }) => type >= FIRST_SKIN && type <= LAST_SKIN);
    // Tests `isOpen` itself because `isRedByZhanJianId` calls it without doing so.
    return answer(this.isOpen && skins.some(({ type }) => this.isUpgradeStar(type)));
  }
  isRed(): Answer {
    return answer(this.isOpen && (this.ships.some((type) => this.isRedByZhanJianId(type)) || this.isRelationRed()));
  }
  /** The most advanced ship that can be improved now, else the first. */
  get openZhanJianId(): number {
    const [first = 0, ...others] = this.ships;
    const levelOf = (type: number): number => this.getUpgradeLevel(type) ?? 0;
    if (!levelOf(first)) return first;
    // Another ship replaces the best so far only with a strictly higher level and a red dot. With
    // levels 30, 45 and 60 and a dot on the second alone, the second wins; with no dots the first
    // stays.
    return others.reduce(
      (best, type) => (levelOf(type) > levelOf(best) && this.isRedByZhanJianId(type) ? type : best),
      first,
    );
  }

  // ---- chapters of warship tasks

  /** The first chapter whose gift is still to come; nothing once all were given. */
  get currentChapter(): number | undefined {
    return CHAPTERS.find((chapter) => !this.isGetChapterReward(chapter));
  }
  /** Tasks that are done, whether their reward was taken or not. */
  getChapterTaskPro(chapter: number): number {
    return chapterTasks(chapter).filter(({ id }) => MissionUtil.hasCommited(id) || MissionUtil.hasCompleted(id)).length;
  }
  /** Whether all rewards of the present chapter's tasks were taken, so that its gift is due. */
  isRedChapterReward(): Answer {
    const { currentChapter } = this;
    return answer(currentChapter && chapterTasks(currentChapter).every(({ id }) => MissionUtil.hasCommited(id)));
  }
  /**
   * Looks for rewards still to be taken. Of five tasks with two committed and one completed,
   * `getChapterTaskPro` gives 3 and this gives 1, while `isRedChapterReward` stays 0 until all
   * five are committed.
   */
  isRedChapterByNum(chapter: number): Answer {
    return answer(chapterTasks(chapter).some(({ id }) => !MissionUtil.hasCommited(id) && MissionUtil.hasCompleted(id)));
  }
  isRedChapter(): Answer {
    const { currentChapter } = this;
    return answer(currentChapter && (this.isRedChapterReward() || this.isRedChapterByNum(currentChapter)));
  }

  // ---- a pause between two resets

  get coolTime(): number {
    return this.secondsLeft;
  }
  /**
   * Starts a tick each second. Set to 3, the value reads 2, 1 and 0 after the ticks, and the last
   * one ends the loop.
   */
  set coolTime(seconds: number) {
    this.secondsLeft = seconds;
    if (seconds > 0) timer.loop(1000, this, this.cool);
  }
  private cool(): void {
    // Counts down before comparing, so the loop is cleared in the very tick that reaches 0.
    if (--this.secondsLeft <= 0) timer.clear(this, this.cool);
  }
}
