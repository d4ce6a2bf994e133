import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { heroReplaceTable } from '#core/tables/t_hero_replace';
import type { HeroStarRow } from '#core/tables/t_hero_star';
import { heroTransformTable } from '#core/tables/t_hero_transform';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { canReach, EXCHANGED } from '#rules/heroes/canReach';
import { decomposed } from '#rules/heroes/decomposed';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { placeOf } from '#rules/heroes/heroPlaces';
import { stepBack } from '#rules/heroes/stepBack';
import { ItemData } from '#rules/items/ItemData';
import { type Reward, sumRewards, writeRewards } from '#rules/items/rewardText';

/** Star levels whose heroes can be fused: they become heroes of five and six stars. */
const FUSED = [4, 5];
const TALENT = 1;

const itemsOf = (rewards: readonly Reward[]): ItemData[] => rewards.map(({ id, count }) => new ItemData(id, count));

/** What the hero palace lists, counts and previews; the actions themselves are done by the server. */
export class HeroPalaceUtil {
  static getStarHeroListByFiveAndSixCfg(): HeroStarRow[] {
    return FUSED.flatMap((star) => HeroConfig.getHeroStarCfgByHeroStar(star));
  }
  static getStarHeroListByPhyle(phyle = 0): HeroStarRow[] {
    return HeroPalaceUtil.getStarHeroListByFiveAndSixCfg().filter((row) => {
      const hero = HeroConfig.getById(row.heroId);
      const needs = HeroConfig.getStarConsumeHeros(row.heroId, row.star);
      return hero && needs.length && (!phyle || hero.phyle === phyle);
    });
  }
  /** How many heroes a fusion needs, including the one that is raised. */
  static getTotalHeroNum(heroId: number, star: number): number {
    const needs = HeroConfig.getStarConsumeHeros(heroId, star);
    return needs.length ? needs.reduce((sum, { num }) => sum + num, 1) : 0;
  }
  /** The hero that a fusion raises: heroes in use come before those that could be consumed. */
  static getMainRole(heroId: number, star: number): TPlayerRole | undefined {
    const own = Cache.player.getRolesByHeroIdAndStar(0, heroId, star, true);
    return own.findLast((role) => Cache.player.isLocked(role)) ?? own[0];
  }
  /** How many of the needed heroes the player has; each hero is counted once. */
  static getCurrHeroNum(heroId: number, star: number): number {
    const main = HeroPalaceUtil.getMainRole(heroId, star);
    const used = main ? [main.roleId] : [];
    for (const need of HeroConfig.getStarConsumeHeros(heroId, star))
      Cache.player.getHeroCountByCondition(0, need.heroId, need.phyle, need.star, true, need.num, used, used);
    return used.length;
  }
  static isFusionRedItem({ heroId, star }: HeroStarRow): number {
    const total = HeroPalaceUtil.getTotalHeroNum(heroId, star);
    return Number(total > 0 && HeroPalaceUtil.getCurrHeroNum(heroId, star) >= total);
  }
  static isFusionRed(phyle = 0): number {
    return Number(HeroPalaceUtil.getStarHeroListByPhyle(phyle).some(HeroPalaceUtil.isFusionRedItem));
  }

  static getCanExchangeRoleList(roles: readonly TPlayerRole[]): TPlayerRole[] {
    return roles.filter(
      (role) =>
        heroReplaceTable.get(role.star) && canReach(role.heroId, EXCHANGED) && !Cache.stele.isCreateRole(role.roleId),
    );
  }
  static getCanDegradeHeroList(roles: readonly TPlayerRole[]): TPlayerRole[] {
    const { stele } = Cache;
    return roles.filter(
      (role) =>
        heroTransformTable.get(role.star) &&
        canReach(role.heroId, role.star) &&
        !stele.isRoleInSlot(role.roleId) &&
        !stele.isCreateRole(role.roleId),
    );
  }
  /** The items that the player gets back when a hero is returned. */
  static getDeGradeStarItemList({ roleId, heroId, star, level, stage }: TPlayerRole, toStar: number): ItemData[] {
    const learned = Cache.skill.getRoleSkills(roleId, TALENT);
    const talents = Object.fromEntries(
      learned.map(({ extra, skillId }) => [(JSON.parse(extra || '{}') as { pos?: number }).pos ?? 0, skillId]),
    );
    return itemsOf(stepBack({ heroId, star, level, stage, talents }, toStar).refund);
  }
  /** The items that heroes become when they are taken apart, with their equipment. */
  static getDecomposList(roleIds: readonly number[]): ItemData[] {
    const roles = roleIds.flatMap((roleId) => Cache.player.getRole(roleId) ?? []);
    const worn = roles.flatMap(({ roleId }) => [...(Cache.pack.getPackRoleCache(roleId)?.getEquips().values() ?? [])]);
    const equips = worn.map(({ id, itemAmount }) => ({ id, count: itemAmount }));
    return itemsOf(sumRewards([writeRewards([...decomposed(roles), ...equips])]));
  }

  /** The name of the first battle whose line-up holds the hero. */
  static getCopyNameInArrange(roleId: number): string {
    const copyType = Cache.formation.getArrangeByRoleId(roleId)?.copyType ?? -1;
    return CopyConfig.getCfgByCopyType(copyType)?.name ?? '';
  }
  /** Why a hero can't be consumed; undefined if it can. `inLine` tells of a line-up, whose name it takes. */
  static refuses(role: TPlayerRole, inLine = '{0}'): string | undefined {
    if (role.isLock === 1) return Lang.get('锁定英雄不会被融合、分解、置换和回退');
    const place = placeOf(role.roleId);
    if (place) return Lang.get(place.why);
    const name = HeroPalaceUtil.getCopyNameInArrange(role.roleId);
    return name ? Lang.get(inLine, name) : undefined;
  }
  /** Offers to take a hero in use out of their line-up; locked heroes can't be freed here. */
  static free(role: TPlayerRole, again: () => void): void {
    if (role.isLock === 1) notices.roll(HeroPalaceUtil.refuses(role)!);
    else Cache.formation.checkAndRecallInArrange(role.roleId, again);
  }
  /** Heroes in no line-up come first; a lock doesn't matter. */
  static compareByLock(a: TPlayerRole, b: TPlayerRole): number {
    const inLine = ({ roleId }: TPlayerRole): number => Number(Cache.formation.isInAllArrange(roleId));
    return inLine(a) - inLine(b);
  }
}
