/*
 * Gathers the outcome of one fight into values that are set once. Time, level and experience are
 * read from shared state during construction, so `FightLogic` must hold this fight's time by then;
 * success, rewards and the best fighter come from the record.
 */
import { Cache } from '#core/cache/Cache';
import { copyTable } from '#core/tables/t_copy';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import type { SCompleteCopy } from '#protocol/copyresult';
import { ItemData } from '#rules/items/ItemData';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import { FightLogic } from './FightLogic';

const OWN = 1;

/** How a battle ended, as the result windows show it. */
export class FightResultInfo {
  readonly fightTime = FightLogic.ins.copyUseTime;
  readonly roleLevel = Cache.role.level;
  readonly roleExp = Cache.role.playerInfo?.exp ?? 0;
  readonly roleExpMax = PlayerConfig.getLevelInfo(this.roleLevel)?.exp ?? this.roleExp;
  readonly isSuccess: boolean;
  readonly copyName: string;
  readonly rewards: ItemData[];
  /** Who dealt the most damage. */
  readonly mvp?: HeroRow;
  readonly mvpDamage: number = 0;
  readonly mvpDamagePercent: number = 0;

  constructor(
    record: SCompleteCopy & { reward?: Record<number, number> },
    /** Where the way back leads. */
    readonly back?: () => void,
  ) {
    this.isSuccess = !record.failed;
    this.copyName = copyTable.get(record.copyCode)?.name ?? '';
    this.rewards = Object.entries(record.reward ?? {}).map(([id, count]) => new ItemData(Number(id), count));
    const own = record.forceStatistics[OWN]?.statistics ?? [];
    const total = own.reduce((sum, { hurtStatistics }) => sum + hurtStatistics, 0);
    // Only damage above 0 counts, and on a tie the earlier one stays: of 300, 500 and 500 the
    // second is chosen. Without entries, or with zeros only, nobody is, and the defaults remain.
    const best = own.reduce<(typeof own)[number] | undefined>(
      (most, each) => (each.hurtStatistics > (most?.hurtStatistics ?? 0) ? each : most),
      undefined,
    );
    if (!best) return;
    this.mvp = heroTable.get(best.heroId);
    this.mvpDamage = best.hurtStatistics;
    // A share of 1, not of 100: 500 out of 1300 gives about 0.38.
    this.mvpDamagePercent = best.hurtStatistics / total;
  }
}
