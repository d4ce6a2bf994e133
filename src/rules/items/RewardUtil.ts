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
  static string2ItemDatas(text?: string, needCount = false, split1 = '&', split2 = '#'): ItemData[] {
    return readRewards(text, split1, split2).map(({ id, count }) => new ItemData(id, needCount ? count : undefined));
  }
  static parseConsumeToItemDatas(text?: string): ItemData[] {
    return RewardUtil.string2ItemDatas(text, true);
  }
  /** Ids only. */
  static parseToItemDatas(text: string, separator = '&'): ItemData[] {
    return RewardUtil.string2ItemDatas(text, false, separator, separator === '#' ? '&' : '#');
  }
  /** The fields of each entry as they are written. */
  static split(text: string, t1 = '&', t2 = '#'): string[][] {
    return text ? text.split(t1).map((entry) => entry.split(t2)) : [];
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

  /** What is missing can be told, and shown with its sources. */
  static isEnoughItem(item?: ItemData | null, isTip = false, isShowItemGet = false): boolean {
    if (!item || ItemUtil.getItemCount(item.id) >= item.itemAmount) return !!item;
    if (isTip) notices.roll(Lang.get('你的{0}不足', item.name));
    if (isShowItemGet) showSources(item.id, item.itemAmount);
    return false;
  }
  /** Speaks of the first thing that is missing. */
  static areEnough(items: readonly ItemData[], isTip = false, isShowItemGet = false): boolean {
    return items.every((item) => RewardUtil.isEnoughItem(item, isTip, isShowItemGet));
  }
  /** Names all that is missing. */
  static notEnoughConsume(text?: string): void {
    const missing = RewardUtil.parseConsumeToItemDatas(text).filter((item) => !RewardUtil.isEnoughItem(item));
    notices.roll(Lang.get('你的') + missing.map(({ name }) => name).join(',') + Lang.get('不足！'));
  }
  /** For costs as tables tell them. */
  static isEnoughConsume(text?: string, isTip = false, isShowItemGet = false): boolean {
    return RewardUtil.areEnough(RewardUtil.parseConsumeToItemDatas(text), isTip, isShowItemGet);
  }
}
