import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { CopyRow } from '#core/tables/t_copy';
import type { Refused } from '#net/calls';
import type { SDailyCopyLayer } from '#protocol/copyresult';
import { NetProxy } from '#protocol/NetProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { buyEntry, forToday } from '#widgets/buyEntry';
import { offerDiamonds } from '#widgets/tellShort';

declare module '#net/GameProxy' {
  interface Proxies {
    copy: CopyProxy;
  }
}

export class CopyProxy {
  /** Tells that a battle has been played back; the server answers with its outcome. */
  finishCopy(copyCode: number, told: () => void, refused: Refused): void {
    NetProxy.copy.async_finishCopy(this, told, refused, copyCode);
  }
  /** Offers further entries for today. */
  buyCopyNum(copy: CopyRow, num: number): void {
    const { price, left, refusal } = Cache.copy.offerOf(copy, num);
    // nobody pays for diamonds to buy what isn't for sale
    if (!refusal && !ItemUtil.isEnough(MoneyId.diamond, price)) {
      offerDiamonds({ repeats: false });
      return;
    }
    const diamond = new ItemData(MoneyId.diamond);
    const cost = `${price}${HtmlUtil.addItemImg(diamond.id)}${diamond.getName(true)}`;
    const question = forToday(Lang.get('是否消耗{0}购买{1}次？', cost, num));
    const rest = Lang.get('剩余可购买次数：{0}', left);
    buyEntry({ price, refusal, question: `${question}\n${rest}`, buy: () => this.payCopyNum(copy, num) });
  }
  /** Buys entries at a price that the player has already seen. */
  payCopyNum({ code }: CopyRow, num: number): void {
    NetProxy.copy.async_buyCopyNum(this, () => notices.roll(Lang.get('购买次数成功')), null, code, num);
  }
  /** What each floor of a daily copy asks for and brings. */
  getDailyCopyCombatLimit(code: number, told: (code: number, floors: Record<number, SDailyCopyLayer>) => void): void {
    NetProxy.copy.async_getDailyCopyCombatLimit(this, told, null, code);
  }
}
