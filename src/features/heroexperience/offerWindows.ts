import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { FREE_HERO, HERO_SALE, heroOnSale } from '#rules/recharge/heroOffers';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import type { HeroBuyWindow as BuyFields, PowerAngelWindow as FreeFields } from '#ui/fields/HeroExperience';
import { countDown } from '#ui/parts/countDown';
import { BaseWindow } from '#ui/views/BaseWindow';

/** How long an offer still stands; nothing where it has no end. */
function tellEnd(text: GTextField, type: number): void {
  const end = Cache.activeTemplate.getActivityInfoByType(type)?.endDt;
  text.visible = !!end;
  if (!end) return;
  countDown(text, end, (left) => {
    text.text = Lang.get('倒计时：') + DateUtil.formatTime(left);
  });
}

/** A strong hero for every newcomer. */
export class PowerAngelWindow extends BaseWindow<FreeFields> {
  constructor() {
    super(PackNameEnum.HeroExperience, 'PowerAngelWindow');
  }
  override initOptUI(): void {
    this.view.btn_claim.onClick(this, () =>
      GameProxy.heroExperience.getFreeHeroOrSkin(ActiveTemplateConfig.getIdBy(FREE_HERO)),
    );
  }
  override updateAll(): void {
    this.view.heroModel.heroId = Cache.heroExperience.freeHeroId;
    tellEnd(this.view.txt_countdown, FREE_HERO);
  }
}

/** A hero for money. */
export class HeroBuyWindow extends BaseWindow<BuyFields> {
  constructor() {
    super(PackNameEnum.HeroExperience, 'HeroBuyWindow');
  }
  override initOptUI(): void {
    this.view.btn_buy.onClick(this, () => {
      const pack = Cache.heroExperience.heroPack;
      if (!pack) return;
      GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndRecharge(HERO_SALE, pack.price * 10), {
        payType: PayType.Hero,
        payParams: { activeId: pack.activeId, productId: pack.id },
      });
    });
  }
  override updateAll(): void {
    const { heroPack, heroBuyInfo } = Cache.heroExperience;
    this.view.heroModel.heroId = heroPack ? heroOnSale(heroPack) : 0;
    this.view.txt_pack.text = heroPack?.title ?? '';
    this.view.btn_buy.title = Lang.get('￥{0}', heroPack?.price ?? 0);
    tellEnd(this.view.txt_countdown, HERO_SALE);
    if (heroPack && heroBuyInfo) GameProxy.heroExperience.setHeroBuyRedPoint(heroPack.activeId);
  }
}
