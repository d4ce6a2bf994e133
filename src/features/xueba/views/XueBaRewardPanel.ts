/*
 * Lists the steps of the current pass, each with free and paid rewards, a claim button and a piece
 * of one continuous progress bar. The panel hands the rows to a virtual list and picks where to
 * scroll; each row then works out its states from Cache.xueba. Claims go out through the proxy,
 * and nothing is changed locally: the rows change when XueBaInfoUpdate makes the panel fill the
 * list again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { XuebaRewardRow } from '#core/tables/t_xueba_reward';
import { GameProxy } from '#net/GameProxy';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  XueBaRewardBaseItem as CellFields,
  XueBaRewardPanel as Fields,
  XueBaRewardItem as RowFields,
} from '#ui/fields/XueBa';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { XueBaConfig } from '../XueBaConfig';

/**
 * These are the page names of the cell's c_lock controller as well, so they must match the pages
 * there.
 */
type CellState = 'claimed' | 'locked' | 'open';
interface Cell {
  item: ItemData;
  state: CellState;
}
/**
 * Gives all items of one reward text the same state, since a reward is claimed as a whole.
 */
const cells = (rewards: string, state: CellState): Cell[] =>
  RewardUtil.parseConsumeToItemDatas(rewards).map((item) => ({ item, state }));

export class XueBaRewardBaseItem extends ListRenderer<Cell, CellFields> {
  override setData(cell: Cell): void {
    super.setData(cell);
    this.view.baseItem.setData(cell.item);
    this.view.c_lock.selectedPage = cell.state;
  }
}

/** A step of the pass, with its free and its paid reward. */
export class XueBaRewardItem extends ListRenderer<XuebaRewardRow, RowFields> {
  override initOptUI(): void {
    this.view.btn_claim.onClick(this, this.claim);
    this.view.btn_advanced.onClick(this, this.advance);
    this.view.bar.titleType = 'none';
  }
  /**
   * The length is needed to recognise the last row, whose piece of the bar is shorter.
   */
  override setData(row: XuebaRewardRow, index = 0, length = 0): void {
    super.setData(row);
    const { view } = this;
    const { xueba } = Cache;
    const { currType } = xueba;
    const points = xueba.getInfoByType(currType)?.integral ?? 0;
    const isReached = points >= row.points;
    const [hasFree, hasPaid] = [xueba.isHasBaseReward(currType, row.id), xueba.isHasPrivilegeReward(currType, row.id)];
    const isBought = xueba.isGetPrivilege(currType);
    // Locked is tested first, so a step whose points aren't reached shows as locked whatever was
    // claimed.
    const stateOf = (isClaimed: boolean, isOpen: boolean): CellState =>
      !isOpen ? 'locked' : isClaimed ? 'claimed' : 'open';
    view.txt_pointsThreshold.text = String(row.points);
    view.c_state2.selectedPage = isReached ? 'reached' : 'locked';
    view.list_freeRewards.data = cells(row.free, stateOf(hasFree, isReached));
    // The paid side opens only with both the points and the purchase.
    view.list_advancedRewards.data = cells(row.advanced, stateOf(hasPaid, isReached && isBought));
    const isWaiting = xueba.isCanGetReward(currType, row);
    // Tested in order: something to claim, then free part missing, then both claimed. What is left
    // is a free part claimed without the paid tier, as with that tier the step would be claimable.
    view.c_state.selectedPage = isWaiting ? 'claimable' : !hasFree ? 'locked' : hasPaid ? 'claimed' : 'free';
    RedTipUtil.setCompRedTip(view.btn_claim, isWaiting);
    this.showBar(points, index, length);
  }
  /** Draws the row's part of the bar, which runs through the middle of each row. */
  private showBar(points: number, index: number, length: number): void {
    const { bar } = this.view;
    // The second row's points serve as the distance between all steps, so the bar relies on even
    // spacing. With fewer than two rows it is 1, which also keeps the bar's maximum above zero.
    const step = XueBaConfig.getRewardCfg(Cache.xueba.currType)[1]?.points ?? 1;
    // A row covers half a step on either side of its own points. With steps of 100 the row of 200
    // starts at 150, so a player with 180 points fills 30 of 100, one with 120 none and one with
    // 260 all of it.
    const from = this.getData()!.points - step / 2;
    const isFirst = !index;
    bar.max = step;
    // In the first row the bar begins at the middle with half the length, so nothing sticks out
    // above the first step.
    bar.y = isFirst ? this.height / 2 : 0;
    // The bar's length is its width, yet it is measured by the row's height because it runs down
    // the list.
    bar.width = isFirst ? this.height / 2 : this.height - (index === length - 1 ? 6 : 0);
    if (isFirst) bar.value = points >= step / 2 ? step : points;
    else bar.value = Math.min(Math.max(points - from, 0), step);
  }

  private claim(): void {
    // Read at the tap, as a virtual list gives the same item to different rows while scrolling.
    const row = this.getData()!;
    if (Cache.xueba.isCanGetReward(Cache.xueba.currType, row)) GameProxy.xueba.getTargetReward(row.id);
    else notices.roll(Lang.get('未达到领取条件'));
  }
  private advance(): void {
    const { xueba } = Cache;
    const { id } = this.getData()!;
    if (xueba.isGetPrivilege(xueba.currType) && !xueba.isHasPrivilegeReward(xueba.currType, id))
      GameProxy.xueba.getTargetReward(id);
    else ViewManager.showView(ModuleType.XueBa, PanelType.XueBaAdvanceWindow, xueba.currType);
  }
}

/** All steps, scrolled to the first one that can be claimed, or to the one that the player has reached. */
export class XueBaRewardPanel extends BaseTabView<Fields> {
  /**
   * Created when first needed and then kept, so hiding merely takes it off its parent.
   */
  private arrow?: UIMovieClip;

  override initOptUI(): void {
    const { list_reward } = this.view;
    list_reward.on('scroll', this, this.showArrow);
  }
  override addListenerOnShow(): void {
    // Refills the list and scrolls again, so after a claim the view moves on to the next step that
    // can be claimed.
    this.addAutoLocalEvent(LocalEventName.XueBaInfoUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { xueba } = Cache;
    const { currType } = xueba;
    const rows = XueBaConfig.getRewardCfg(currType);
    // Without rows the list keeps its content and is not scrolled.
    if (!rows.length) return;
    this.view.list_reward.setVirtualData(rows);
    const first = rows.findIndex((row) => xueba.isCanGetReward(currType, row));
    // The fallback if nothing can be claimed: the last step with just its free part claimed. With
    // the free parts of steps 1 to 3 claimed and no paid tier, first is -1 and last is 2, the
    // third row. If both are -1, Math.max turns that into the top row.
    const last = rows.findLastIndex(
      ({ id }) => xueba.isHasBaseReward(currType, id) && !xueba.isHasPrivilegeReward(currType, id),
    );
    this.view.list_reward.scrollToView(Math.max(first < 0 ? last : first, 0), false, true);
    // Called directly too, so the arrow is right before the player has scrolled at all.
    this.showArrow();
  }
  /** Shows an arrow while there are more rows below. */
  private showArrow(): void {
    const { scrollPane } = this.view.list_reward;
    if (!scrollPane || scrollPane.atEnd) {
      this.arrow?.removeFromParent();
      return;
    }
    this.arrow ??= UIMovieManager.get(PackNameEnum.MCArrow, -79, -50);
    this.view.effect.addChild(this.arrow);
  }
  override onHide(): void {
    this.arrow?.removeFromParent();
    super.onHide();
  }
}
