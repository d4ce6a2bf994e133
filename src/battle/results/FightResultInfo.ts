import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { copyTable } from '#core/tables/t_copy';
import { heroTable } from '#core/tables/t_hero';
import { timer } from '#engine/stage/Timer';
import type { SCompleteCopy, SForceStatistics } from '#protocol/copyresult';
import { ItemData } from '#rules/items/ItemData';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import { FightLogic } from '../FightLogic';

const AFTERWARDS = 100;

/** How a battle ended, for the result windows. Each battle gets a new one, once it is over. */
export class FightResultInfo {
  rewards: ItemData[] = [];
  readonly roleLevel = Cache.role.level;
  readonly roleExp = Cache.role.playerInfo?.exp ?? 0;
  readonly roleExpMax = PlayerConfig.getLevelInfo(this.roleLevel)?.exp ?? this.roleExp;
  /** Seconds. */
  readonly fightTime = FightLogic.ins.copyUseTime;
  isSuccess = false;
  /** Both sides, the first one first. */
  forceStatistics: SForceStatistics[] = [];
  /** Who dealt the most damage on the first side. */
  mvpHeroId = 0;
  mvpName = '';
  mvpDamage = 0;
  mvpDamagePercent = 0;
  copyCode = 0;
  copyType = 0;
  sCompleteCopy?: SCompleteCopy;
  /** Where it ended, instead of the copy's name. */
  place = '';
  /** What the window's back button runs; without it there is none. */
  backHandler?: () => void;
  /** For the family's own window. */
  extData?: unknown;

  /** Reads the server's record. Some kinds name their rewards differently; some families list them themselves. */
  initBySCompleteCopy(record?: SCompleteCopy, rewardField = '', showsRewards = true): this {
    this.sCompleteCopy = record;
    if (record) this.read(record, showsRewards ? [rewardField, 'reward'] : []);
    timer.once(AFTERWARDS, this, () => Dispatcher.event(LocalEventName.CopyResultComplete));
    return this;
  }
  private read(record: SCompleteCopy, rewardFields: readonly string[]): void {
    const maps = record as SCompleteCopy & Partial<Record<string, Record<number, number>>>;
    const field = rewardFields.find((each) => maps[each]);
    if (field) this.rewards = Object.entries(maps[field]!).map(([id, count]) => new ItemData(Number(id), count));
    this.isSuccess = !record.failed;
    this.copyCode = record.copyCode;
    this.copyType = copyTable.get(record.copyCode)?.type ?? 0;
    this.forceStatistics = Object.values(record.forceStatistics);
    this.parseMvp(this.forceStatistics);
  }
  parseMvp([own]: readonly SForceStatistics[]): void {
    let total = 0;
    let best = { heroId: 0, hurtStatistics: 0 };
    for (const each of own?.statistics ?? []) {
      total += each.hurtStatistics;
      if (each.hurtStatistics > best.hurtStatistics) best = each;
    }
    const hero = heroTable.get(best.heroId);
    if (!hero) return;
    this.mvpHeroId = hero.id;
    this.mvpName = hero.name;
    this.mvpDamage = best.hurtStatistics;
    this.mvpDamagePercent = best.hurtStatistics / total;
  }
}
/** What result windows are opened with. */
export interface ResultData {
  result: FightResultInfo;
}
