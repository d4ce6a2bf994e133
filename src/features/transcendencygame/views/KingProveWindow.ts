/*
 * Shows the rewards for season victories, a basic and an advanced set per row, and lets the player
 * claim them or buy the proof that opens the advanced ones. The window passes table rows to
 * KingProveItem, which splits them into KingProveBaseItem cells. Victories, claims and the
 * purchase are read from the shared cache while drawing, so the window repaints when new
 * information comes from the server or the date changes.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type GradematchKingproveRow, gradematchKingproveTable } from '#core/tables/t_gradematch_kingprove';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { KING_PROOF } from '#rules/ranks/gradeMatch';
import type {
  KingProveBaseItem as CellFields,
  KingProveWindow as Fields,
  KingProveItem as RowFields,
} from '#ui/fields/TranscendencyGame';
import { countDown } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { LayerManager } from '#ui/views/LayerManager';

/**
 * The claim state at which both the basic and the advanced reward are taken; a lower state above 0
 * means the basic one alone.
 */
const BOTH = 2;
const buyProof = (): void => ViewManager.showView(ModuleType.XueBa, PanelType.XueBaAdvanceWindow, KING_PROOF);

interface Reward {
  /**
   * The id of the row, not of the item: the claim state is kept per row.
   */
  item: ItemData;
  id: number;
  isAdvanced: boolean;
}
export class KingProveBaseItem extends ListRenderer<Reward, CellFields> {
  override setData(reward: Reward): void {
    super.setData(reward);
    const { isBuyKing } = Cache.transcendencyGame;
    const claimed = Cache.transcendencyGame.isGetKingReward(reward.id);
    // With a state of 1 the basic cell is taken and the advanced one isn't; with 2 both are.
    const isTaken = reward.isAdvanced ? claimed === BOTH : claimed > 0;
    const isLocked = reward.isAdvanced && !isBuyKing;
    this.view.baseItem.itemData = reward.item;
    // Taken wins over locked. The page claimable doesn't look at the number of victories; the
    // row's button does that.
    this.view.c1_show.selectedPage = isTaken ? 'claimed' : isLocked ? 'locked' : 'claimable';
  }
}

/** The rewards for a number of victories: one for every player, and one more for those who bought the proof. */
export class KingProveItem extends ListRenderer<GradematchKingproveRow, RowFields> {
  override initOptUI(): void {
    this.view.btn_get.onClick(this, this.claim);
  }
  /**
   * A row without data counts as needing 0 victories, which is why claim checks for the row
   * separately.
   */
  private get isReached(): boolean {
    return Cache.transcendencyGame.winNum >= (this.getData()?.wins ?? 0);
  }
  override setData(row: GradematchKingproveRow, index = 0, length = 0): void {
    // The row has to be handed on first, because isReached reads it back through getData.
    super.setData(row);
    const { view } = this;
    const game = Cache.transcendencyGame;
    const cells = (rewards: string, isAdvanced: boolean): Reward[] =>
      RewardUtil.parseConsumeToItemDatas(rewards).map((item) => ({ item, id: row.id, isAdvanced }));
    view.txt_progress.text = String(row.wins);
    view.basic_reward_list.data = cells(row.basic, false);
    view.advance_reward_list.data = cells(row.advanced, true);
    const claimed = game.isGetKingReward(row.id);
    // At state 1 the row isn't done: the button stays enabled and offers to continue, which leads
    // to the advanced reward or to the purchase.
    const isDone = this.isReached && claimed === BOTH;
    view.btn_get.title = Lang.get(isDone ? '已领取' : this.isReached && claimed ? '继续领取' : '领取');
    view.btn_get.enabled = this.isReached && !isDone;
    this.showLine(row.wins, index, length);
  }
  /** Draws the row's part of the line that runs through the list. */
  private showLine(wins: number, index: number, length: number): void {
    const { bar } = this.view;
    // it begins and ends at the numbers of the first and the last row
    const side = index ? (index === length - 1 ? -1 : 0) : 1;
    // The first row draws the lower half, the last the upper half and the others the whole height.
    // With a row 100 high and a bar 10 high, y is 45 in the middle, 70 for the first row and 20
    // for the last.
    bar.scaleX = side ? 0.5 : 1;
    bar.y = (this.height - bar.height) / 2 + (side * this.height) / 4;
    // The second row's victories serve as the distance between rows, so the line fits rows that
    // are evenly spaced by that number.
    const step = gradematchKingproveTable.all()[1]?.wins ?? 1;
    const { winNum } = Cache.transcendencyGame;
    // A middle row covers half a step on either side of its number. With a step of 5 and 11
    // victories, the row for 10 gets 11 - 10 + 2.5 = 3.5 of 5; the clamp below keeps it at 0 up to
    // 7.5 and at 5 from 12.5 on.
    const past = index ? winNum - wins + step / 2 : winNum;
    bar.max = step;
    bar.value = !index && this.isReached ? step : Math.max(0, Math.min(step, past));
    // A single row has no neighbour to be joined to.
    bar.visible = length > 1;
  }
  private claim(): void {
    const row = this.getData();
    if (!row || !this.isReached) return;
    const { transcendencyGame: game } = Cache;
    // Once something is claimed, what remains is the advanced reward, so a player without the
    // proof is sent to buy it. In the other cases the server gets the row's id, and the new state
    // shows when the window is repainted.
    if (game.isGetKingReward(row.id) && !game.isBuyKing) buyProof();
    else GameProxy.transcendencyGame.getkingProofReward(row.id);
  }
}

/** The rewards for the victories of the season. */
export class KingProveWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TranscendencyGame, 'KingProveWindow', null, LayerManager.UI_Main);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.DailyTasks);
    view.btn_buyKingProve.onClick(this, buyProof);
    view.btn_desc.onClick(this, () => openHelp(ModuleType.TranscendencyGame, PanelType.KingProveWindow));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TranscendencyInfo, this, this.updateAll);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { list_reward, txt_resetTime, txt_winsSeason } = this.view;
    txt_winsSeason.text = `${Lang.get('当前胜场：')}${Cache.transcendencyGame.winNum}`;
    // The table rows stay the same; setting them again on each update lets the items read the
    // cache anew.
    list_reward.data = gradematchKingproveTable.all();
    countDown(txt_resetTime, Cache.transcendencyGame.endTime, (left) => {
      txt_resetTime.text = `${Lang.get('重置时间：')}${DateUtil.formatTime3(left)}`;
    });
  }
}
