/*
 * Two festival pages that sell packs for money: a list of "lucky dog" packs, and a single party
 * pack. Both take their rows from the gift table by the id of their event, and set up the fixed
 * parts once in initOptUI. Counts of purchases come from the festival cache and are read anew
 * whenever the page updates or the server reports a change. The time left and the sold-out state
 * are drawn by helpers that both pages share.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import { DateUtil } from '#core/time/DateUtil';
import type { Controller } from '#engine/interface/Controller';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  FestivalLuckDogGiftItem as ItemFields,
  FestivalLuckDogGiftWindow as LuckFields,
  FestivalPartGiftWindow as PartyFields,
} from '#ui/fields/Festival';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showTimeLeft, type TimerText } from '#widgets/cells/timers';

/**
 * The type is first turned into the event's configured id, and the rows with that activeId are the
 * packs.
 */
const packs = (type: ActivityType): readonly ActiveGiftRow[] =>
  activeGiftTable.where({ activeId: ActiveTemplateConfig.getIdBy(type) });
/** The head of a page with the time left; tells if there is no such event. */
function showHead(text: TimerText, type: ActivityType): boolean {
  // The callers draw the purchase state only if this is true; otherwise the player gets a notice
  // and the time is left alone.
  const isKnown = !!Cache.activeTemplate.getActivityInfoByType(type);
  if (isKnown) showTimeLeft(text, type, undefined, DateUtil.formatTime3);
  else notices.roll(Lang.get('未找到该活动的信息'));
  return isKnown;
}

/** Shows how often a pack was bought, and whether it can be bought again. */
function showLimit(
  view: { limitTxt: GTextField; c_isSellOut: Controller },
  { id, limit }: ActiveGiftRow,
  counts?: SIntIntMap,
): void {
  // No record, or no number for this pack, counts as never bought.
  const bought = counts?.maps[id] ?? 0;
  view.limitTxt.setVar('limit', `${bought}/${limit}`);
  // With a limit of 3, two purchases show "2/3" and the pack is for sale; the third shows "3/3"
  // and it is sold out.
  view.c_isSellOut.selectedPage = bought < limit ? 'forSale' : 'soldOut';
}

/** The first two packs are marked as best value. */
const SUPER = 2;
/**
 * Page names by the number of rewards less one, so their order matters.
 */
const PLACES = ['oneReward', 'twoRewards', 'threeRewards', 'fourRewards'];

export class FestivalLuckDogGiftItem extends ListRenderer<ActiveGiftRow, ItemFields> {
  override initOptUI(): void {
    this.view.buyBtn.onClick(this, () => {
      // The row is read at the click and not kept from the setup, so the button buys the pack the
      // cell shows now.
      const { id, activeId } = this.getData()!;
      GameProxy.festival.buyLuckDogGift(id, activeId, this.itemIndex + 1);
    });
  }
  override setData(row: ActiveGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    // Places count from 1, both in the image names and in the purchase request above.
    const place = this.itemIndex + 1;
    view.itemBg.url = URLManager.getImgUrl(`luckDogItemBg${place}.png`, PackNameEnum.Festival);
    view.itemColor.url = URLManager.getImgUrl(`luckDogItemHalo${place}.png`, PackNameEnum.Festival);
    view.titleTxt.text = row.title;
    // Places 1 and 2 get the mark, from place 3 on it is off.
    view.c_isShowSuperIcon.selectedPage = place <= SUPER ? 'superMark' : 'noSuper';
    view.oldPrice.setVar('price', `¥${row.oldPrice}`);
    view.buyBtn.title = `¥${row.price}`;
    showLimit(view, row, Cache.festival.luckyPack);
    const cells = [view.Item0, view.Item1, view.Item2, view.Item3];
    // Rewards beyond the four cells are not shown.
    const items = RewardUtil.parseConsumeToItemDatas(row.rewards).slice(0, cells.length);
    // Three rewards give index 2, "threeRewards". An empty list would give -1, so it is raised to
    // 0 and uses the page for one reward.
    view.c_rewardNum.selectedPage = PLACES[Math.max(0, items.length - 1)]!;
    // Cells without a reward are set to null, or they would keep the item of an earlier row.
    for (const [i, cell] of cells.entries()) cell.itemData = items[i] ?? null;
  }
}

/** The "lucky dog" packs. */
export class FestivalLuckDogGiftWindow extends BaseTabView<LuckFields> {
  override initOptUI(): void {
    this.loadBg('luckDogBg.jpg');
    this.view.list_packs.data = packs(ActivityType.LuckyPacks);
  }
  override addListenerOnShow(): void {
    // The rows stay the same after a purchase; redrawing is enough, as setData reads the counts
    // from the cache.
    this.addAutoNetEvent(NetEventName.FestivalLuckDogGiftInfo, this, () => this.view.list_packs.redraw());
  }
  override updateAll(): void {
    if (showHead(this.view.timerText, ActivityType.LuckyPacks)) this.view.list_packs.redraw();
  }
}

/** One big pack that can be bought during the whole festival. */
export class FestivalPartGiftWindow extends BaseTabView<PartyFields> {
  private get pack(): ActiveGiftRow {
    // Just the first row of the event is used. The table must have one, since initOptUI reads its
    // prices straight away.
    return packs(ActivityType.PartyGift)[0]!;
  }
  override initOptUI(): void {
    const { view, pack } = this;
    this.loadBg('partBg.jpg');
    view.oldPrice.setVar('price', `¥${pack.oldPrice}`);
    view.curPrice.setVar('price', `¥${pack.price}`);
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(pack.rewards);
    view.rechargeBtn.onClick(this, () => GameProxy.festival.buyPartGift(pack.id, pack.activeId));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.FestivalPartGiftInfo, this, this.showState);
  }
  override updateAll(): void {
    if (showHead(this.view.timerText, ActivityType.PartyGift)) this.showState();
  }
  private showState(): void {
    showLimit(this.view, this.pack, Cache.festival.partyGift);
  }
}
