import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { MathUitl } from '#core/values/MathUitl';
import { ItemData } from './ItemData';
import { ItemUtil } from './ItemUtil';
import { readRewards } from './rewardText';
import { showSources } from './showSources';

/** Reads rewards and costs, and judges whether the player can pay. */
export class RewardUtil {
  static parseConsume(text?: string): Map<number, number> {
    return new Map(readRewards(text).map(({ id, count }) => [id, count]));
  }
  static parseConsumeToItemDatas(text?: string): ItemData[] {
    return readRewards(text).map(({ id, count }) => new ItemData(id, count));
  }
  /** Ids only. */
  static parseToItemDatas(text: string, separator = '&'): ItemData[] {
    return readRewards(text, separator, separator === '#' ? '&' : '#').map(({ id }) => new ItemData(id));
  }
  static server2ItemDatas(amounts?: ReadonlyMap<number, number> | null): ItemData[] {
    return [...(amounts ?? [])].sort(([a], [b]) => a - b).map(([id, count]) => new ItemData(id, count));
  }
  static getConsumeStr(text: string, separator = '、'): string {
    return RewardUtil.parseConsumeToItemDatas(text)
      .map((item) => `${item.getName(true)}*${item.itemAmount}`)
      .join(separator);
  }
  /** Icon and amount inside a text. */
  static getHtmlImgTag(item: ItemData): string {
    return `<img src='${item.getIconRes()}'/> ${MathUitl.formatNum(item.itemAmount)}`;
  }

  /** As `ItemUtil.isEnough`, where words and sources are wanted one without the other. */
  static isEnoughItem(item?: ItemData | null, tip = false, isShowItemGet = false): boolean {
    if (!item) return false;
    if (ItemUtil.getItemCount(item.id) >= item.itemAmount) return true;
    if (tip) notices.roll(Lang.get('你的{0}不足', item.name));
    if (isShowItemGet) showSources(item.id);
    return false;
  }
  /** For costs as tables tell them. */
  static isEnoughConsume(text?: string, tip = false, isShowItemGet = false): boolean {
    return RewardUtil.parseConsumeToItemDatas(text).every((item) => RewardUtil.isEnoughItem(item, tip, isShowItemGet));
  }
}
