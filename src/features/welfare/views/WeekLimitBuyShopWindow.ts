/*
 * Lists the weekly packs in a window, with the diamonds in each and the sum still to be had this
 * week. Packs, remaining counts and the purchase come from WeekLimitBuyView, so the window and the
 * page agree. A push of the purchase info redraws everything, the sum included.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ActiveGiftRow } from '#core/tables/t_active_gift';
import { NetEventName } from '#net/NetEventName';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import type { WeekLimitBuyShopWindow as Fields, WeekLimitBuyShopWindowItem as ItemFields } from '#ui/fields/Welfare';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { buyWeekly, leftOf, weeklyPacks } from './WeekLimitBuyView';

/**
 * Counts the first diamond entry among the rewards, or 0 if the pack has none.
 */
const diamondsIn = ({ rewards }: ActiveGiftRow): number =>
  readRewards(rewards).find(({ id }) => id === MoneyId.diamond)?.count ?? 0;

export class WeekLimitBuyShopWindowItem extends ListRenderer<ActiveGiftRow, ItemFields> {
  override initOptUI(): void {
    this.on('click', this, this.buy);
  }
  override setData(row: ActiveGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    view.c_state.selectedPage = leftOf(row) ? 'forSale' : 'soldOut';
    view.txt_diamonds.text = String(diamondsIn(row));
    // Shows bought against allowed: a limit of 5 with 2 left reads 3/5.
    view.txt_limit.text = `${row.limit - leftOf(row)}/${row.limit}`;
    view.txt_fixedPrice.text = row.price + Lang.get('元');
  }
  private buy(): void {
    const row = this.getData()!;
    // A sold-out pack can still be pressed, so the remaining count is read again here.
    if (leftOf(row)) buyWeekly(row);
    else notices.roll(Lang.get('该商品已售罄'));
  }
}

/** The weekly packs at a glance, by their diamonds. */
export class WeekLimitBuyShopWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Welfare, 'WeekLimitBuyShopWindow');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.WeekLimitBuyInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const packs = weeklyPacks();
    this.view.list_goods.data = packs;
    // Each pack counts as often as it can still be bought: 60 diamonds with 3 left and 300 with 1
    // left make 480. Sold-out packs add nothing.
    this.view.txt_total.text = String(packs.reduce((sum, pack) => sum + diamondsIn(pack) * leftOf(pack), 0));
  }
}
