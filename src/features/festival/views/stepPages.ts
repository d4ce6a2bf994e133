/*
 * Four festival pages with steps whose rewards can be claimed: for login days, payments, heroes
 * and draws. Each page gives StepsPage its event type, the events that concern it, a banner, and a
 * list of steps built from tables and the cache. The login and recharge pages take progress from
 * the festival cache and send their own claim requests, while the other two turn mission rows into
 * steps with missionStep. Since steps() reads the cache at each call, it has to be called again
 * for new progress to show.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { activeAssumLoginRewardTable } from '#core/tables/t_active_assum_login_reward';
import { missionTable } from '#core/tables/t_mission';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { StageState } from '#rules/activities/stages';
import { MissionType } from '#rules/missions/MissionType';
import { ViewManager } from '#ui/ViewManager';
import { missionStep, type Step, StepRow, StepsPage } from '#widgets/steps/StepsPage';
import { toRecharge } from '#widgets/toRecharge';

export class FestivalHeroCell extends StepRow {
  protected override readonly colored = 'progress';
}

/** Pages with steps to claim. For players who haven't done anything yet the server sends no record. */
abstract class FestivalPage extends StepsPage {
  protected override readonly format: StepsPage['format'] = DateUtil.formatTime3;
  /**
   * A missing record is normal here and mustn't be taken for a missing event, so the answer
   * doesn't depend on the cache.
   */
  protected isKnown(): boolean {
    return true;
  }
}

/** Rewards for the number of days with a login; the days needn't follow each other. */
export class FestivalSignWindow extends FestivalPage {
  protected readonly type = ActivityType.FestivalLogins;
  protected readonly events = [LocalEventName.FestivalLoginUp];

  protected banner(): string {
    return 'signPanelBg.jpg';
  }
  protected steps(): Step[] {
    // Without a record the player has 0 days, and the steps are still listed.
    const have = Cache.festival.assumLogins?.days ?? 0;
    // Used to see whether a step can still be reached. With 3 days done and 2 to come, a step of 5
    // days tells the player to come back tomorrow, while one of 6 days gets no action at all.
    const toCome = ActiveTemplateUtil.getDaysAfterToday(Cache.activeTemplate.getActivityInfoByType(this.type));
    return activeAssumLoginRewardTable.all().map((row) => {
      const state = Cache.festival.loginState(row);
      return {
        title: Lang.get('累计登陆{0}天', row.days),
        have,
        need: row.days,
        state,
        rewards: row.rewards,
        isEarly: state === StageState.Going,
        // The event's id is looked up when the player claims, not when the steps are built.
        claim: () =>
          GameProxy.festival.async_getAccumLoginReward(ActiveTemplateUtil.getActiveIdByType(this.type), row.id),
        go: row.days <= have + toCome ? () => notices.roll(Lang.get('请明天再来')) : undefined,
      };
    });
  }
}

export class FestivalRechargeWindow extends FestivalPage {
  protected readonly type = ActivityType.FestivalRecharge;
  protected readonly events = [LocalEventName.FestivalRechargeUp];

  protected banner(): string {
    return 'rechargePanelBg.jpg';
  }
  protected steps(): Step[] {
    // Each row is measured against the same total, so one payment moves the progress of all rows.
    return Cache.festival.rechargeRows.map((row) => ({
      title: row.title,
      have: Cache.festival.recharged,
      need: row.amount,
      state: Cache.festival.rechargeState(row),
      rewards: row.rewards,
      // The request names the row by its giftId; the amount serves just as the goal.
      claim: () =>
        GameProxy.festival.async_getAccumRechargeGift(ActiveTemplateUtil.getActiveIdByType(this.type), row.giftId),
      go: toRecharge,
    }));
  }
}

/** Rewards for owning the festival's heroes. */
export class FestivalHeroWindow extends FestivalPage {
  protected readonly type = ActivityType.ThemeHeroes;
  protected readonly events = [LocalEventName.MissionStatusUpdate];

  protected banner(): string {
    return 'heroPanelBg.jpg';
  }
  protected steps(): Step[] {
    // Each row of this mission type becomes one step, and its action opens the player module.
    return missionTable
      .where({ type: MissionType.ThemeHeroes })
      .map((row) => missionStep(row, () => ViewManager.showView(ModuleType.Player)));
  }
}

/** Rewards for the number of draws in the festival's summon. */
export class FestivalEvocationTargetWindow extends StepsPage {
  protected readonly type = ActivityType.SummonTargets;
  protected readonly events = [LocalEventName.MissionStatusUpdate];
  /**
   * The text for an event that isn't there. It matters on this page because isKnown below can be
   * false.
   */
  protected override readonly missing = '未查询到活动数据';

  /**
   * Unlike the other pages, this one depends on whether its event is open.
   */
  protected isKnown(): boolean {
    return ActiveTemplateUtil.isOpenActiveTemplate(this.type);
  }
  protected banner(): string {
    return 'evocationTargetPanel.jpg';
  }
  protected steps(): Step[] {
    const go = (): void => ViewManager.showView(ModuleType.Festival, PanelType.FestivalEvocationWindow);
    // The flag is added after the spread, so it holds whatever missionStep returns.
    return missionTable
      .where({ type: MissionType.SummonTargets })
      .map((row) => ({ ...missionStep(row, go), isOpenEnded: true }));
  }
}
