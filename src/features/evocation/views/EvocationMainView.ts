import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { GuideRow } from '#core/tables/t_guide';
import { heroTable } from '#core/tables/t_hero';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { MathUitl } from '#core/values/MathUitl';
import type { GObject } from '#engine/interface/GObject';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import { showSources } from '#rules/items/showSources';
import { Draw } from '#rules/summon/draws';
import type { EvocationTabCell as CellFields, HeroShowItem as HeroFields, Main } from '#ui/fields/Evocation';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseModule } from '#ui/views/BaseModule';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { draw } from '../draw';

/** A hero on the altar. */
export class HeroShowItem extends BaseComponent<HeroFields> {
  set heroId(id: number) {
    const hero = heroTable.get(id);
    this.visible = !!hero;
    if (!hero) return;
    this.view.heroModel.heroId = id;
    this.view.txt_heroName.text = hero.name;
    const icon = URLManager.getCommonRes('StarLook1');
    this.view.list_startStars.data = Array.from({ length: hero.star }, () => ({ icon }));
  }
}

export class EvocationTabCell extends ListRenderer<SummonPoolRow, CellFields> {
  override setData(pool: SummonPoolRow): void {
    super.setData(pool);
    const { view } = this;
    view.back_img.url = new ItemData(Cache.evocation.costOf(pool, Draw.Once)?.id ?? 0).getIconRes();
    view.poolName.url = URLManager.getPkgResUrl(PackNameEnum.Evocation, `zhaohuan_${pool.kind}`);
    view.txt_dates.visible = false;
    const { evocation } = Cache;
    RedTipUtil.setCompRedTip(this, evocation.hasFree(pool) || evocation.isTenHaveRed(pool.id) > 0);
  }
}

const FADE = 600;
const USUAL = 1;
/** A finger that only presses moves so far all the same. */
const SLIP = 12;
const EDGE = 170;

/** The altar: which heroes may answer, and what a call costs. */
export class EvocationMainView extends BaseModule<Main> {
  private pool?: SummonPoolRow;
  private costId = 0;

  constructor() {
    super(ModuleType.EvocationMainView, PackNameEnum.Evocation);
  }
  override initOptUI(): void {
    const { view } = this;
    view.poolList.on('clickItem', this, () => this.choose(view.poolList.selectedIndex));
    view.btn_left.onClick(this, () => this.turn(-1));
    view.btn_right.onClick(this, () => this.turn(1));
    view.btn_scroll.on('down', this, (begin: PointerEvent2D) => {
      stage.once('up', this, (end: PointerEvent2D) => this.swipe(begin.stageX, end.stageX));
    });
    view.once_btn.onClick(this, () => this.pool && draw(this.pool, Draw.Once));
    view.ten_btn.onClick(this, () => this.pool && draw(this.pool, Draw.Ten));
    view.consumeBtn.onClick(this, () => showSources(this.costId));
    RedTipManager.instance.regComp(RedTip.EvocationOne, view.once_btn);
    RedTipManager.instance.regComp(RedTip.EvocationTen, view.ten_btn);
    // they belong to systems that open later
    const later = [view.btn_card, view.btn_desc, view.btn_rem, view.scoreEvocationBtn, view.group_vipTip];
    for (const part of [...later, view.group_stageRewardArea, view.txt_leftTime]) part.visible = false;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.updateEvocationInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.updateBtnData);
  }
  override updateAll(): void {
    this.view.poolList.data = Cache.evocation.pools.slice(0, 4);
    this.choose(USUAL);
  }
  private refresh(): void {
    this.view.poolList.refresh();
    this.updateBtnData();
  }
  private turn(by: number): void {
    const count = this.view.poolList.data?.length ?? 1;
    this.choose((this.view.poolList.selectedIndex + by + count) % count);
  }

  /** A swipe turns the pools like pages; a press at either edge does so too. */
  private swipe(from: number, to: number): void {
    const way = to - from;
    if (Math.abs(way) > SLIP) this.turn(-Math.sign(way));
    else if (to >= stage.width - EDGE) this.turn(1);
    else if (to <= EDGE) this.turn(-1);
  }

  private choose(place: number): void {
    const { view } = this;
    view.poolList.setSelectedIndex(place);
    this.centre(place);
    const pool = view.poolList.data?.[place] as SummonPoolRow | undefined;
    if (!pool) return;
    const isOther = pool !== this.pool;
    this.pool = pool;
    const page = pool.kind - 1;
    view.c_state.selectedIndex = page;
    view.name_img.url = URLManager.getPkgResUrl(PackNameEnum.Evocation, `zhaohuan_${pool.kind}`);
    const altar = [view.fc_showHero_0, view.fc_showHero_1, view.fc_showHero_2, view.fc_showHero_3][page]!;
    altar.loader_bg.url = URLManager.getImgUrl(`heroBg/bg_${page}.jpg`, PackNameEnum.Evocation);
    // the list also tells its choice when it is only refilled
    if (isOther) altar.cover.alpha = 1;
    Tween.to<GObject>(altar.cover, { alpha: 0 }, FADE);
    const heroes = new Map(readRewards(pool.showHeroes).map(({ id, count }) => [id - 1, count]));
    for (const i of [0, 1, 2]) {
      const item = altar.getChild(`heroItem_${i}`) as HeroShowItem | null;
      if (item) item.heroId = heroes.get(i) ?? 0;
    }
    this.updateBtnData();
  }
  /** The chosen card goes to the middle, as far as the list can. */
  private centre(place: number): void {
    const { poolList: list } = this.view;
    list.scrollToView(place);
    const card = list.itemAt(place);
    if (card) list.scrollPane?.setPos(card.x + (card.width - list.width) / 2, 0, true);
  }
  override guideTarget({ target }: GuideRow): null | undefined {
    if (target !== 'once_btn' || !this.pool || Cache.evocation.hasFree(this.pool)) return undefined;
    const cost = Cache.evocation.costOf(this.pool, Draw.Once);
    return cost && ItemUtil.getItemCount(cost.id) >= cost.itemAmount ? undefined : null;
  }
  private updateBtnData(): void {
    const { view, pool } = this;
    if (!pool) return;
    const { evocation } = Cache;
    const [once, ten] = [evocation.costOf(pool, Draw.Once), evocation.costOf(pool, Draw.Ten)];
    view.c1_once.selectedIndex = ten ? 1 : 0;
    const isFree = evocation.hasFree(pool);
    view.once_btn.c1_select.selectedIndex = isFree ? 2 : 1;
    view.once_btn.title = isFree ? Lang.get('免费') : `${once?.itemAmount ?? ''}`;
    view.once_btn.icon = once?.getIconRes() ?? '';
    if (ten) {
      view.ten_btn.title = `${ten.itemAmount}`;
      view.ten_btn.icon = ten.getIconRes();
    }
    const ticket = Number(pool.costs.split('#')[1]);
    this.costId = ticket;
    view.consumeBtn.icon = new ItemData(ticket).getIconRes();
    view.consumeBtn.title = MathUitl.formatNum(ItemUtil.getItemCount(ticket));
    for (const dot of [RedTip.EvocationOne, RedTip.EvocationTen])
      RedTipManager.instance.injectCheckParams(dot, [pool.id]);
  }
}
