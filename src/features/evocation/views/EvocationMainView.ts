/*
 * Runs the altar screen, on which the player turns through the pools and draws from the chosen
 * one. A click on a card, an arrow, a swipe and a press at the edge all end in `updateMainData`,
 * which sets `pool`; the heroes, prices, chests and points are then filled from it. Events about
 * items, money and summon data refresh only the parts they touch, for the pool that is already
 * chosen. The draw buttons hand that pool to `draw`, which decides what is spent.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GuideRow } from '#core/tables/t_guide';
import { heroTable } from '#core/tables/t_hero';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { DateUtil } from '#core/time/DateUtil';
import { MathUitl } from '#core/values/MathUitl';
import type { GObject } from '#engine/interface/GObject';
import { type PointerEvent2D, SLIP, stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { NetEventName } from '#net/NetEventName';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { PhyleName } from '#rules/heroes/names';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import { showSources } from '#rules/items/showSources';
import { Draw, isDated, vipFor } from '#rules/summon/draws';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import type { Main } from '#ui/fields/Evocation';
import { guide } from '#ui/hooks/guide';
import { redDots } from '#ui/hooks/redDots';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { shareAt } from '#widgets/bars/shareAt';
import type { HeroShowItem } from '#widgets/cells/HeroShowItem';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { draw } from '../draw';
import type { Chest } from './poolCells';

const FADE = 1000;
/** How far below their place the cards begin when the screen opens, and for how long they rise. */
const [DEPTH, RISE] = [400, 500];
/**
 * Place in the list, counted from 0, of the card chosen when the caller names none.
 */
const USUAL = 1;
/**
 * Width of the strip at either side of the stage where a press turns the altar.
 */
const EDGE = 170;
/** The pool in which draws are paid with points. */
const SCORE = 4;
/**
 * Width of the points bar when it is full.
 */
const SCORE_BAR = 64;
/** The number of tickets moves to the right by this for each character beyond so many. */
const [CHARACTER, SHORT] = [20, 3];
/**
 * The altar shows no more than this many pools, the first ones of the cache.
 */
const CARDS = 4;
/** Effects of light on the draw buttons. */
const [ONE_LIGHT, TEN_LIGHT] = ['UI_alsg_L', 'UI_alsg_h'];

/** The altar: the pools with their heroes, and the buttons to draw. */
export class EvocationMainView extends BaseModule<Main> {
  private pool?: SummonPoolRow;
  /**
   * The item in which the chosen pool's first cost is paid; a press on its counter shows where to
   * get it.
   */
  private costId = 0;
  /**
   * Whether the light on the button for ten draws is on.
   */
  private isTen = false;
  /** While the cards rise. */
  private entrance?: Tween;
  /** How far the number of tickets was moved. */
  private moved = 0;

  constructor() {
    super(ModuleType.EvocationMainView, PackNameEnum.Evocation);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg2', PackNameEnum.Common);
    view.poolList.on('clickItem', this, () => this.updateMainData(view.poolList.selectedIndex));
    view.btn_left.onClick(this, () => this.onScrollClick(-1));
    view.btn_right.onClick(this, () => this.onScrollClick(1));
    view.btn_scroll.on('down', this, (begin: PointerEvent2D) => {
      // Listens on the stage, since the pointer may have left the button by the time it is
      // released. Only a real release turns the altar; a press that ends with another type of
      // event does nothing.
      stage.once('up', this, ({ type, stageX }: PointerEvent2D) => {
        if (type === 'up') this.swipe(stageX - begin.stageX);
      });
    });
    view.btn_scroll.on('click', this, this.pressAltar);
    view.once_btn.onClick(this, () => this.pool && draw(this.pool, Draw.Once));
    view.ten_btn.onClick(this, () => this.pool && draw(this.pool, Draw.Ten));
    view.consumeBtn.onClick(this, () => showSources(this.costId));
    view.btn_card.onClick(this, () => {
      if (this.pool) ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationRewardShowView, this.pool);
    });
    view.btn_rem.onClick(this, () => {
      Cache.evocation.evocationToRecom = ModuleUtil.isModuleOpen(ModuleType.Strengthen, null, false);
      ViewManager.showView(ModuleType.Strengthen, PanelType.RecommendSquadView);
    });
    view.scoreEvocationBtn.onClick(this, () => {
      // If the points pool isn't among the cards, the place is -1, and `updateMainData` stops
      // before it changes the pool.
      this.updateMainData(view.poolList.data!.findIndex((pool) => (pool as SummonPoolRow).kind === SCORE));
    });
    this.ui3dEffect.addEffect3d(ONE_LIGHT, view.once_btn);
    redDots.attach(RedTip.EvocationOne, view.once_btn);
    redDots.attach(RedTip.EvocationTen, view.ten_btn);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.updateEvocationInfo, this, this.updatePoolData);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.updatePoolData);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.updateBtnData);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.showScore);
  }
  override clickDesc(): void {
    if (!this.helpCfg) return;
    const { text } = this.helpCfg;
    ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationDescWindow, { desc: text });
  }
  /** `place` chooses the pool that is shown first. */
  override updateAll(place?: unknown): void {
    this.loadBg('bg_top.jpg');
    this.view.btn_rem.visible = !!ControllerManager.getController(ModuleType.Strengthen);
    this.view.poolList.data = Cache.evocation.pools.slice(0, CARDS);
    this.updateMainData(typeof place === 'number' ? place : USUAL);
    // While the tutorial runs, the cards stand in their place from the start.
    if (!guide.isRunning()) this.comeIn();
  }
  /** The cards rise from below, and the altar can't be swiped until they are there. */
  private comeIn(): void {
    const { poolList: list } = this.view;
    // An entrance that is still running is finished first, so that `y` is read at the resting
    // place. Read halfway, it would leave the list lower after each opening.
    this.entrance?.complete();
    const { y } = list;
    list.y = y + DEPTH;
    list.alpha = 0;
    this.entrance = Tween.to<GObject>(list, { y, alpha: 1 }, RISE, 'linear', () => {
      this.entrance = undefined;
    });
  }
  override onHide(): void {
    // the altar's dot on the home screen counts all pools again
    for (const dot of [RedTip.EvocationOne, RedTip.EvocationTen]) RedTipManager.instance.injectCheckParams(dot, []);
    // With no pool chosen, the next opening counts as a change, and the cover fades from the new
    // picture again.
    this.pool = undefined;
    super.onHide();
  }
  private updatePoolData(): void {
    this.view.poolList.redraw();
    this.updateBtnData();
  }
  private onScrollClick(by: number): void {
    const count = this.view.poolList.data?.length ?? 1;
    // Goes round at both ends: with four cards, one step back from place 0 gives (0 - 1 + 4) % 4 =
    // 3. Adding the count keeps the remainder from being negative.
    this.updateMainData((this.view.poolList.selectedIndex + by + count) % count);
  }

  private swipe(way: number): void {
    if (this.entrance) return;
    // While the tutorial points at something, a swipe leads to the first pool, whatever its
    // direction or length.
    if (guide.isPointing()) {
      this.updateMainData(0);
      return;
    }
    // A finger has to move further than the slip allowed for a tap. For a mouse any movement
    // counts, and only a way of 0 is left to the click.
    if (Math.abs(way) <= (stage.isFinger ? SLIP : 0)) return;
    // The same release would otherwise count as a click, too, and `pressAltar` could turn the
    // altar a second time or open a hero.
    stage.cancelClick();
    // Dragging to the left gives a negative way and leads to the next card.
    this.onScrollClick(-Math.sign(way));
  }
  /** At the left or right edge it changes the pool. Between them it opens the hero there. */
  private pressAltar({ stageX, stageY }: PointerEvent2D): void {
    if (this.entrance || guide.isPointing()) return;
    if (stageX >= stage.width - EDGE) this.onScrollClick(1);
    else if (stageX <= EDGE) this.onScrollClick(-1);
    else {
      // The heroes are tested in the altar's own coordinates, while the event gives those of the
      // stage.
      const { x, y } = this.altar.globalToLocal(stageX, stageY);
      this.shownHeroes.find((hero) => hero.visible && hero.hit(x, y))?.lookUp();
    }
  }
  private get altar(): Main['fc_showHero_2'] {
    const { view, pool } = this;
    // Each kind of pool, counted from 1, has an altar of its own. Without a pool it is the first
    // one.
    return [view.fc_showHero_0, view.fc_showHero_1, view.fc_showHero_2, view.fc_showHero_3][(pool?.kind ?? 1) - 1]!;
  }
  /** The foremost first. */
  private get shownHeroes(): HeroShowItem[] {
    // The order matters to `pressAltar`, which opens the first hero that is hit: where two
    // overlap, the one in front wins. Places that the altar lacks are left out.
    return [0, 1, 2].flatMap((i) => (this.altar.getChild(`heroItem_${i}`) as HeroShowItem | null) ?? []);
  }

  /**
   * Chooses the card at `place` and fills the screen from its pool. Without a pool there, what is
   * shown stays as it was.
   */
  private updateMainData(place: number): void {
    const { view } = this;
    view.poolList.setSelectedIndex(place);
    this.centre(place);
    const pool = view.poolList.data?.[place] as SummonPoolRow | undefined;
    if (!pool) return;
    // Has to be compared before `pool` is replaced.
    const isOther = pool !== this.pool;
    this.pool = pool;
    this.updateMainPoolData(pool);
    const { altar } = this;
    altar.loader_bg.url = URLManager.getImgUrl(`heroBg/bg_${pool.kind - 1}.jpg`, PackNameEnum.Evocation);
    // the list also fires this event when it is only filled again
    if (isOther) altar.cover.alpha = 1;
    // Started for the same pool as well: its cover is not made opaque again, so a refilled list
    // causes no flash.
    Tween.to<GObject>(altar.cover, { alpha: 0 }, FADE);
    // In this text the id is a place counted from 1 and the count is the hero: an entry with id 1
    // and count 10505 puts hero 10505 into place 0. A place without an entry gets hero 0.
    const heroes = new Map(readRewards(pool.showHeroes).map(({ id, count }) => [id - 1, count]));
    this.shownHeroes.forEach((item, i) => {
      item.heroId = heroes.get(i) ?? 0;
      item.setIdx(pool.kind - 1);
    });
    this.updateBtnData();
  }
  /** Shows the pool's name, its heroes and the time until it closes. */
  private updateMainPoolData(pool: SummonPoolRow): void {
    const { view } = this;
    const part = (name: string): string => URLManager.getPkgResUrl(PackNameEnum.Evocation, name);
    view.c_state.selectedIndex = pool.kind - 1;
    view.name_img.url = part(`zhaohuan_${pool.kind}`);
    view.bg_pro.url = part(`pro_bg_${pool.kind}`);
    view.limit_title.url = part(`limitNum_${pool.kind - 1}`);
    view.bg_img.url = part(`tip_${pool.kind}`);
    // The race shown is that of the first hero in the list, or 0 if there is none.
    const phyle = heroTable.get(readRewards(pool.showHeroes)[0]?.count ?? 0)?.phyle ?? 0;
    view.loader_race.url = HeroUtil.getPhyleIconUrl(phyle);
    view.txt_race.text = Lang.get(PhyleName[phyle] ?? '');
    const { txt_leftTime: text } = view;
    // The count of the pool shown before has to end even if this one has no date, or it would go
    // on writing into the same text.
    stopCount(text);
    text.visible = isDated(pool);
    if (text.visible)
      countDown(text, Cache.evocation.endOf(pool), (left) => {
        text.text = left ? Lang.get('剩余时间：') + DateUtil.formatTime(left) : '';
      });
  }
  /** Scrolls the chosen card to the middle, as far as the list allows. */
  private centre(place: number): void {
    const { poolList: list } = this.view;
    list.scrollToView(place);
    const card = list.itemAt(place);
    // A card at 600 that is 200 wide, in a list of 500, needs the position 600 + (200 - 500) / 2 =
    // 450.
    if (card) list.scrollPane?.setPos(card.x + (card.width - list.width) / 2, 0, true);
  }
  override guideTarget({ target }: GuideRow): null | undefined {
    // The price matters only if the tutorial points at the button for one draw and no free draw is
    // left. Null is returned when that price can't be paid, or when the pool has none.
    if (target !== 'once_btn' || !this.pool || EvocationUtil.getHadFreeNumByType(this.pool.id)) return undefined;
    return EvocationUtil.getCostItemIdAndNum(this.pool, Draw.Once)?.enough ? undefined : null;
  }

  /**
   * Refreshes all that depends on what the player owns. It does nothing until a pool is chosen.
   */
  private updateBtnData(): void {
    const { view, pool } = this;
    if (!pool) return;
    // Writes the cost on a button and returns whether the pool has such a draw at all.
    const price = (button: Main['once_btn'] | Main['ten_btn'], draw: Draw): boolean => {
      const cost = EvocationUtil.getCostItemIdAndNum(pool, draw);
      // the icon stands in the gap
      button.title = cost ? `(   ${cost.num})` : '';
      button.icon = cost ? new ItemData(cost.itemId).getIconRes() : '';
      return !!cost;
    };
    price(view.once_btn, Draw.Once);
    this.shineOnTen(price(view.ten_btn, Draw.Ten));
    const isFree = !!EvocationUtil.getHadFreeNumByType(pool.id);
    view.once_btn.c1_select.selectedIndex = isFree ? 2 : 1;
    // Has to follow `price`, which has just written the cost into the same title.
    if (isFree) view.once_btn.title = Lang.get('免费');
    const ticket = pool.costsList[0]!.id;
    this.costId = ticket;
    view.consumeBtn.icon = new ItemData(ticket).getIconRes();
    const owned = MathUitl.formatNum(ItemUtil.getItemCount(ticket));
    view.consumeBtn.title = owned;
    // The counter moves only by the difference from the last shift, as this runs after each change
    // of money or items. For "12345" the shift is 20 * (5 - 3) = 40; if it was 20 before, the
    // counter moves by 20 more.
    const way = CHARACTER * Math.max(0, owned.length - SHORT);
    view.consumeBtn.x += way - this.moved;
    this.moved = way;
    // While the altar is open, the dots on the buttons are judged for the chosen pool alone.
    for (const dot of [RedTip.EvocationOne, RedTip.EvocationTen])
      RedTipManager.instance.injectCheckParams(dot, [pool.id]);
    this.showChests(pool);
    this.showScore();
  }
  private shineOnTen(isTen: boolean): void {
    const { c1_once, ten_btn } = this.view;
    c1_once.selectedIndex = isTen ? 1 : 0;
    // The buttons are refreshed often, but the effect is added or removed only when the state
    // changes.
    if (isTen === this.isTen) return;
    this.isTen = isTen;
    if (isTen) this.ui3dEffect.addEffect3d(TEN_LIGHT, ten_btn);
    else this.ui3dEffect.removeEffect3d(TEN_LIGHT);
  }
  /** The chests, the highest on top, beside the bar that shows the number of draws. */
  private showChests(pool: SummonPoolRow): void {
    const { view } = this;
    const { stageRewardsList: stages } = pool;
    view.group_stageRewardArea.visible = stages.length > 1;
    // With fewer than two stages the whole area is hidden, so nothing in it needs filling.
    if (stages.length < 2) return;
    const draws = EvocationUtil.getEvocationNumByType(pool.id);
    view.txt_draws.text = String(draws);
    view.bar_stage.max = 100;
    view.bar_stage.value =
      100 *
      shareAt(
        stages.map((stage) => stage.draws),
        draws,
      );
    // The list is reversed in a copy, as the row belongs to the table. The index counts from the
    // top: of three stages, the last gets 1.
    view.list_stageRewardBoxes.data = stages.toReversed().map(
      ({ draws: stage, id, count }, i): Chest => ({
        id: pool.id,
        index: i + 1,
        stage,
        item: new ItemData(id, count),
      }),
    );
  }
  /** The points that lead to a guaranteed five-star hero. */
  private showScore(): void {
    const { view } = this;
    const pool = summonPoolTable.where({ kind: SCORE })[0];
    const price = pool?.costsList[0];
    // Pools are compared as objects, here and further down, so the list has to hold the table's
    // own rows.
    const isListed = !!pool && !!view.poolList.data?.includes(pool);
    view.scoreEvocationBtn.visible = isListed;
    const vip = pool ? vipFor(pool, Draw.Once) : 0;
    const isBarred = Cache.role.vipLevel < vip;
    view.group_vipTip.visible = isListed && isBarred;
    if (!isListed || !price) return;
    view.txt_vipTip.text = Lang.get('VIP{0}开启积分召唤，必出五星', vip);
    const count = ItemUtil.getItemCount(price.id);
    const isEnough = count >= price.count;
    view.scoreEvocationBtn.icon = new ItemData(price.id).getIconRes();
    view.scoreEvocationBtn.title = String(count);
    // Grows with the points and stops when one draw can be paid: 250 of 1000 points give 64 * 0.25
    // = 16.
    view.scoreEvocationBtn.getChild('n5')!.width = SCORE_BAR * Math.min(1, count / price.count);
    // Set before the dot is decided, so that opening the pool with enough points counts at once.
    if (this.pool === pool && isEnough) Cache.evocation.isOpenScoreEvocationView = true;
    // Whoever may draw here sees the dot as long as the points suffice. Below the VIP level it
    // only points out the pool, and goes once that was opened with enough points.
    const calls = isEnough && (!isBarred || !Cache.evocation.isOpenScoreEvocationView);
    RedTipUtil.setCompRedTip(view.scoreEvocationBtn, calls);
  }
}
