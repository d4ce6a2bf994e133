import { checkpointTable } from '#core/tables/t_checkpoint';
import { type CheckpointBossRow, checkpointBossTable } from '#core/tables/t_checkpoint_boss';
import { type CopyRow, copyTable } from '#core/tables/t_copy';
import { type CopyDailyRow, copyDailyTable } from '#core/tables/t_copy_daily';
import { type CopyMonsterRow, copyMonsterTable } from '#core/tables/t_copy_monster';

/** Where battles of developers belong: it brings nothing. */
export const TEST_COPY = 10_001;
/** The map for battles whose row names none. */
export const USUAL_MAP = 101;
/** Seconds of battles whose row names no limit. */
export const USUAL_TIME = 240;

/** Copies and the line-ups that wait in them. */
export class CopyConfig {
  static getCfg(id: number): CopyRow | undefined {
    return copyTable.get(id);
  }
  static getCfgListByType(type: number): readonly CopyRow[] {
    return copyTable.where({ type });
  }
  static getCfgByCopyType(type: number): CopyRow | undefined {
    return copyTable.where({ type })[0];
  }
  static getCfgByGroup(group: number): CopyRow | undefined {
    return copyTable.where({ group })[0];
  }
  static getCfgByGroupFloor(copyGroup: number, floor: number): CopyDailyRow | undefined {
    return copyDailyTable.where({ copyGroup, floor })[0];
  }
  static getMonsterCfg(monsterId: number): CopyMonsterRow | undefined {
    return copyMonsterTable.get(monsterId);
  }
  /** A checkpoint of the campaign goes by the name of its line-up. */
  static getCheckpointName(id: number): string {
    return copyMonsterTable.get(checkpointTable.get(id)?.copyMonsterId ?? 0)?.name ?? '';
  }
  static getMapId(monsterId: number): number | undefined {
    return copyMonsterTable.get(monsterId)?.mapId;
  }
  static getZjBossCfg(checkpointId: number): CheckpointBossRow | undefined {
    return checkpointBossTable.get(checkpointId);
  }
  /** How many further entries a day the VIP level may buy, and for how much each. */
  static getBuyTier({ buyTiersList }: CopyRow, vip: number): { most: number; price: number } | undefined {
    return buyTiersList.filter((tier) => tier.vip <= vip).sort((a, b) => b.vip - a.vip)[0];
  }
}
