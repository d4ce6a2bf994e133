import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { OpenConfig } from '#core/config/OpenConfig';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_DIGITAL_BRAIN_INFO, type SDigitalBrain } from '#protocol/brain';
import { NetProxy } from '#protocol/NetProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { BRAINS, type Brain, brainStage, FRESH, getZhiNaoCfg, levelAttributes } from '#rules/heroes/brains';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { heroAdditions } from '#rules/heroes/heroAdditions';
import { PhyleName } from '#rules/heroes/names';
import { RewardUtil } from '#rules/items/RewardUtil';
import { readRewards } from '#rules/items/rewardText';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import type { TabData } from '#ui/views/BaseTabModule';

declare module '#core/cache/Cache' {
  interface Caches {
    zhinao: ZhiNaoCaChe;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    zhinao: ZhiNaoProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ZhiNaoAdvanceTipWindow]: number;
    [PanelType.ZhiNaoSelectedWindow]: { type: number; extend: string };
    /** The race to show. */
    [PanelType.ZhiNao]: { index?: number; page?: PanelType };
  }
}

/** Brains that light the dot of their tab; the fifth shows its own only among the races. */
const CALLING = BRAINS.slice(0, 4);

/** The brain of each race. */
export class ZhiNaoCaChe extends CacheBase {
  zhinaoInfo?: SDigitalBrain;
  /** Heroes chosen for the next advance. */
  selectedList: number[] = [];

  getZhiNaoInfoByType(race: number): Brain {
    return this.zhinaoInfo?.brain[race] ?? FRESH;
  }
  /** What the level gives, with the part of the next one that has been reached. */
  getUpTotalAttr(race: number): AttrInfo[] {
    return AttrUtil.parseByAttributes(levelAttributes(race, this.getZhiNaoInfoByType(race)));
  }
  /** The price of a step: the first of the two that the player can pay, otherwise the first. */
  costOf(race: number): string {
    const next = getZhiNaoCfg(race, this.getZhiNaoInfoByType(race).level + 1);
    if (!next) return '';
    const isSecond = !!next.cost2 && !RewardUtil.isEnoughConsume(next.cost);
    return isSecond && RewardUtil.isEnoughConsume(next.cost2) ? next.cost2 : next.cost || next.cost2;
  }
  /** The heroes that an advance can consume, the strongest first: of exactly this star, not in use and not locked. */
  materials(race: number, star: number): TPlayerRole[] {
    return Cache.player.getRolesByHeroIdAndStar(race, 0, star);
  }
  isRedUpgradeByPhyle(race: number): number {
    const cost = this.costOf(race);
    return Number(!!cost && RewardUtil.isEnoughConsume(cost));
  }
  isRedAdvanceByPhyle(race: number): number {
    const { level, advance } = this.getZhiNaoInfoByType(race);
    const next = brainStage(race, advance + 1);
    if (!next || level < next.need || !RewardUtil.isEnoughConsume(next.cost)) return 0;
    const [heroes] = readRewards(next.cost2);
    return Number(!!heroes && this.materials(race, heroes.id).length >= heroes.count);
  }
  isRedUpgrade(): number {
    return Number(OpenConfig.isOpen('ZhiNao', false) && CALLING.some((race) => this.isRedUpgradeByPhyle(race)));
  }
  isRedAdvance(): number {
    return Number(OpenConfig.isOpen('ZhiNao', false) && CALLING.some((race) => this.isRedAdvanceByPhyle(race)));
  }
  isRed(): number {
    return this.isRedUpgrade() || this.isRedAdvance();
  }
}

export class ZhiNaoProxy {
  reqUpgrage(race: number, done: () => void): void {
    NetProxy.zhinao.async_upgradeBrain(this, done, null, race);
  }
  reqAdvance(race: number, roleIds: number[], done: () => void): void {
    NetProxy.zhinao.async_evolveBrain(this, done, null, race, roleIds);
  }
}

/** The brains are a page among the heroes: ways to them, or to one of their tabs, lead there. */
class ZhiNaoController extends BaseController {
  override readonly leadsOn = true;
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.ZhiNao]: [
      { caller: Cache.zhinao, judge: Cache.zhinao.isRed },
      [
        NetEventName.ZhiNaoInfoUpdate,
        NetEventName.PackItemsUpdate,
        NetEventName.MoneyUpdate,
        LocalEventName.PlayerHerosUpdated,
      ],
    ],
  };
  override initServer(): void {
    this.addQueryMsg(CMD_DIGITAL_BRAIN_INFO, (info) =>
      Cache.zhinao.hear('zhinaoInfo', info, NetEventName.ZhiNaoInfoUpdate),
    );
  }
  override show(data?: TabData | null): void {
    ViewManager.showView(ModuleType.Player, PanelType.ZhiNao, { page: data?.tabType });
  }
}

heroAdditions.brain = (heroId) => {
  const race = HeroConfig.getById(heroId)?.phyle ?? 0;
  if (!BRAINS.includes(race)) return undefined;
  const { level, advance } = Cache.zhinao.getZhiNaoInfoByType(race);
  return {
    name: Lang.get(PhyleName[race]) + Lang.get('智脑等级'),
    level: `Lv.${level}(${advance}${Lang.get('阶)')}`,
    open() {
      if (OpenConfig.isOpen('ZhiNao')) ViewManager.showView(ModuleType.Player, PanelType.ZhiNao, { index: race });
    },
  };
};

contribute({
  caches: { zhinao: ZhiNaoCaChe },
  proxies: { zhinao: ZhiNaoProxy },
  controllers: { ZhiNao: ZhiNaoController },
  screens: { ZhiNao: () => import('./screens') },
  tabs: { ZhiNao: 'ZhiNao' },
});
