/*
 * Holds what the server sent about logins, payments, packs and summons, and derives the states of
 * gifts and the red dots from it. The controller overwrites the fields, and the getters combine
 * them with table rows and running activities. The red-dot methods share one gate, which requires
 * the festival to be unlocked and the activity to be open. Until the first push the fields are
 * undefined, which reads as nothing claimed, no login days and nothing paid.
 */
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { type ActiveAssumLoginRewardRow, activeAssumLoginRewardTable } from '#core/tables/t_active_assum_login_reward';
import { type ActiveRechargeRewardRow, activeRechargeRewardTable } from '#core/tables/t_active_recharge_reward';
import type { ActiveTemplateRow } from '#core/tables/t_active_template';
import { type MagicSummonPoolRow, magicSummonPoolTable } from '#core/tables/t_magic_summon_pool';
import { missionTable } from '#core/tables/t_mission';
import type { SActiveAccumLogin, SActiveAccumRechargeGift } from '#protocol/festival';
import type { SMagicSummonData } from '#protocol/summon';
import type { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { StageState, stageOf } from '#rules/activities/stages';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { YUAN } from '#rules/recharge/PayType';
import { TabsCache } from '#rules/TabsCache';

/**
 * A function, so that each red-dot check asks anew instead of keeping the answer from load time.
 */
const isUnlocked = (): boolean => OpenConfig.isOpen('Festival', false);

/** The activity of each page. */
export const festivalPages = {
  FestivalPartGiftWindow: ActivityType.PartyGift,
  FestivalLuckDogGiftWindow: ActivityType.LuckyPacks,
  FestivalRechargeWindow: ActivityType.FestivalRecharge,
  FestivalSignWindow: ActivityType.FestivalLogins,
  FestivalHeroWindow: ActivityType.ThemeHeroes,
  FestivalEvocationWindow: ActivityType.MagicSummon,
  FestivalEvocationTargetWindow: ActivityType.SummonTargets,
};

/** The player's state in the festival, as the server last sent it; each push replaces all of it. */
export class FestivalCache extends TabsCache {
  readonly moduleType = ModuleType.Festival;
  assumLogins?: SActiveAccumLogin;
  rechargeGift?: SActiveAccumRechargeGift;
  luckyPack?: SIntIntMap;
  partyGift?: SIntIntMap;
  magicSummon?: SMagicSummonData;
  /**
   * Written only by the getter summonInfo.
   */
  private lastSummon?: ActiveTemplateRow;

  /** Whether a festival runs; between two of them the hall only holds the week card. */
  get isRunning(): boolean {
    // One open activity among the pages is enough.
    return Object.values(festivalPages).some((type) => ActiveTemplateUtil.isOpenActiveTemplate(type));
  }
  /**
   * The summon event that runs now, or the last one: there are several, one after another, each with its own pool. Its
   * heroes stay on the screen when it ends.
   */
  get summonInfo(): ActiveTemplateRow | undefined {
    const running = ActiveTemplateConfig.getCfgByType(ActivityType.MagicSummon).find(({ activeId }) =>
      ActiveTemplateUtil.isOpenActiveTemplateByActiveId(activeId),
    );
    // Reading has a side effect: a running event is remembered, and the getter goes on returning
    // it after its end. An event that nobody read while it ran isn't remembered, and before the
    // first one the result is undefined.
    this.lastSummon = running ?? this.lastSummon;
    return this.lastSummon;
  }
  get summonPool(): MagicSummonPoolRow | undefined {
    // The event's content is the key of its pool and has to be a number for the lookup.
    return magicSummonPoolTable.get(Number(this.summonInfo?.content));
  }

  // ---- gifts

  hasAlreadyGet(id: number): boolean {
    return !!this.assumLogins?.get.includes(id);
  }
  hasGetGift(id: number): boolean {
    return !!this.rechargeGift?.getGift.includes(id);
  }
  loginState({ id, days }: ActiveAssumLoginRewardRow): StageState {
    // The first argument says whether the gift was taken, the second whether it was reached. With
    // 3 login days a row for 3 days is reached and a row for 5 is not.
    return stageOf(this.hasAlreadyGet(id), (this.assumLogins?.days ?? 0) >= days);
  }
  /** The amount paid during the festival, in yuan. */
  get recharged(): number {
    // Divided here so that rechargeState can compare it directly with the amounts in the table.
    return (this.rechargeGift?.recharge ?? 0) / YUAN;
  }
  get rechargeRows(): readonly ActiveRechargeRewardRow[] {
    // Only the rows of the festival's recharge activity count; the table is filtered by its id.
    return activeRechargeRewardTable.where({ activeId: ActiveTemplateConfig.getIdBy(ActivityType.FestivalRecharge) });
  }
  rechargeState({ giftId, amount }: ActiveRechargeRewardRow): StageState {
    return stageOf(this.hasGetGift(giftId), this.recharged >= amount);
  }

  // ---- red dots

  private waits(type: ActivityType, states: () => StageState[]): number {
    // The gate is checked first, and states is a function, so for a closed activity no rows or
    // missions are read at all. The result is 1 as soon as one state is claimable, however many
    // there are, and otherwise 0.
    const isOpen = isUnlocked() && ActiveTemplateUtil.isOpenActiveTemplate(type);
    return Number(isOpen && states().includes(StageState.Claimable));
  }
  private missionsWait(type: ActivityType, kind: number): number {
    return this.waits(type, () => missionTable.where({ type: kind }).map(({ id }) => MissionUtil.stateOf(id)));
  }
  heroHasRed(): number {
    return this.missionsWait(ActivityType.ThemeHeroes, MissionType.ThemeHeroes);
  }
  evocationTargetHasRed(): number {
    return this.missionsWait(ActivityType.SummonTargets, MissionType.SummonTargets);
  }
  loginHasRed(): number {
    return this.waits(ActivityType.FestivalLogins, () =>
      activeAssumLoginRewardTable.all().map((row) => this.loginState(row)),
    );
  }
  rechargeHasRed(): number {
    return this.waits(ActivityType.FestivalRecharge, () => this.rechargeRows.map((row) => this.rechargeState(row)));
  }
  summonHasFree(): number {
    // The free draw is treated as a gift that is never taken and is reached while free is set.
    // That lets it pass through the same gate as the others.
    return this.waits(ActivityType.MagicSummon, () => [stageOf(false, !!this.magicSummon?.free)]);
  }
}
