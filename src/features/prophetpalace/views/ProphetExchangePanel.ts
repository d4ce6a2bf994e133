import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { PrephetTempleCardPoolRow } from '#core/tables/t_prephet_temple_card_pool';
import { MathUitl } from '#core/values/MathUitl';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import type { SHeroInfo } from '#protocol/prophet';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { placeOf } from '#rules/heroes/heroPlaces';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { Reward } from '#rules/items/rewardText';
import { getExchangeHeroPoolCfg } from '#rules/prophet/pools';
import type { ProphetExchangePanel as Fields } from '#ui/fields/ProphetPalace';
import { ListAnimation } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { HeroItem1 } from '#widgets/cells/HeroItem';
import { OFFERED } from '../ProphePalaceCache';

/** Races whose heroes can't be exchanged. */
const UNTOUCHED = [4, 5];
/** Light on the places of both heroes, so far above their middle. */
const SHINE = 'UI_yxzh_01';
const ABOVE = -100;
/** Milliseconds after which a hero who was called out of his line-up is chosen or changed. */
const RECALL = 500;

/** Turns a hero into a random other one of its race: the server proposes one, and the player accepts or refuses. */
export class ProphetExchangePanel extends BaseTabView<Fields> {
  private chosen?: TPlayerRole;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('exchangeHeroBg.jpg');
    view.exchange_hero_list.animateType = ListAnimation.FadeIn;
    view.exchange_hero_list.animateAlphaOneByOneShowDelayTime = 30;
    view.phyleIconList.DeleteNum = UNTOUCHED;
    view.phyleIconList.setChangeHandler(this, this.updatePoolCfg);
    view.exchange_hero_list.on('clickItem', this, (item: HeroItem1) => item.role && this.clickHero(item.role));
    view.btn_exchange.onClick(this, this.onConvertClick);
    view.btn_ok.onClick(this, this.accept);
    view.btn_cancel.onClick(this, () => GameProxy.prophe.convertConfirm(false));
    view.btn_gene.onClick(this, () =>
      ViewManager.showView(ModuleType.ProphetPalaceModuleView, PanelType.ProphetShopWindow),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showCost);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCost);
    this.addAutoLocalEvent(LocalEventName.heroConvertResult, this, this.answered);
    // the server tells of the new hero beside its answer
    this.addAutoLocalEvent(LocalEventName.heroConvertSuccsee, this, this.updatePoolCfg);
    this.addAutoLocalEvent(LocalEventName.ConfirmHeroInfo, this, this.updateHero);
    this.addAutoLocalEvent(LocalEventName.FormationUpdate, this, () => this.mark());
  }
  override updateAll(): void {
    const { exchange_hero_list: list, heroModel, heroModel1 } = this.view;
    this.updatePoolCfg();
    for (const place of [heroModel, heroModel1]) this.ui3dEffect.addEffect3d(SHINE, place, 0, 0, ABOVE);
    list.scrollToView(0);
    list.doAnimateShow();
  }
  private answered(): void {
    this.chosen = undefined;
    this.updateList();
  }

  /** Once the player has answered, neither hero is there until the list is filled anew. */
  private updateHero(): void {
    const { view } = this;
    this.mark();
    for (const part of [view.heroModel, view.heroModel1, view.png_exchange, view.btn_exchange]) part.visible = false;
  }

  /** Whoever stands at the chosen place in the new list is chosen. */
  private updatePoolCfg(): void {
    const { exchange_hero_list: list } = this.view;
    const place = this.chosen ? list.data!.indexOf(this.chosen) : -1;
    this.chosen = undefined;
    this.updateList();
    const next = list.data![place] as TPlayerRole | undefined;
    if (next && !Cache.player.isLocked(next)) this.clickHero(next);
  }

  // ---- who can be converted

  /** The highest star first; heroes of equal star follow the pools. */
  private getHeroListByHeroPoolCfg(pools: readonly PrephetTempleCardPoolRow[]): TPlayerRole[] {
    return pools
      .flatMap((pool) => pool.starRaceList)
      .flatMap(({ phyle, star }) => Cache.player.getRolesListByPhyleAndStar(phyle, star))
      .sort((a, b) => b.star - a.star);
  }
  private updateList(): void {
    const { view } = this;
    const pools = getExchangeHeroPoolCfg(view.phyleIconList.selectedValue);
    const candidates = this.getHeroListByHeroPoolCfg(pools);
    if (!pools.length) notices.roll(Lang.get('当前种族无置换'));
    const free = candidates.filter((role) => !Cache.player.isLocked(role));
    view.exchange_hero_list.data = candidates;
    view.exchange_num.text = `${Lang.get('可置换英雄：')}${free.length}`;
    this.mark();
    this.showHeroes();
  }
  private mark(marked = this.chosen): void {
    for (const item of this.view.exchange_hero_list.children as HeroItem1[]) {
      item.lock = Cache.player.isLocked(item.role!);
      item.select = item.role!.roleId === marked?.roleId;
    }
  }
  /** Chooses a hero; one in a line-up or in the stele can be taken out first. */
  private clickHero(role: TPlayerRole): void {
    if (role.isLock === 1) notices.roll(Lang.get('锁定英雄不会被融合、分解、置换和回退'));
    else if (Cache.prophe.proposal) {
      this.mark(role);
      notices.roll(Lang.get('当前有尚未确认的转换操作'));
    } else if (Cache.player.isLocked(role))
      Cache.formation.checkAndRecallInArrange(role.roleId, () => timer.once(RECALL, this, () => this.clickHero(role)));
    else {
      this.chosen = role;
      this.mark();
      this.showHeroes();
    }
  }

  // ---- the old one and the new one

  private showHeroes(): void {
    const { view, chosen } = this;
    const { proposal } = Cache.prophe;
    view.c1_exchange.selectedPage = proposal ? 'waiting' : 'ready';
    const isShown = !!(proposal || chosen);
    view.nowHeroBox.visible = isShown;
    view.resultBox.visible = isShown;
    view.txt_hint.visible = !isShown;
    view.png_exchange.visible = view.btn_exchange.visible = !!chosen && !proposal;
    const old = proposal?.oldHero ?? (chosen && { id: chosen.heroId, star: chosen.star, level: chosen.level });
    if (old) this.showOld(old);
    if (old) this.showNew(old, proposal?.newHero);
    this.showCost();
  }
  private showOld({ id, star, level }: Pick<SHeroInfo, 'id' | 'star' | 'level'>): void {
    const { view } = this;
    const hero = HeroConfig.getById(id);
    view.heroModel.visible = true;
    view.heroModel.heroId = id;
    view.now_name.text = `${hero?.name ?? ''}Lv.${level}`;
    view.loader_phyNow.url = HeroUtil.getPhyleIconUrl(hero?.phyle ?? 0);
    view.starList.star = star;
  }
  /** Before the draw only race and star of the new hero are known. */
  private showNew(old: Pick<SHeroInfo, 'id' | 'star' | 'level'>, next?: SHeroInfo): void {
    const { view } = this;
    const { id, star, level } = next ?? old;
    const hero = HeroConfig.getById(id);
    view.txt_unknown.visible = !next;
    view.heroModel1.visible = !!next;
    if (next) view.heroModel1.heroId = id;
    view.now_name_1.text = `${next ? (hero?.name ?? '') : '????'}Lv.${level}`;
    view.loader_phyRes.url = HeroUtil.getPhyleIconUrl(hero?.phyle ?? 0);
    view.starList_1.star = star;
  }

  // ---- what it costs

  private get cost(): Reward | undefined {
    const id = Cache.prophe.proposal?.oldHero.id ?? this.chosen?.heroId;
    const star = Cache.prophe.proposal?.oldHero.star ?? this.chosen?.star;
    const phyle = id ? HeroConfig.getById(id)?.phyle : this.view.phyleIconList.selectedValue;
    return getExchangeHeroPoolCfg(phyle, star)[0]?.costList[0];
  }
  private showCost(): void {
    const { view, cost } = this;
    if (!cost) return;
    const icon = new ItemData(cost.id).getIconRes();
    view.icon_cost.url = icon;
    view.costHadNum.text = MathUitl.formatNum(ItemUtil.getItemCount(cost.id));
    view.btn_exchange.title = `${cost.count}${Lang.get('转换')}`;
    view.btn_exchange.icon = icon;
  }
  /** Whoever was sent into a line-up or the stele since the offer can be called back first. */
  private accept(): void {
    const { formation, prophe } = Cache;
    const roleid = prophe.proposal?.oldHero.roleid;
    // refused while he was on his way
    if (!roleid) return;
    if (formation.isInAllArrange(roleid) || placeOf(roleid, OFFERED))
      formation.checkAndRecallInArrange(roleid, () => timer.once(RECALL, this, this.accept), OFFERED);
    else GameProxy.prophe.convertConfirm(true);
  }
  private onConvertClick(): void {
    const { chosen, cost } = this;
    if (!chosen) notices.roll(Lang.get('请选择置换英雄'));
    else if (cost && ItemUtil.isEnough(cost.id, cost.count, true))
      GameProxy.prophe.heroConvert(HeroConfig.getById(chosen.heroId)!.phyle, chosen.roleId);
  }
}
