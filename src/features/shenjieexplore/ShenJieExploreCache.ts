import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { type CopyShenjieExploreRow, copyShenjieExploreTable } from '#core/tables/t_copy_shenjie_explore';
import type { CopyShenjieExploreEventContentRow } from '#core/tables/t_copy_shenjie_explore_event_content';
import {
  type CopyShenjieExploreTargetRow,
  copyShenjieExploreTargetTable,
} from '#core/tables/t_copy_shenjie_explore_target';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import type {
  SGridEventAndStatus,
  SShenJieExploreInfo,
  SShenJieExploreShopItem,
  SShenJieExploreTargetRewardState,
} from '#protocol/shenjie';
import type { SIntIntMap } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import { contentRow, KILLS, killsOf } from '#rules/copies/shenjie';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** The run ends on days whose number is even. */
const EVEN = 1;
/** The first day of the year 2000, from which the server counts them. */
const FIRST_DAY = 10957;

/** The player's run through the layers, as the server sent it last. */
export class ShenJieExploreCache extends CacheBase {
  shenjieInfo?: SShenJieExploreInfo;
  shenjieRewardInfo?: SShenJieExploreTargetRewardState;
  shenjieShopInfo?: SShenJieExploreShopItem;
  /** The rewards of the last layer. */
  earningInfo?: SIntIntMap;
  /** Whether a fight runs in the background. */
  isContinuousFight = false;
  /** Whether the entrance hasn't been pressed since the page was loaded. */
  isFirst = true;

  /** When the run ends; it lasts for whole days of the server. */
  get endsAt(): number {
    const { inst } = ClockManager;
    const now = inst.nowMillisecond;
    const isEven = (ClockManager.dayOf(now) - FIRST_DAY) % 2 === 0;
    const isLast = isEven === (this.shenjieInfo?.openInfo === EVEN);
    return inst.getDayStart(now) + (isLast ? 1 : 2) * Milliseconds.day;
  }
  /** Whether heroes have been chosen for this run. */
  get hasTeam(): boolean {
    return Cache.formation.getRoles(CopyType.ShenJie).length > 0;
  }
  /** The heroes of the run with their remaining life. */
  get team(): HeroItemData[] {
    return Cache.formation.getRoles(CopyType.ShenJie).map((role) => {
      const max = Cache.role.roleCombatDataDict.get(role.roleId)?.fightAttr.maxLife ?? 0;
      const left = this.shenjieInfo?.roleBloods[role.roleId] ?? -1;
      const value = left < 0 ? max : left;
      return Object.assign(new HeroItemData(role), { value, max, isGrayOnZero: true });
    });
  }
  get isAllDie(): boolean {
    const { team } = this;
    return team.length > 0 && team.every(({ value }) => value <= 0);
  }

  get hasNextLayer(): boolean {
    return copyShenjieExploreTable.where({ layer: (this.shenjieInfo?.currentLayer ?? 0) + 1 }).length > 0;
  }
  getBossDataByPos(cell: number): CopyShenjieExploreRow | undefined {
    return copyShenjieExploreTable.where({ layer: this.shenjieInfo?.currentLayer ?? 0, cell })[0];
  }
  eventAt(cell: number): SGridEventAndStatus | undefined {
    return this.shenjieInfo?.positionEvents[cell];
  }
  /** What lies on a cell, and the state of each thing. */
  contentsAt(cell: number): { row: CopyShenjieExploreEventContentRow; state: number }[] {
    return Object.entries(this.eventAt(cell)?.content ?? {}).flatMap(([id, state]) => {
      const row = contentRow(Number(id));
      return row ? [{ row, state }] : [];
    });
  }
  isBuyAllMysteryItem(cell: number): boolean {
    const states = Object.values(this.eventAt(cell)?.content ?? {});
    return states.length > 0 && states.every((state) => !state);
  }

  getKillBossCount(): number {
    return this.shenjieInfo ? killsOf(this.shenjieInfo) : 0;
  }
  get targets(): readonly CopyShenjieExploreTargetRow[] {
    return copyShenjieExploreTargetTable.where({ type: KILLS });
  }
  /** The number of beaten guards for the next reward; 0 when all are claimed. */
  getCurrRewardTarget(): number {
    return this.targets.find(({ id }) => !this.hasGetReward(id))?.kills ?? 0;
  }
  hasGetReward(id: number): boolean {
    return this.shenjieRewardInfo?.state[id] !== undefined;
  }
  isCanGetReward({ id, kills }: CopyShenjieExploreTargetRow): boolean {
    return !!this.shenjieInfo && !!this.shenjieRewardInfo && !this.hasGetReward(id) && this.getKillBossCount() >= kills;
  }

  private get isOpen(): boolean {
    return ModuleUtil.isModuleOpen(ModuleType.ShenJieExplore, null, false);
  }
  isRedReward(): boolean {
    return this.isOpen && this.targets.some((row) => this.isCanGetReward(row));
  }
  isFirstEnter(): boolean {
    return this.isOpen && !!this.shenjieInfo && !this.hasTeam && this.isFirst;
  }
  readonly isShenJieRed = (): number => Number(this.isRedReward() || this.isFirstEnter());
}
