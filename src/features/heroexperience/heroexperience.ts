/*
 * Ties the offers to the rest of the game: three server messages fill the cache, and an event
 * after each tells the listeners to look again. The gates and the judges of the red dots read the
 * cache, so it has to be written before the event goes out. Claims leave through the proxy, while
 * a purchase comes back as a message that also closes the window and greets the hero.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_FREE_HERO, CMD_ACTIVE_FREE_SKIN, CMD_ACTIVE_HERO_BUY } from '#protocol/fund';
import { NetProxy } from '#protocol/NetProxy';
import { heroOnSale } from '#rules/recharge/heroOffers';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { HeroExperienceCache } from './HeroExperienceCache';
import { welcome } from './welcome';

declare module '#core/cache/Cache' {
  interface Caches {
    heroExperience: HeroExperienceCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    heroExperience: HeroExperienceProxy;
  }
}

class HeroExperienceProxy {
  /**
   * Serves both claims; activeId alone tells whether the hero or the skin is meant.
   */
  getFreeHeroOrSkin(activeId: number, done: () => void): void {
    NetProxy.active.async_getFreeHeroOrSkin(this, done, null, activeId);
  }
  setHeroBuyRedPoint(activeId: number): void {
    NetProxy.active.async_setHeroBuyRedPoint(this, null, null, activeId);
  }
}

const { PowerAngelSuc, FresSkinSuc, HeroBuySuc, AddActivity, DelActivity, ActiveTemplateListSets } = NetEventName;
/**
 * An offer can start or end with these events, so each dot below listens to them besides its own.
 */
const RUNS = [ActiveTemplateListSets, AddActivity, DelActivity];

class HeroExperienceController extends BaseController {
  /**
   * judge is passed as a bare method, so caller has to name the cache that it reads.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.FreeHero]: [
      { caller: Cache.heroExperience, judge: Cache.heroExperience.freeHeroRed },
      [PowerAngelSuc, ...RUNS],
    ],
    [RedTip.FreeSkin]: [
      { caller: Cache.heroExperience, judge: Cache.heroExperience.freeSkinRed },
      [PowerAngelSuc, FresSkinSuc, LocalEventName.DateUpdate, ...RUNS],
    ],
    [RedTip.HeroBuy]: [{ caller: Cache.heroExperience, judge: Cache.heroExperience.heroBuyRed }, [HeroBuySuc, ...RUNS]],
  };

  override initServer(): void {
    const { heroExperience } = Cache;
    this.addQueryMsg(CMD_ACTIVE_FREE_HERO, (info) => {
      heroExperience.freeHeroInfo = info;
      Dispatcher.event(PowerAngelSuc);
      if (info.isGetHero) ViewManager.hideView(ModuleType.HeroExperience, PanelType.PowerAngelWindow);
    });
    this.addQueryMsg(CMD_ACTIVE_FREE_SKIN, (info) => {
      heroExperience.freeSkinInfo = info;
      Dispatcher.event(FresSkinSuc);
      if (info.isGetSkin) ViewManager.hideView(ModuleType.HeroExperience, PanelType.FreeSkinWindow);
    });
    this.addQueryMsg(CMD_ACTIVE_HERO_BUY, (info) => {
      // Read before heroBuyInfo is replaced, because the new info would already close the sale.
      // Going from {7: 0} to {7: 1} for pack 7 gives a pack here and a greeting below. The first
      // message finds no earlier info, so a hero bought before isn't greeted again.
      const pack = heroExperience.isHeroSaleOpen ? heroExperience.heroPack : undefined;
      heroExperience.heroBuyInfo = info;
      Dispatcher.event(HeroBuySuc);
      if (!pack || !info.maps[pack.id]) return;
      ViewManager.hideView(ModuleType.HeroExperience, PanelType.HeroBuy);
      welcome(heroOnSale(pack));
    });
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.PowerAngel, [PowerAngelSuc], PanelType.PowerAngelWindow);
    // PowerAngelSuc counts here too, since taking the free hero is what makes the skin available.
    checkShowIcon(this.moduleType, IconResId.FreeSkin, [PowerAngelSuc, FresSkinSuc], PanelType.FreeSkinWindow);
    checkShowIcon(this.moduleType, IconResId.HeroBuy, [HeroBuySuc], PanelType.HeroBuy);
  }
}

// The windows are imported on demand, while cache, proxy and controller are registered right away.
contribute({
  gates: {
    PowerAngelWindow: () => Cache.heroExperience.isFreeHeroOpen,
    FreeSkinWindow: () => Cache.heroExperience.isFreeSkinOpen,
    HeroBuy: () => Cache.heroExperience.isHeroSaleOpen,
  },
  caches: { heroExperience: HeroExperienceCache },
  proxies: { heroExperience: HeroExperienceProxy },
  controllers: { HeroExperience: HeroExperienceController },
  screens: { HeroExperience: () => import('./screens') },
});
