import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { shopTable } from '#core/tables/t_shop';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import { showSources } from '#rules/items/showSources';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import { countDown, stopCount } from '#ui/parts/countDown';
import type { GButton } from '#ui/parts/GButton';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { REST } from '#ui/parts/secondTap';

/** What a refresh of a shop costs, on its button. A second tap would pay for the next one. */
export function showRefreshCost(shopCode: number, button: GButton, label = ''): void {
  button.pause = REST;
  const [cost] = readRewards(shopTable.get(shopCode)?.refreshCost);
  if (!cost) return;
  button.icon = new ItemData(cost.id).getIconRes();
  button.title = cost.count + label;
}
const boundsOf = (shopCode: number): { free: number; most: number } =>
  shopTable.get(shopCode)?.refreshesList[0] ?? { free: 0, most: 0 };
/** Whether a shop can be refreshed once more today; if not, says so. */
function isLeft(shopCode: number): boolean {
  const info = ShopMarketUtil.getShopInfoByShopCode(shopCode);
  if (!info) return false;
  const { most } = boundsOf(shopCode);
  if (!most || info.refresh_times < most) return true;
  notices.roll(Lang.get('当前刷新次数已上限'));
  return false;
}
export function payRefresh(shopCode: number, refreshed?: () => void): void {
  const [cost] = readRewards(shopTable.get(shopCode)?.refreshCost);
  if (!cost) return;
  if (ItemUtil.isEnough(cost.id, cost.count)) GameProxy.shopMarket.refresh(shopCode, refreshed);
  // nobody is sent for diamonds that wouldn't help today
  else if (isLeft(shopCode)) {
    notices.roll(new ItemData(cost.id).name + Lang.get('不足'));
    showSources(cost.id);
  }
}
/** Until the next free refresh. Panels with words of their own show the time alone at the end. */
export function showFreeTime(text: GTextField, time: number, words?: string): void {
  countDown(text, time, (left) => {
    const shown = DateUtil.formatTime(left);
    if (words) text.text = (left ? Lang.get(words) : '') + shown;
    else text.text = Lang.get('免费刷新:') + HtmlUtil.color(shown, Color.White);
  });
}

interface Parts {
  free: GButton;
  paid: GButton;
  /** How many of the day's refreshes are used. */
  used: GTextField;
  /** When the next free one comes. */
  time: GTextField;
}
export interface RefreshWords {
  used: string;
  time: string;
}

/** The refresh buttons of a shop: free refreshes first, then paid ones, up to a number a day. */
export class ShopRefresh {
  constructor(
    private readonly shopCode: number,
    private readonly parts: Parts,
    refreshed: (isFree: boolean) => void,
    private readonly words?: RefreshWords,
  ) {
    const { free, paid } = parts;
    showRefreshCost(shopCode, paid);
    free.pause = REST;
    free.onClick(this, () => isLeft(shopCode) && GameProxy.shopMarket.refresh(shopCode, () => refreshed(true)));
    paid.onClick(this, () => isLeft(shopCode) && payRefresh(shopCode, () => refreshed(false)));
  }

  show(): void {
    const { free, paid, used, time } = this.parts;
    const info = ShopMarketUtil.getShopInfoByShopCode(this.shopCode);
    if (!info) return;
    const { free: mostFree, most } = boundsOf(this.shopCode);
    free.visible = info.refresh_free > 0;
    paid.visible = !free.visible;
    free.title = `${Lang.get('免费刷新')}(${info.refresh_free}/${mostFree})`;
    used.text = `${Lang.get(this.words?.used ?? '刷新次数:')}${info.refresh_times}/${most}`;
    stopCount(time);
    if (info.refresh_free < mostFree) showFreeTime(time, info.next_free_time, this.words?.time);
    else time.text = `${Lang.get('免费刷新:')}00:00:00`;
  }
}
