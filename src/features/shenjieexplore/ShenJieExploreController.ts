/*
 * Puts the server's messages about the run into the shenjieExplore cache and decides which view
 * comes next. Where a handler raises an event, it stores the value first, so that listeners such
 * as the red dot judge by the new state. show leads to the choice of heroes until there is a team,
 * and to the run's screen after that. When a battle is over, leadBack returns there, or goes by
 * way of Home if the team is gone.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_SHENJIEEXPLORE, type SCompleteShenJieExploreCopy } from '#protocol/copyresult';
import {
  CMD_GET_SHEN_JIE_EXPLORE_DATA,
  CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT,
  CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN,
  CMD_SHEN_JIE_EXPLORE_REWARD_STATE,
  CMD_SHEN_JIE_EXPLORE_SHOP_ITEM,
} from '#protocol/shenjie';
import { CopyType } from '#rules/copies/CopyType';
import { GATE } from '#rules/copies/shenjie';
import type { ModuleData } from '#ui/controllers/BaseController';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';

/** Leads into the run, beginning with the choice of heroes, and back after each fight. */
export class ShenJieExploreController extends CopyControllerBase {
  readonly copyType = CopyType.ShenJie;
  /**
   * isShenJieRed is an arrow function in a field of the cache, so it keeps its this when handed
   * over bare. The three events are the ones raised in this class when the reward state, the run's
   * record or isFirst changes.
   */
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [RedTip.ShenJieRed]: [
      { caller: Cache.shenjieExplore, judge: Cache.shenjieExplore.isShenJieRed },
      [
        NetEventName.ShenJieExploreRewardInfoUpdate,
        NetEventName.ShenJieExploreBaseInfoUpdate,
        LocalEventName.ShenJieExploreButtonClick,
      ],
    ],
  };

  override initServer(): void {
    const { shenjieExplore } = Cache;
    this.addQueryMsg(CMD_GET_SHEN_JIE_EXPLORE_DATA, (info) => {
      shenjieExplore.shenjieInfo = info;
      Dispatcher.event(NetEventName.ShenJieExploreBaseInfoUpdate);
    });
    this.addQueryMsg(CMD_SHEN_JIE_EXPLORE_REWARD_STATE, (state) => {
      shenjieExplore.shenjieRewardInfo = state;
      Dispatcher.event(NetEventName.ShenJieExploreRewardInfoUpdate);
    });
    this.addQueryMsg(CMD_SHEN_JIE_EXPLORE_SHOP_ITEM, (goods) => {
      shenjieExplore.shenjieShopInfo = goods;
      Dispatcher.event(NetEventName.ShenJieExploreShopInfoUpdate);
    });
    // Raises no event, so the new value is noticed only when isContinuousFight is next read.
    this.addQueryMsg(CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT, ({ isContinuousFight }) => {
      shenjieExplore.isContinuousFight = isContinuousFight;
    });
    // The gains are stored before the window is asked for, so earningInfo is already in place when
    // it opens.
    this.addMsg(CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN, (gains) => {
      shenjieExplore.earningInfo = gains;
      ViewManager.showView(ModuleType.ShenJieExplore, PanelType.ShenJieExploreEarningWindow);
    });
    this.addCopyCompleteMsg(CMD_COMPLETE_SHENJIEEXPLORE, this.onCompleteCopy);
  }

  /**
   * Without the run's record it gives a notice and changes nothing, so isFirst survives. Without a
   * team it opens the choice of heroes, whatever data holds. With a team, the screen opens if data
   * was passed or if isInCopyByType denies that a copy of this type is under way; otherwise
   * nothing more happens.
   */
  override show(data: ModuleData | null = null, before?: readonly ViewKey[]): void {
    const { shenjieExplore, copy } = Cache;
    if (!shenjieExplore.shenjieInfo) {
      notices.roll(Lang.get('活动未开启'));
      return;
    }
    // Cleared before the event, on which the red dot is judged again. isFirstEnter needs isFirst,
    // so its hint goes out at the first press, even if no heroes are chosen then.
    shenjieExplore.isFirst = false;
    Dispatcher.event(LocalEventName.ShenJieExploreButtonClick);
    if (!shenjieExplore.hasTeam)
      ViewManager.showView(ModuleType.ShenJieExplore, PanelType.ShenJieExploreFormationWindow);
    else if (data || !copy.isInCopyByType(CopyType.ShenJie, true)) super.show(data, before);
  }

  /** A battle in the background may end after the next one has begun, so the record says to which guard it belongs. */
  private onCompleteCopy({ monsterPos, monsterBlood }: SCompleteShenJieExploreCopy): void {
    // A guard with life left wasn't beaten, so nothing is announced.
    if (monsterBlood > 0) return;
    // The way on needs both the guard of the GATE cell and a further layer in the table. On the
    // last layer, that guard gets the same words as the others.
    const leadsOn = monsterPos === GATE && Cache.shenjieExplore.hasNextLayer;
    const words = leadsOn ? '挑战成功，下一层入口出现啦' : '挑战成功，已自动探索无守卫区域';
    notices.roll(Lang.get(words));
  }
  /**
   * Home is shown first and asks for the run in its callBack. As no team is left by then, show
   * turns to the choice of heroes, or gives its notice if the record is missing too.
   */
  protected override leadBack(): void {
    const { Home, ShenJieExplore } = ModuleType;
    // the run may have ended during the battle, and its heroes with it
    if (Cache.shenjieExplore.hasTeam) ViewManager.showView(ShenJieExplore, null, { isBack: true });
    else ViewManager.showView(Home, null, { callBack: () => ViewManager.showView(ShenJieExplore) });
  }
}
