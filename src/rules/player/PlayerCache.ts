import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { LogUtil } from '#core/device/LogUtil';
import type { HeroRow } from '#core/tables/t_hero';
import type { SHeroBag, SRename, SRoleCombatData } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { placeOf } from '#rules/heroes/heroPlaces';

declare module '#core/cache/Cache' {
  interface Caches {
    player: PlayerCache;
  }
}

/** The best heroes count from this star on, and so many of them. */
const HIGH_STAR = 6;
const BEST = 5;

const PHYLES = [1, 2, 3, 4, 5];
/** First stars of entries that show a hero when grown up: the story belongs to the young one. */
const GROWN = [6, 11];

/** Compares by several keys, the highest values first. */
const descending =
  <T>(...keys: ((each: T) => number)[]) =>
  (a: T, b: T): number => {
    for (const key of keys) if (key(a) !== key(b)) return key(b) - key(a);
    return 0;
  };

/** The heroes that the player owns. */
export class PlayerCache extends CacheBase {
  heroBag?: SHeroBag;
  /** New common heroes are taken apart automatically. */
  isAutoDecomposeHero = false;
  /** The race last chosen in lists of heroes. */
  selectedPhyle = 0;
  renameCount = 0;
  renameInfo?: SRename;
  /** The best star ever held of each hero. */
  activeHeros: Record<number, number> = {};
  private list: TPlayerRole[] = [];
  private places = new Map<number, number>();

  get roles(): readonly TPlayerRole[] {
    return this.list;
  }
  set roles(roles: readonly TPlayerRole[]) {
    this.list = [...roles];
    this.places = new Map(this.list.map((role, at) => [role.roleId, at]));
  }

  // ---- what the server tells

  addRole(role: TPlayerRole): void {
    this.places.set(role.roleId, this.list.length);
    this.list.push(role);
    if (!(role.heroId in this.activeHeros)) Cache.playerZone?.heroCame(role.heroId);
    this.raiseBest(role);
  }
  updateRoles(roles: readonly TPlayerRole[]): void {
    for (const role of roles) {
      const at = this.places.get(role.roleId);
      if (at !== undefined) this.list[at] = role;
      this.raiseBest(role);
    }
  }
  deleteRoles(ids: readonly number[]): void {
    const gone = new Set(ids);
    this.roles = this.list.filter((role) => !gone.has(role.roleId));
    Cache.skill.forget(ids);
  }
  updateRoleCombatData({ roleId, combat }: Pick<SRoleCombatData, 'roleId' | 'combat'>): void {
    const role = this.getRole(roleId);
    if (role) role.combat = combat;
  }
  private raiseBest({ heroId, star }: TPlayerRole): void {
    this.activeHeros[heroId] = Math.max(star, this.activeHeros[heroId] ?? 0);
  }

  // ---- single heroes and counts

  getRole(roleId: number): TPlayerRole | undefined {
    return this.list[this.places.get(roleId) ?? -1];
  }
  getRoleByHeroId(heroId: number): TPlayerRole | undefined {
    return this.list.find((role) => role.heroId === heroId);
  }
  /** All heroes of a kind wear the same. */
  skinOf(heroId: number): number {
    return this.getRoleByHeroId(heroId)?.skinId ?? 0;
  }
  getMaxFightRole(): TPlayerRole | undefined {
    return this.getTopNRoles(1)[0];
  }
  /** The strongest ones, each hero once. */
  getTopNRoles(count: number): TPlayerRole[] {
    const known = new Set<number>();
    return [...this.list]
      .sort(descending((role) => role.combat))
      .filter((role) => !known.has(role.heroId) && known.add(role.heroId))
      .slice(0, count);
  }
  getHeroCount(): number {
    return new Set(this.list.map((role) => role.heroId)).size;
  }
  getHeroLevelCount(level: number): number {
    return this.list.filter((role) => role.level >= level).length;
  }
  getHeroStarCount(star: number, isAbove = true): number {
    return this.list.filter((role) => role.star === star || (isAbove && role.star > star)).length;
  }
  getHeroStar(heroId: number, star: number): number {
    return this.list.filter((role) => role.heroId === heroId && role.star >= star).length;
  }
  isActivedHero(heroId: number, star = 0): boolean {
    return (this.activeHeros[heroId] ?? -1) >= star;
  }
  /** Whether the story of a hero in the book can be read on. */
  isRedHero({ id, star }: HeroRow): boolean {
    return !GROWN.includes(star) && Cache.heroStory.isRedHeroStory(id);
  }
  isRedIllustrationByPhyle(phyle: number): number {
    return Number(HeroConfig.getIlluHeros(phyle).some((hero) => this.isRedHero(hero)));
  }
  isRedIllustration(): number {
    return Number(PHYLES.some((phyle) => this.isRedIllustrationByPhyle(phyle)));
  }
  /** The star that stands for the player's five best heroes. */
  getAverageStar(): number {
    const best = this.list
      .map((role) => role.star)
      .filter((star) => star >= HIGH_STAR)
      .sort((a, b) => b - a)
      .slice(0, BEST);
    return Math.max(HIGH_STAR, Math.floor(best.reduce((sum, star) => sum + star, 0) / BEST));
  }
  get leftHeroBagSize(): number {
    return this.heroBag ? this.heroBag.bagSize - this.list.length : 0;
  }

  // ---- lists

  /** The main line's heroes first, then by star, level and hero. */
  getRolesByPhyle(phyle = 0): TPlayerRole[] {
    const known = this.list.filter((role) => {
      const row = HeroConfig.getById(role.heroId);
      if (!row) LogUtil.debug(`hero配置不存在：heroId=${role.heroId}`);
      return row && (!phyle || row.phyle === phyle);
    });
    const party = Cache.formation.getArranges(CopyType.MainLine);
    const inLine = ({ roleId }: TPlayerRole): number => Number(party.has(roleId));
    return known.sort(
      descending(
        inLine,
        (role) => role.star,
        (role) => role.level,
        (role) => role.heroId,
      ),
    );
  }
  getRolesListByPhyleAndStar(phyle = 0, star = 0, heroId = 0): TPlayerRole[] {
    return this.list.filter(
      (role) =>
        (!heroId || role.heroId === heroId) &&
        (!star || role.star === star) &&
        (!phyle || HeroConfig.getById(role.heroId)?.phyle === phyle) &&
        this.isLasting(role),
    );
  }
  /** Heroes of few stars, by default those that stand in no formation. */
  getNoInArrange(phyle = 0, isNoArrange = true): TPlayerRole[] {
    return this.getRolesByPhyle(phyle).filter(
      (role) => role.star <= 5 && !(isNoArrange && Cache.formation.isInAllArrange(role.roleId)),
    );
  }
  getRoleListBySort(phyle = 0, isLock = false): TPlayerRole[] {
    const roles = this.getNoInArrange(phyle, false).sort(PlayerCache.compareFunByStar);
    return isLock ? roles.sort(this.compareFunByLock) : roles;
  }
  getRolesByHeroIdAndStar(phyle = 0, heroId = 0, star = 0, isInArrange = false): TPlayerRole[] {
    return this.getRolesListByPhyleAndStar(phyle, star, heroId)
      .filter((role) => isInArrange || !this.isLocked(role))
      .sort(descending((role) => role.combat));
  }
  /**
   * How many heroes can serve as material for the growth of another one. `isInArrange` leaves out those in use;
   * `inRoles` takes those that were counted.
   */
  getHeroCountByCondition(
    roleId: number,
    heroId: number,
    phyle: number,
    star: number,
    isInArrange = false,
    maxNum = -1,
    inRoles: number[] = [],
    excludeRoles: readonly number[] = [],
  ): number {
    let count = 0;
    for (const role of this.list) {
      if (count === maxNum) break;
      // asked for every hero that could be made, so the quickest questions come first
      const isFit =
        role.star === star &&
        role.roleId !== roleId &&
        !excludeRoles.includes(role.roleId) &&
        (!heroId || role.heroId === heroId) &&
        (!phyle || HeroConfig.getById(role.heroId)?.phyle === phyle) &&
        this.isLasting(role) &&
        !(isInArrange && this.isLocked(role));
      if (!isFit) continue;
      inRoles.push(role.roleId);
      count++;
    }
    return count;
  }

  /** Whether a hero is in a formation or somewhere else, or locked by the player. */
  isLocked(role: TPlayerRole): boolean {
    return PlayerCache.isHeld(role) || !!placeOf(role.roleId);
  }
  private static isHeld({ isLock, roleId }: TPlayerRole): boolean {
    return isLock === 1 || Cache.formation.isInAllArrange(roleId);
  }
  /** Guests can't be used as material. */
  private isLasting({ roleId }: TPlayerRole): boolean {
    return !Cache.stele.isCreateRole(roleId);
  }
  static compareFunByStar(a: TPlayerRole, b: TPlayerRole): number {
    return a.star - b.star;
  }
  /** Heroes in no formation come first, unless the player has locked them; those kept elsewhere stay among them. */
  compareFunByLock(a: TPlayerRole, b: TPlayerRole): number {
    return Number(PlayerCache.isHeld(a)) - Number(PlayerCache.isHeld(b));
  }
}
