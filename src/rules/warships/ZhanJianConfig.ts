/*
 * Looks up the config rows of warships by type and level, star or skill, without keeping any
 * state. Lookups of a single row give undefined when nothing matches, and callers use that to
 * notice the end of a ladder. Lookups of several rows return them in the order of the table, which
 * some callers depend on.
 */
import { type ZhanJianFashionRow, zhanJianFashionTable } from '#core/tables/t_zhan_jian_fashion';
import { type ZhanJianJingLianRow, zhanJianJingLianTable } from '#core/tables/t_zhan_jian_jing_lian';
import { type ZhanJianRelationRow, zhanJianRelationTable } from '#core/tables/t_zhan_jian_relation';
import { type ZhanJianSkillRow, zhanJianSkillTable } from '#core/tables/t_zhan_jian_skill';
import { type ZhanJianStarRow, zhanJianStarTable } from '#core/tables/t_zhan_jian_star';
import { type ZhanJianUpgradeRow, zhanJianUpgradeTable } from '#core/tables/t_zhan_jian_upgrade';

/** The first skin is earned by missions; its item only adds stars. */
export const FIRST_SKIN = 6;
/**
 * Both ends belong to the range, so a new skin beyond 10 gets no red dot until this is raised.
 */
export const LAST_SKIN = 10;

/** Rows about warships and their skins. What a level or star has no row for is beyond the last one. */
export class ZhanJianConfig {
  static getUpgradeCfg(type: number, level: number): ZhanJianUpgradeRow | undefined {
    return zhanJianUpgradeTable.where({ type, level })[0];
  }
  /** Level 1 lists the ships. */
  static getUpgradeCfgByLevel(level: number): readonly ZhanJianUpgradeRow[] {
    return zhanJianUpgradeTable.where({ level });
  }
  static getUpgradeCfgByType(type: number): readonly ZhanJianUpgradeRow[] {
    return zhanJianUpgradeTable.where({ type });
  }
  /**
   * Star 0 has a row of its own, whose cost is that of unlocking the ship.
   */
  static getStarCfg(type: number, star: number): ZhanJianStarRow | undefined {
    return zhanJianStarTable.where({ type, star })[0];
  }
  static getSkillCfg(type: number, level: number): ZhanJianSkillRow | undefined {
    return zhanJianSkillTable.where({ type, level })[0];
  }
  static getSkillByType(type: number): readonly ZhanJianSkillRow[] {
    return zhanJianSkillTable.where({ type });
  }
  /**
   * If several rows share a skill id, the first one is returned.
   */
  static getSkillBySkillId(skillId: number): ZhanJianSkillRow | undefined {
    return zhanJianSkillTable.where({ skillId })[0];
  }
  static getJingLianCfg(type: number, level: number): ZhanJianJingLianRow | undefined {
    return zhanJianJingLianTable.where({ type, level })[0];
  }
  static getFashionCfg(type: number, star: number): ZhanJianFashionRow | undefined {
    return zhanJianFashionTable.where({ type, star })[0];
  }
  /**
   * `ZhanJianCache` and `ZhanJianUtil` read the last row as the highest star, so the stars of a
   * type must be listed in rising order.
   */
  static getFashionByType(type: number): readonly ZhanJianFashionRow[] {
    return zhanJianFashionTable.where({ type });
  }
  static getFashionByStar(star: number): readonly ZhanJianFashionRow[] {
    return zhanJianFashionTable.where({ star });
  }
  static getRelationCfgs(): readonly ZhanJianRelationRow[] {
    return zhanJianRelationTable.all();
  }
}
