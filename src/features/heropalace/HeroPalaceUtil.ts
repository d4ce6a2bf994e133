import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { heroReplaceTable } from '#core/tables/t_hero_replace';
import type { HeroStarRow } from '#core/tables/t_hero_star';
import { heroTransformTable } from '#core/tables/t_hero_transform';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { canBecome } from '#rules/heroes/canBecome';
import { decomposed } from '#rules/heroes/decomposed';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { stepBack } from '#rules/heroes/stepBack';
import { ItemData } from '#rules/items/ItemData';
import { type Reward, sumRewards, writeRewards } from '#rules/items/rewardText';

/** Fusions make heroes of five and six stars. */
const FUSED = [4, 5];
const TALENT = 1;

const itemsOf = (rewards: readonly Reward[]): ItemData[] => rewards.map(({ id, count }) => new ItemData(id, count));
const isFree = (role: TPlayerRole): boolean => !Cache.player.isLocked(role);

/** Decides what the palace lists, counts and previews; the server carries it out. */
export class HeroPalaceUtil {
  static getStarHeroListByPhyle(phyle = 0): HeroStarRow[] {
    return FUSED.flatMap((star) => HeroConfig.getStarsOf(star)).filter((row) => {
      const hero = HeroConfig.getById(row.heroId);
      const needs = HeroConfig.getStarConsumeHeros(row.heroId, row.star);
      return hero && needs.length && (!phyle || hero.phyle === phyle);
    });
  }
  /** Heroes that a fusion takes, with the one that it raises. */
  static getTotalHeroNum(heroId: number, star: number): number {
    const needs = HeroConfig.getStarConsumeHeros(heroId, star);
    return needs.length ? needs.reduce((sum, { count }) => sum + count, 1) : 0;
  }
  /** The hero that a fusion raises: one in use before those that could serve as material. */
  static getMainRole(heroId: number, star: number): TPlayerRole | undefined {
    const own = Cache.player.getRolesByHeroIdAndStar(0, heroId, star, true);
    return own.findLast((role) => !isFree(role)) ?? own[0];
  }
  /** How many of them the player can supply now; nobody counts twice. */
  static getCurrHeroNum(heroId: number, star: number): number {
    const main = HeroPalaceUtil.getMainRole(heroId, star);
    const used = new Set(main ? [main.roleId] : []);
    for (const need of HeroConfig.getStarConsumeHeros(heroId, star))
      for (const id of Cache.player.getMaterials(0, need, { free: true, most: need.count, except: [...used] }))
        used.add(id);
    return used.size;
  }
  static isFusionRedItem({ heroId, star }: HeroStarRow): number {
    const total = HeroPalaceUtil.getTotalHeroNum(heroId, star);
    return Number(total > 0 && HeroPalaceUtil.getCurrHeroNum(heroId, star) >= total);
  }
  static isFusionRed(phyle = 0): number {
    return Number(HeroPalaceUtil.getStarHeroListByPhyle(phyle).some(HeroPalaceUtil.isFusionRedItem));
  }

  private static hasStar({ heroId }: { heroId: number }, star: number): boolean {
    return !!HeroConfig.getStarInfo(heroId, star);
  }
  static getCanExchangeRoleList(roles: readonly TPlayerRole[]): TPlayerRole[] {
    return roles.filter(
      (role) =>
        heroReplaceTable.get(role.star) && canBecome(role.heroId, role.star) && !Cache.stele.isCreateRole(role.roleId),
    );
  }
  static getCanDegradeHeroList(roles: readonly TPlayerRole[]): TPlayerRole[] {
    const { stele } = Cache;
    return roles.filter(
      (role) =>
        heroTransformTable.get(role.star) &&
        HeroPalaceUtil.hasStar(role, role.star) &&
        !stele.isRoleInSlot(role.roleId) &&
        !stele.isCreateRole(role.roleId),
    );
  }
  /** What the return of a hero pays back. */
  static getDeGradeStarItemList({ roleId, heroId, star, level, stage }: TPlayerRole, toStar: number): ItemData[] {
    const learned = Cache.skill.getRoleSkills(roleId, TALENT);
    const talents = Object.fromEntries(
      learned.map(({ extra, skillId }) => [(JSON.parse(extra || '{}') as { pos?: number }).pos ?? 0, skillId]),
    );
    return itemsOf(stepBack({ heroId, star, level, stage, talents }, toStar).refund);
  }
  /** What heroes become, with what they wear. */
  static getDecomposList(roles: readonly TPlayerRole[]): ItemData[] {
    const worn = roles.flatMap(({ roleId }) => [...(Cache.pack.getPackRoleCache(roleId)?.getEquips().values() ?? [])]);
    const equips = worn.map(({ id, itemAmount }) => ({ id, count: itemAmount }));
    return itemsOf(sumRewards([writeRewards([...decomposed(roles), ...equips])]));
  }

  /** The first battle in whose line-up a hero stands. */
  static getCopyNameInArrange(roleId: number): string {
    const copyType = Cache.formation.getArrangeByRoleId(roleId)?.copyType ?? -1;
    return CopyConfig.getCfgByCopyType(copyType)?.name ?? '';
  }
  /** Why the player has to keep a hero; nothing for one that is free. */
  static refuses(role: TPlayerRole): string | undefined {
    if (role.isLock === 1) return Lang.get('锁定英雄不会被融合、分解、置换和回退');
    return isFree(role) ? undefined : HeroPalaceUtil.getCopyNameInArrange(role.roleId) || Lang.get('意识网络');
  }
  /** Heroes in use may be called back; locked ones stay. */
  static free(role: TPlayerRole, again: () => void): void {
    if (role.isLock === 1) notices.roll(HeroPalaceUtil.refuses(role)!);
    else Cache.formation.checkAndRecallInArrange(role.roleId, again);
  }
  /** Free heroes first. */
  static sorted(roles: readonly TPlayerRole[]): TPlayerRole[] {
    return roles.toSorted((a, b) => Number(!isFree(a)) - Number(!isFree(b)));
  }
}
