/*
 * Shows the day's hero packs in a list and sells them. The window takes its rows from the cache,
 * and each row reads its own bought count there, so a GetFiveStarHero event needs no more than a
 * redraw. A purchase goes out through the recharge proxy; its effect is seen when new counts reach
 * the cache. Closing is held back by a question while some pack is still unbought.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { FiveStarHeroGiftRow } from '#core/tables/t_five_star_hero_gift';
import { GameProxy } from '#net/GameProxy';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { FiveStarHeroItem as ItemFields, Main } from '#ui/fields/FiveStarHero';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The number of the pack that shows the hero. */
const WITH_HERO = 3;
const GLOW = 'UI_chongzhi_01';

export class FiveStarHeroItem extends ListRenderer<FiveStarHeroGiftRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, this.buy);
    this.view.heroItem.on('click', this, () => {
      const hero = Cache.fiveStarHero.firstFiveStarHeroIcon;
      // Without a hero or a role entity id the click does nothing.
      if (hero && Cache.role.entityId)
        Dispatcher.raise(LocalEventName.CommonViewHero, Cache.role.entityId, hero.roleId);
    });
  }
  override setData(row: FiveStarHeroGiftRow): void {
    super.setData(row);
    const { view } = this;
    const bought = Cache.fiveStarHero.boughtOf(row);
    const hero = row.id === WITH_HERO ? Cache.fiveStarHero.firstFiveStarHeroIcon : undefined;
    view.bgImage.url = URLManager.getImgUrl('itemBg.png', PackNameEnum.NewServerLimitBuy);
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.group_hero.visible = !!hero;
    if (hero) view.heroItem.setData(hero);
    view.giftTitle.text = row.title;
    view.giftIntro.text = row.intro;
    view.limit.text = Lang.get('限购：{0}/{1}', bought, row.limit);
    // With a limit of 2 and 1 bought, the label ends in 1/2 and the button names the price; at 2
    // of 2 it is disabled and reads as sold out.
    const isOnSale = bought < row.limit;
    view.btn_ok.enabled = isOnSale;
    view.btn_ok.title = isOnSale ? Lang.get('{0}元领取', row.price) : Lang.get('已售完');
    // A row can sell out while it is on screen, so the glow has to be taken off again, with the
    // same effect name and owner.
    if (isOnSale) this.benloneList?.ui3dEffect.addEffect3d2(GLOW, view.btn_ok, this);
    else this.benloneList?.ui3dEffect.removeEffect3d(GLOW, this);
  }
  private buy(): void {
    // The pack's id only serves to find the recharge row; the productId sent is the id of that
    // row, not of the pack.
    const row = RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.fiveStarHero, this.getData()!.id);
    GameProxy.recharge.recharge(row, { payType: PayType.FiveStarHero, payParams: { productId: row?.id } });
  }
}

/** Shows the day's first new five-star hero, with packs for sale. */
export class FiveStarHeroModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.FiveStarHero, 'Main', ModuleType.FiveStarHero);
    // a press beside it would close it without the question
    this.isPopup = false;
  }
  override initOptUI(): void {
    this.loadBg('bg.png');
    this.view.list_gift.animateType = ListAnimation.FadeIn;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.GetFiveStarHero, this, () => this.view.list_gift.redraw());
  }
  override updateAll(): void {
    this.view.list_gift.data = Cache.fiveStarHero.tFiveStarHeroGift;
    this.view.list_gift.doAnimateShow();
  }
  /** If packs weren't bought, the window asks before it closes: it won't open again today. */
  override onCloseHandler(): void {
    const { fiveStarHero } = Cache;
    const leave = (): void => {
      // Inside an arrow function super still means the base window, so this also works when the
      // question calls leave later.
      super.onCloseHandler();
      GameProxy.fiveStarHero.setIsOpenViewToday();
    };
    // One purchase of each pack is enough to skip the question, even below the limit. An empty
    // list closes at once, too.
    if (fiveStarHero.tFiveStarHeroGift.every((row) => fiveStarHero.boughtOf(row))) leave();
    else ask(Lang.get('五星礼包每天只会出现一次\n关闭界面后将会消失哦'), leave);
  }
}
