/*
 * Fills a tab with the gift packs of one activity and sends the purchase of a pack. The view looks
 * the rows up by the activity's id and hands them to its list, and each item draws itself from its
 * row and the bought count in the cache. A press only sends a request. The count and the sold-out
 * state change on screen when NewServerExclusiveInfo arrives and the list is redrawn.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  NewServerExclusiveView as Fields,
  NewServerExclusiveItem as ItemFields,
} from '#ui/fields/NewServerExclusive';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { BaseItem } from '#widgets/cells/BaseItem';
import { showTimeLeft } from '#widgets/cells/timers';

const packs = (): readonly ActiveGiftRow[] =>
  activeGiftTable.where({ activeId: ActiveTemplateConfig.getIdBy(ActivityType.NewServerExclusive) });

/** The goods of a pack. Its main item is shown in two cells, with half the number in each. */
function goodsOf({ rewards }: ActiveGiftRow): ItemData[] {
  const [first, ...others] = RewardUtil.parseConsumeToItemDatas(rewards);
  // An odd number can't be halved into whole items, so such an item stays in one cell. 10 of the
  // main item and one other give the cells 5, 5 and the other; 7 of it stay a single 7. A pack
  // without rewards gives an empty list.
  if (!first || first.itemAmount % 2) return first ? [first, ...others] : [];
  const half = (): ItemData => new ItemData(first.id, first.itemAmount / 2);
  return [half(), half(), ...others];
}

export class NewServerExclusiveItem extends ListRenderer<ActiveGiftRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_buy.onClick(this, this.buy);
  }
  override setData(row: ActiveGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const bought = Cache.newServerExclusive.packsBought(row);
    view.titleText.text = row.title;
    view.btn_buy.title = Lang.get('￥{0}', row.price);
    view.limitText.text = Lang.get('限购:{0}/{1}', bought, row.limit);
    // With a limit of 3, a pack is for sale at 2 bought and sold out at 3.
    view.c_state.selectedPage = bought < row.limit ? 'forSale' : 'soldOut';
    view.itemList.data = goodsOf(row);
    (view.itemList.itemAt(0) as BaseItem | null)?.showGlow(true);
  }
  private buy(): void {
    const { id, activeId } = this.getData()!;
    // The place counts from 1 in the order of the table rows, so the third pack sends 3. An id
    // that isn't among them would send 0.
    const place = packs().findIndex((row) => row.id === id) + 1;
    GameProxy.NewServerExclusive.buyNewServerExclusiveGift(id, activeId, place);
  }
}

/** Packs that are sold in the first weeks of a server. */
export class NewServerExclusiveView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.loadBg('topImg_exclusive.png', 'topImg', PackNameEnum.NewServerExclusive);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.NewServerExclusiveInfo, this, () => this.view.itemList.redraw());
  }
  override updateAll(): void {
    // Without the activity the list and the clock are left as they were.
    if (!Cache.activeTemplate.getActivityInfoByType(ActivityType.NewServerExclusive)) {
      notices.roll(Lang.get('未查询到活动数据'));
      return;
    }
    showTimeLeft(this.view.timerText, ActivityType.NewServerExclusive);
    this.view.itemList.data = packs();
  }
}
