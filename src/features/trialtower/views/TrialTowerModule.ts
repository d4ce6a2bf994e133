/*
 * Runs the tower's main screen, where the floors, entry counts, target reward and top three lie
 * over a 3D scene. Swipes go to the scroll panel, which raises an event that comes back here to
 * move the scene by the same step. Server updates redraw the parts from the cache. It also buys
 * entries, both for its own button and for the challenge window, whose follow-up action is passed
 * along as a callback.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { copyTowerTable } from '#core/tables/t_copy_tower';
import { Color } from '#core/values/Color';
import type { GObject } from '#engine/interface/GObject';
import { type PointerEvent2D, SLIP, stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { G } from '#scene/G';
import { HandupLogic } from '#scene/HandupLogic';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { MapMove } from '#scene/map/MapMove';
import type { Main as Fields } from '#ui/fields/TrialTower';
import { guide } from '#ui/hooks/guide';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { entryQuestion } from '#widgets/buyEntry';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

const SCENE = 102;
/** Distance between two floors in the 3D scene, in metres. */
const FLOOR_LENGTH = 4;
/**
 * Matches the step time in TrialTowerScrollPanel, so that scene and floors start and stop
 * together.
 */
const STEP_TIME = 200;

/** The tower: its floors, over a 3D scene that scrolls along with them. */
export class TrialTowerModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.TrialTower, PackNameEnum.TrialTower);
  }
  override initOptUI(): void {
    const { scrollView, btn_reward, btn_rank, btn_add, rank3Panel } = this.view;
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.TrialTower, panel);
    btn_reward.onClick(this, open(PanelType.TrialTowerTargetWindow));
    btn_rank.onClick(this, open(PanelType.TrialTowerRankWindow));
    rank3Panel.onClick(this, open(PanelType.TrialTowerRankWindow));
    btn_add.onClick(this, this.askToBuy);
    scrollView.on('down', this, (begin: PointerEvent2D) => {
      // The release is awaited on the stage because the pointer may have left the scroll view by
      // then. Listening once per press keeps handlers from piling up.
      stage.once('up', this, ({ type, stageY }: PointerEvent2D) => {
        // Only a real release counts as a swipe; an event of another type ends the wait without
        // scrolling.
        if (type === 'up') this.swipe(stageY - begin.stageY);
      });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TrailTowerInfoUpdate, this, this.onChangeInfo);
    this.addAutoNetEvent(NetEventName.TrailTowerTargetRewardUpdate, this, this.updateRewardInfo);
    this.addAutoLocalEvent(LocalEventName.TrailTowerBuyChallenge, this, this.onOk);
    this.addAutoLocalEvent(LocalEventName.TrailTowerScroll, this, this.onRollScene);
  }
  override updateAll(): void {
    HandupLogic.ins.stop();
    LoadingMgr.copyType = CopyType.TrialTower;
    G.sceneManager.loadSceneById(SCENE, () => {
      // Loading takes time, and the module may be closed before it ends; the player is then left
      // in the scene.
      if (this.isShow) G.sceneManager.gameScene.removePlayer();
    });
    GameProxy.trailTower.getTowerTop3(({ topList }) => {
      // The list is read by rank, starting at 1 and not at 0.
      if (this.isShow) this.view.rank3Panel.updateRanks(Toplist.TrialTower, [topList[1], topList[2], topList[3]]);
    });
    // Draws from the cache at once, without waiting for the scene or the top three.
    this.onChangeInfo();
  }
  override guideTarget(): GObject | null {
    // There is no target while the next floor is scrolled out of view or does not exist.
    return this.view.scrollView.getEnterItem()?.view.btn_enter2 ?? null;
  }
  private onChangeInfo(): void {
    // Also returns the panel to the player's own floor, since its updateAll resets the scrolling.
    this.view.scrollView.updateAll();
    this.updateChallengeNumInfo();
    this.updateRewardInfo();
  }
  private updateChallengeNumInfo(): void {
    const { baseInfo, copy } = Cache.trailTower;
    if (!baseInfo) return;
    const { challenge, challBuy } = baseInfo;
    // A count that has run out turns red.
    const left = (count: number): string => HtmlUtil.color(count, count > 0 ? Color.Color_12 : Color.Red);
    const free = HtmlUtil.color(`/${copy.freeEntries}`, Color.Color_12);
    this.view.txt_challengeNum.text = Lang.get('剩余挑战次数:') + left(challenge) + free;
    this.view.txt_buyNum.text = Lang.get('剩余购买次数:') + left(challBuy);
  }
  private updateRewardInfo(): void {
    const { trailTower } = Cache;
    const { txt_pro, txt_claim, rewardList, btn_reward } = this.view;
    const { passLayer, targets } = trailTower;
    const target = copyTowerTable.get(trailTower.getTargetFloor());
    // With 12 floors passed and the next target at 20 this reads 12/20. When no target is left,
    // the last one supplies the number, so the list of targets must not be empty.
    txt_pro.text = `${passLayer}/${(target ?? targets.at(-1)!).floor}`;
    txt_claim.text = Lang.get(target ? '通过目标层即可领取' : '目标奖励已全部领取');
    rewardList.data = RewardUtil.parseConsumeToItemDatas(target?.targetRewards);
    RedTipUtil.setCompRedTip(btn_reward, trailTower.isTargetRewardRed());
  }

  private swipe(distance: number): void {
    // Movements shorter than SLIP stay clicks, and a running guide must not have its target
    // scrolled away.
    if (guide.isRunning() || Math.abs(distance) < SLIP) return;
    // it may begin and end on the same floor
    stage.cancelClick();
    // Dragging upwards leads to lower floors: from 400 to 250 the distance is -150, so isToLower
    // is true.
    this.view.scrollView.scrollItems(distance < 0);
  }
  private onRollScene(height: number): void {
    const carrier = G.sceneManager.gameScene.followMoveObj?.transform;
    // While there is nothing to follow in the scene, the floors scroll without it.
    if (!carrier) return;
    // Only the sign of the height counts. Going one floor down sends a positive height, so a
    // position of 40 becomes 36.
    const z = carrier.localPositionZ - Math.sign(height) * FLOOR_LENGTH;
    // The tiles are updated for the end position before the movement towards it begins.
    MapMove.updateTiles(z);
    Tween.to(carrier, { localPositionZ: z }, STEP_TIME, 'linear');
  }
  private askToBuy(): void {
    const { price } = Cache.trailTower;
    if (price === undefined) notices.roll(Lang.get('今日购买次数已达上限'));
    else ask(entryQuestion(MoneyUtil.getPriceText(price)), () => this.onOk());
  }
  /**
   * Serves the module's own purchase without a callback, and the challenge window's event with
   * one.
   */
  private onOk(bought?: () => void): void {
    GameProxy.trailTower.buyChallenge(() => {
      // The texts are refreshed only while the module is shown, but the callback runs either way,
      // or a paid sweep would be lost.
      if (this.isShow) this.updateChallengeNumInfo();
      bought?.();
    });
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CopyHall);
  }
}
