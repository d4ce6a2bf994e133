/*
 * Draws the heroes, slots and race tabs of the trading center, and shares an order in chat. A slot
 * is one number that covers three cases: 0 for any hero, a race number, or the id of a certain
 * hero, which isFixed tells apart. The same number drives the picture of a slot and its wording in
 * getRuleText. The share panel keeps the order that its owner sets, and a chosen channel turns it
 * into a text with those wordings, plus the order's id as data.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import type { GObject } from '#engine/interface/GObject';
import type { SMarketPlaceInfo } from '#protocol/market';
import { type ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { PhyleName } from '#rules/heroes/names';
import { isFixed, readWanted, TRADED_STAR } from '#rules/trading/tradeRules';
import type {
  TradingCenterHeroItem as HeroFields,
  TradingCenterSmallHeroItem as SlotFields,
  TradingCenterLeftTabButton as TabFields,
} from '#ui/fields/TradingCenter';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ChatSharePanel } from '#widgets/chat/ChatSharePanel';
import { ToolTipOptEnum } from '#widgets/tooltips/ToolTipOptItem';

/** The hero of an order, or one of the player's heroes. */
export class TradingCenterHeroItem extends ListRenderer<SMarketPlaceInfo | HeroRow, HeroFields> {
  hero?: HeroRow;

  override setData(data: SMarketPlaceInfo | HeroRow): void {
    super.setData(data);
    // An order is told from a hero row by its sellHero field. The check for data comes first
    // because the in operator throws on undefined, which is passed to empty the card.
    const order = data && 'sellHero' in data ? data : undefined;
    this.hero = order ? HeroConfig.getById(order.sellHero) : (data as HeroRow | undefined);
    const { view, hero } = this;
    this.isAdd = !hero;
    this.isLock = !!order?.password;
    // A hero that isn't part of an order belongs to the player, whose own name is shown.
    view.txt_playerName.text = order?.entity.name ?? Cache.role.playerInfo?.name ?? '';
    if (!hero) return;
    view.txt_name.text = hero.name;
    view.loader_icon.url = HeroUtil.getCardUrl(hero.id);
    view.loader_phyle.url = HeroUtil.getPhyleIconUrl(hero.phyle);
    view.loader_career.url = HeroUtil.getCareerIconUrl(hero.career);
    view.loader_color.url = HeroUtil.getBgUrl(hero.star);
    view.starList.star = hero.star;
  }
  set isLock(locked: boolean) {
    this.view.c_lock.selectedPage = locked ? 'yes' : 'no';
  }
  set isAdd(empty: boolean) {
    this.view.c_isAdd.selectedPage = empty ? 'yes' : 'no';
  }
}

export class TradingCenterLeftTabButton extends ListRenderer<number, TabFields> {
  override setData(phyle: number): void {
    super.setData(phyle);
    this.view.txt_raceName.text = phyle ? Lang.get(PhyleName[phyle]) + Lang.get('英雄') : Lang.get('全部英雄');
  }
}

/** A wanted hero: any, any of a race, or a certain one. */
export class TradingCenterSmallHeroItem extends ListRenderer<number, SlotFields> {
  override setData(slot: number): void {
    super.setData(slot);
    const { heroItem: face, c_isAdd } = this.view;
    // Slot 0 names no race or hero to picture, so it shows the add state.
    c_isAdd.selectedPage = slot ? 'no' : 'yes';
    if (isFixed(slot)) face.hero = HeroConfig.getById(slot);
    else if (slot) {
      face.view.loader_icon.url = URLManager.getPkgResUrl(PackNameEnum.TradingCenter, 'icon_none');
      // No certain hero is known, so a placeholder picture carries the race and the star that
      // traded heroes have.
      face.star = TRADED_STAR;
      face.phyle = slot;
    }
    face.level = 0;
  }
  /** The slot is grey until a hero was chosen. */
  setGray(isGrey: boolean): void {
    this.view.c_IsGray.selectedPage = isGrey ? 'yes' : 'no';
    this.view.heroItem.setGrayedIcon(isGrey);
    this.view.heroItem.setGrayedStarList(isGrey);
  }
}

/** Chooses the chat channel in which an order is shared. */
export class TradingCenterSharePanel extends ChatSharePanel {
  order?: SMarketPlaceInfo;

  override initOptUI(): void {
    super.initOptUI();
    this.opts = [ToolTipOptEnum.WorldChannel, ToolTipOptEnum.GuildChannel];
    this.selectedHandler = (channel) => {
      if (this.order && channel >= 0) shareTrade(this.order, channel);
    };
  }
  /** Opens it at the corner of a button. */
  showView(button: GObject): void {
    // the button lies in a row of its own
    const corner = button.localToGlobal();
    const { x, y } = this.parent!.globalToLocal(corner.x, corner.y);
    // The panel's right edge lands 50 to the right of the button's corner and its lower edge 10
    // below it, so it opens up and to the left.
    this.setXY(x - this.width + 50, y - this.height + 10);
    this.show();
  }
}

/**
 * A fixed hero that the table lacks gives an empty text.
 */
export function getRuleText(slot: number): string {
  if (isFixed(slot)) return HeroConfig.getById(slot)?.name ?? '';
  return slot ? Lang.get('任意{0}英雄', Lang.get(PhyleName[slot])) : Lang.get('任意英雄');
}
function shareTrade({ id, sellHero, exchangeHero }: SMarketPlaceInfo, channel: ChatChannel): void {
  const slots = readWanted(exchangeHero).sort((a, b) => a - b);
  // Equal slots are counted as one group: 3, 0, 3 is sorted to 0, 3, 3 and gives the wording of 0
  // with #1, then that of 3 with #2.
  const groups = [...new Set(slots)].map(
    (slot) => `${getRuleText(slot)}#${slots.filter((each) => each === slot).length}`,
  );
  const text = [HeroConfig.getById(sellHero)?.name ?? '', ...groups].join(',');
  const extend = JSON.stringify([{ str: text, type: 'TRADECENTER', value: String(id) }]);
  if (ChatUtils.sendMsg(channel, text, extend)) notices.roll(Lang.get('分享成功'));
}
