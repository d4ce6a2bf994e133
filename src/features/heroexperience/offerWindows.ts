/*
 * Draws the three offer windows: a free hero, a skin for that hero and a hero for sale. Each sets
 * up its background and button in initOptUI and fills in hero, texts and countdown in updateAll
 * from the heroExperience cache. The callback of a claim tells the player, raises the success
 * event and locks the button; the cache itself changes when the controller gets the server's
 * message. A purchase takes the payment route instead, and HeroBuySuc leads to the locking of its
 * button.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { skinShopTable } from '#core/tables/t_skin_shop';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { heroOnSale, SKIN_DAY } from '#rules/recharge/heroOffers';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import type {
  HeroBuyWindow as BuyFields,
  PowerAngelWindow as FreeFields,
  FreeSkinWindow as SkinFields,
} from '#ui/fields/HeroExperience';
import { redDots } from '#ui/hooks/redDots';
import { countDown } from '#ui/parts/countDown';
import type { GButton } from '#ui/parts/GButton';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTip } from '#widgets/reddots/RedTip';
import { welcome } from './welcome';

/** Shows how long an offer still runs. */
function tellEnd({ txt_countdown, group_countdown }: BuyFields | FreeFields, type: number): void {
  const run = Cache.activeTemplate.getActivityInfoByType(type);
  // Without a running activity there is no end to count to, so the whole group is hidden.
  group_countdown.visible = !!run;
  if (!run) return;
  countDown(txt_countdown, run.endDt, (left) => {
    txt_countdown.text = Lang.get('倒计时：') + DateUtil.formatTime(left);
  });
}

/** What can be taken only once stays taken. */
function close(button: GButton, title: string): void {
  button.title = Lang.get(title);
  button.enabled = false;
}

/** Offers a strong hero for free to new players. */
export class PowerAngelWindow extends BaseWindow<FreeFields> {
  constructor() {
    super(PackNameEnum.HeroExperience, 'PowerAngelWindow');
  }
  override initOptUI(): void {
    const { btn_claim } = this.view;
    // Handed to the proxy as done. It doesn't need fresh claim data, as the hero's id comes from
    // the activity configuration.
    const claimed = (): void => {
      welcome(Cache.heroExperience.freeHeroId);
      Dispatcher.event(NetEventName.PowerAngelSuc);
      close(btn_claim, '已领取');
    };
    this.loadBg('openHeroBg.png', 'loader_bg', PackNameEnum.Common);
    redDots.attach(RedTip.FreeHero, btn_claim);
    btn_claim.onClick(this, () =>
      GameProxy.heroExperience.getFreeHeroOrSkin(ActiveTemplateConfig.getIdBy(ActivityType.FreeHero), claimed),
    );
  }
  override updateAll(): void {
    this.view.heroModel.heroId = Cache.heroExperience.freeHeroId;
    tellEnd(this.view, ActivityType.FreeHero);
  }
}

/** Offers a skin for the free hero to players who come back. */
export class FreeSkinWindow extends BaseWindow<SkinFields> {
  constructor() {
    super(PackNameEnum.HeroExperience, 'FreeSkinWindow');
  }
  override initOptUI(): void {
    const { btn_claim } = this.view;
    const claimed = (): void => {
      // the window closes at once, and nobody would see what has come
      notices.roll(Lang.get('获得皮肤【{0}】', skinShopTable.get(Cache.heroExperience.freeSkinId)?.name ?? ''));
      Dispatcher.event(NetEventName.FresSkinSuc);
      close(btn_claim, '已领取');
    };
    this.loadBg('bg.png');
    redDots.attach(RedTip.FreeSkin, btn_claim);
    btn_claim.onClick(this, () => {
      // The button stays enabled before the skin day, so a press explains the wait; no request is
      // sent then.
      if (Cache.heroExperience.isSkinDay)
        GameProxy.heroExperience.getFreeHeroOrSkin(ActiveTemplateConfig.getIdBy(ActivityType.FreeSkin), claimed);
      else notices.roll(Lang.get('第三天可领取'));
    });
  }
  override addListenerOnShow(): void {
    // The skin day can begin while the window is open, and title, countdown target and label
    // change with it.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const { freeHeroId, freeSkinId, isSkinDay } = Cache.heroExperience;
    view.heroModel.wear(freeHeroId, freeSkinId);
    view.btn_claim.title = isSkinDay ? Lang.get('领取') : Lang.get('第三天领取');
    const run = Cache.activeTemplate.getActivityInfoByType(ActivityType.FreeSkin);
    view.group_countdown.visible = !!run;
    if (!run) return;
    // Before the skin day the countdown runs to this date, from then on to the end of the
    // activity.
    const opens = ClockManager.inst.getRoleCreateDayDate(SKIN_DAY - 1);
    // isSkinDay is fixed for this callback, so the label fits the date being counted to until
    // updateAll runs again.
    countDown(view.txt_countdown, isSkinDay ? run.endDt : opens, (left) => {
      view.txt_countdown.text = Lang.get(isSkinDay ? '结束倒计时：' : '领取倒计时：') + DateUtil.formatTime(left);
    });
  }
}

/** Sells a hero. */
export class HeroBuyWindow extends BaseWindow<BuyFields> {
  constructor() {
    super(PackNameEnum.HeroExperience, 'HeroBuyWindow');
  }
  override initOptUI(): void {
    this.loadBg('bg.png');
    this.view.btn_buy.onClick(this, () => {
      // Looked up at the press and not at setup, so the payment carries the pack on sale by then.
      const pack = Cache.heroExperience.heroPack;
      if (!pack) return;
      GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndRecharge(ActivityType.HeroSale, pack.price * YUAN), {
        payType: PayType.Hero,
        payParams: { activeId: pack.activeId, productId: pack.id },
      });
    });
  }
  override addListenerOnShow(): void {
    // HeroBuySuc follows any new buy info, also one without a purchase, so the pack's own entry
    // decides.
    this.addAutoNetEvent(NetEventName.HeroBuySuc, this, () => {
      const { heroPack, heroBuyInfo } = Cache.heroExperience;
      if (heroPack && heroBuyInfo?.maps[heroPack.id]) close(this.view.btn_buy, '已购买');
    });
  }
  override updateAll(): void {
    const { heroPack, heroBuyInfo } = Cache.heroExperience;
    // Without a pack the model gets 0, the title stays empty and the price reads 0.
    this.view.heroModel.heroId = heroPack ? heroOnSale(heroPack) : 0;
    this.view.txt_pack.text = heroPack?.title ?? '';
    // the first item is the hero
    this.view.list_goods.data = RewardUtil.parseConsumeToItemDatas(heroPack?.rewards).slice(1);
    this.view.btn_buy.title = Lang.get('￥{0}', heroPack?.price ?? 0);
    // the hero before may have been bought
    this.view.btn_buy.enabled = true;
    tellEnd(this.view, ActivityType.HeroSale);
    // Sent at every update once the buy info is there. This doesn't put out the dot by itself:
    // heroBuyRed waits for a heroBuyInfo with SALE_SEEN set.
    if (heroPack && heroBuyInfo) GameProxy.heroExperience.setHeroBuyRedPoint(heroPack.activeId);
  }
}
