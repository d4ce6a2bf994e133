/*
 * Works out what the seven-day targets show: the present day, the missions and gifts of a day, the
 * state of the boxes and the red dots. Rows come from the tables, claims and points from
 * `sSevenDayTarget`, and mission states from MissionUtil. Until the server's data is in, no gift
 * counts as claimed and no box as claimable. The day follows from the end of the event, so results
 * can change with the clock alone.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { type SevenDayTargetRow, sevenDayTargetTable } from '#core/tables/t_seven_day_target';
import { type TargetRewardRow, targetRewardTable } from '#core/tables/t_target_reward';
import { ClockManager } from '#core/time/ClockManager';
import { Seconds } from '#core/time/units';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type { SSevenDayTarget } from '#protocol/target';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { BOXES, DAYS } from '#rules/activities/sevenDays';
import { StageState } from '#rules/activities/stages';
import { readConditions } from '#rules/missions/conditions';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';

/**
 * The tab of the discounted gifts, and the `type` of their rows; missions are matched to a tab by
 * `extend` instead.
 */
export const GIFTS = 4;

/** A row of the list: a mission, or a gift at a discount. */
export type Target = { type: 1; data: MissionRow } | { type: 2; data: SevenDayTargetRow };
/**
 * A box with the one before it in the table; the first has no `front`.
 */
export interface BoxData {
  front?: TargetRewardRow;
  now: TargetRewardRow;
}

/**
 * The first condition of a mission carries its day, so each mission of this type needs at least
 * one.
 */
const dayOf = ({ requestConditions }: MissionRow): number => readConditions(requestConditions)[0]!.num;
const isWaiting = ({ id }: MissionRow): boolean => MissionUtil.stateOf(id) === StageState.Claimable;

/** The targets of a player's first seven days. */
export class SevenDayTargetCache extends CacheBase {
  sSevenDayTarget?: SSevenDayTarget;
  private lastDay?: number;

  getActiveID(): number {
    return ActiveTemplateUtil.getActiveIdByType(ActivityType.SevenDays);
  }
  get endDt(): number {
    return Cache.activeTemplate.getActivityInfo(this.getActiveID())?.endDt ?? 0;
  }
  /** The present day, worked out from the time left; 8 when the event is over. */
  get loginDays(): number | undefined {
    const { endDt } = this;
    // Without an end the last day worked out stays in use; it is undefined if there has been none.
    if (!endDt) return this.lastDay;
    const left = (endDt - ClockManager.inst.nowMillisecond) / 1000;
    const days = Math.floor(left / Seconds.day);
    // With 6 days and 5 hours left this gives day 1, and with 5 hours left day 7. The last second
    // before the end already counts as over and gives 8.
    this.lastDay = !days && left < 1 ? DAYS + 1 : DAYS - days;
    return this.lastDay;
  }
  get missionFinisheNum(): number {
    return this.sSevenDayTarget?.active ?? 0;
  }

  getTabTitle(day: number, type: number): string | undefined {
    return sevenDayTargetTable.where({ day }).find((row) => row.type === type)?.title;
  }
  getMission(tab: number, day: number): Target[] {
    const rows = missionTable.where({ type: MissionType.SevenDays, extend: tab }).filter((row) => dayOf(row) === day);
    return MissionUtil.inOrder(rows).map((data) => ({ type: 1, data }));
  }
  private gifts(day: number): SevenDayTargetRow[] {
    return sevenDayTargetTable.where({ day }).filter(({ type }) => type === GIFTS);
  }
  /** The gifts of a day; those that are left first. */
  getMission2(day: number): Target[] {
    // Claimed gifts compare as 1 and the others as 0, so the claimed ones sink to the end, and the
    // id decides among equals. `gifts` returns a filtered array, so the sort leaves the table's
    // order alone.
    return this.gifts(day)
      .sort((a, b) => Number(this.isGetTarget(a.id)) - Number(this.isGetTarget(b.id)) || a.id - b.id)
      .map((data) => ({ type: 2, data }));
  }
  isGetTarget(id: number): boolean {
    return !!this.sSevenDayTarget?.target.includes(id);
  }

  getTasksActiveData(): BoxData[] {
    const rows = targetRewardTable.where({ type: BOXES });
    return rows.map((now, i) => ({ front: rows[i - 1], now }));
  }
  isGetActive(id: number): boolean {
    return !!this.sSevenDayTarget?.activeTarget.includes(id);
  }
  getActivityStates({ id, points }: TargetRewardRow): StageState {
    // The points are compared before the claim, so a box that isn't reached counts as going on
    // whatever the list of claims says.
    if (!this.sSevenDayTarget || this.missionFinisheNum < points) return StageState.Going;
    return this.isGetActive(id) ? StageState.Claimed : StageState.Claimable;
  }

  private hasOffer(day: number): boolean {
    // The first gift in the table's order decides for the day; later ones don't count towards a
    // dot.
    const [gift] = this.gifts(day);
    return !!gift && !this.isGetTarget(gift.id);
  }
  /** Whether there is a red dot: for the home screen, for a day, or for a tab of a day. */
  missionTypeRed(day = -1, type = -1): number {
    // NaN makes each comparison with the day false, so a waiting mission raises no dot on the home
    // screen while the day is unknown.
    const today = this.loginDays ?? Number.NaN;
    const waiting = missionTable.where({ type: MissionType.SevenDays }).filter(isWaiting);
    if (day === -1) {
      // On day 8 the range still ends at 7, the last day with targets; an unknown day turns into 0
      // here.
      const hasOffer = ArrayUtil.getNumberList(1, Math.min(DAYS, today || 0)).some((d) => this.hasOffer(d));
      return hasOffer || waiting.some((row) => dayOf(row) <= today) ? 1 : 0;
    }
    const ofDay = waiting.filter((row) => dayOf(row) === day);
    if (type === -1) return (day >= today && this.hasOffer(day)) || ofDay.length ? 1 : 0;
    // A gift counts on its own tab alone, while a claimable mission lights up the tab that its
    // `extend` names.
    return (type === GIFTS && this.hasOffer(day)) || ofDay.some(({ extend }) => extend === type) ? 1 : 0;
  }
}
