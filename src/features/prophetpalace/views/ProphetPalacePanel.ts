/*
 * Lets the player choose a card pool and draw from it. Choosing a pool sets the state from which
 * prices, goods and the draw itself are taken. A draw runs from the click through a check of the
 * cost and usually a question to a pause with a light effect, and only then to the request; the
 * proxy opens the results. A flag blocks further draws until the answer is in, even if the panel
 * has been closed meanwhile.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { PrephetTempleCardPoolRow } from '#core/tables/t_prephet_temple_card_pool';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { Reward } from '#rules/items/rewardText';
import { showSources } from '#rules/items/showSources';
import { drawPools, goodsOf } from '#rules/prophet/pools';
import type {
  ProphetcostCell as CostFields,
  ProphetPalacePanel as Fields,
  ProphetNewHeroItem as HintFields,
  ProphetTypeItem as PoolFields,
} from '#ui/fields/ProphetPalace';
import { redDots } from '#ui/hooks/redDots';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';

/**
 * The hero whose model stands on the panel, whichever pool is chosen.
 */
const PROPHET = 50507;
/**
 * Light on the card of the chosen pool.
 */
const CHOSEN = 'UI_jsxzfg';
/** It gathers, a little above the middle of the button, until the result is asked for. */
const CALL = 'UI_szzh_01';
const ABOVE = -15;
/** Milliseconds of the light effect, and before the result is asked for. */
const [LIGHT, THINKING] = [3000, 2500];
/** So long a red dot stays that has called the player here. */
const SEEN = 1000;

/** A pool of cards: a press chooses it, its button shows the chances. */
export class ProphetTypeItem extends ListRenderer<PrephetTempleCardPoolRow, PoolFields> {
  override initOptUI(): void {
    this.view.show_box.on('click', this, (event: PointerEvent2D) => {
      // Keeps the press from reaching the list as well, where it would choose the pool.
      event.stopped = true;
      const pool = this.getData();
      if (pool) ViewManager.showView(ModuleType.ProphetPalaceModuleView, PanelType.ProphetRewardShowPanel, pool);
    });
  }
  override setData(pool: PrephetTempleCardPoolRow): void {
    super.setData(pool);
    // The pictures are numbered by thousands of the pool's id: 3000 leads to type_3 and
    // type_select_3. An id that isn't a whole thousand would give a name with a fraction.
    const part = (name: string): string =>
      URLManager.getPkgResUrl(PackNameEnum.ProphetPalace, `${name}_${pool.id / 1000}`);
    this.view.icon_bg.url = part('type');
    this.view.icon_select.url = part('type_select');
  }
}
/** The price of a draw, or the coins that it brings, with how many the player has. */
export class ProphetcostCell extends ListRenderer<Reward, CostFields> {
  override initOptUI(): void {
    this.view.add_btn.onClick(this, () => showSources(this.getData()?.id ?? 0));
  }
  override setData(cost: Reward): void {
    super.setData(cost);
    this.view.icon_cost.url = new ItemData(cost.id).getIconRes();
    // The number owned, not cost.count; the amount that a draw takes stands in the panel's own
    // cost_num.
    this.view.cost_num.text = MathUitl.formatNum(ItemUtil.getItemCount(cost.id));
  }
}
/** A hint at what the chosen pool brings. */
export class ProphetNewHeroItem extends BaseComponent<HintFields> {
  override initOptUI(): void {
    this.view.hero_name.text = Lang.get('随机4，5星英雄碎片');
  }
}

/** Draws cards from the pool of a race. */
export class ProphetPalacePanel extends BaseTabView<Fields> {
  private pool?: PrephetTempleCardPoolRow;
  /** Whether a draw is under way. */
  private isDrawing = false;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('prophetPalaceBg.jpg');
    view.poolList.on('clickItem', this, () => this.typeHandler(view.poolList.selectedIndex));
    view.btn_ok.onClick(this, this.onEvocationClick);
    view.btn_shop.onClick(this, () =>
      ViewManager.showView(ModuleType.ProphetPalaceModuleView, PanelType.ProphetShopWindow),
    );
    redDots.attach(RedTip.PropheNew, view.btn_ok);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showCosts);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCosts);
    // Drawing again from the results window takes the same path as the button, with the same
    // checks and question.
    this.addAutoLocalEvent(LocalEventName.PropheOnceAgain, this, this.onEvocationClick);
  }
  override updateAll(): void {
    this.view.heroModel.heroId = PROPHET;
    this.view.poolList.data = drawPools();
    this.typeHandler(0);
    Cache.prophe.isLoginFirstIn = false;
    // The flag falls at once, but listeners hear of it only after the delay, so the red dot stays
    // a moment. The timer belongs to the cache and not to this panel, so it doesn't hang on the
    // panel staying open.
    timer.once(SEEN, Cache.prophe, () => Dispatcher.event(LocalEventName.heroConvertSuccsee));
  }
  /**
   * Sets the selection itself, because updateAll calls it without any click.
   */
  private typeHandler(place: number): void {
    const { poolList: list } = this.view;
    list.setSelectedIndex(place);
    // The place counts in drawPools(), the same list that fills poolList, so both must keep one
    // order.
    this.pool = drawPools()[place];
    const card = list.itemAt(place);
    // Clears the light of the card chosen before, so that only one is lit.
    list.ui3dEffect.clearAllEffect();
    if (card) list.ui3dEffect.addEffect3d(CHOSEN, card);
    this.showCosts();
  }
  /**
   * Only the first price is shown beside the button and checked before a draw; the list shows them
   * all.
   */
  private get cost(): Reward | undefined {
    return this.pool?.costList[0];
  }
  private showCosts(): void {
    const { view, pool, cost } = this;
    if (!pool || !cost) return;
    // Prices come first, then what the draw brings; each cell shows how many of it the player has.
    view.cost_list.data = [...pool.costList, ...goodsOf(pool)];
    view.icon_cost.url = new ItemData(cost.id).getIconRes();
    view.cost_num.text = String(cost.count);
  }

  /** Asks before drawing, except for the very first draw. */
  private onEvocationClick(): void {
    const { pool, cost } = this;
    if (this.isDrawing || !pool || !cost || !Cache.role.enoughItem(cost.id, cost.count)) return;
    if (Cache.prophe.isFirst) {
      this.draw(pool);
      return;
    }
    const part = ({ id, count }: Reward): string =>
      `<img src='${new ItemData(id).getIconRes()}'/><font color='${Color.Green}'>*${count}</font>`;
    // Relies on goodsOf giving the item first and the money second; anything after these isn't
    // mentioned.
    const [item, money] = goodsOf(pool).map(part);
    const owned = `${Lang.get('(拥有')}${ItemUtil.getItemCount(cost.id)})`;
    const gain = `${Lang.get('使用后可获得')}${item}${Lang.get('和')}${money}${Lang.get('(同时召唤一次)')}`;
    // The answer draws from the pool that the question was about, even if another has been chosen
    // since.
    ask(`${Lang.get('是否使用')}${part(cost)}${owned}<br>${gain}`, () => this.draw(pool));
  }
  private draw(pool: PrephetTempleCardPoolRow): void {
    // Tested again, because a draw may have begun while the question was open.
    if (this.isDrawing) return;
    this.isDrawing = true;
    this.view.btn_ok.enabled = false;
    // The light would last 3000 ms, but the request goes out after 2500, so it is taken away by
    // hand there.
    this.ui3dEffect.addEffect3d(CALL, this.view.btn_ok, LIGHT, 0, ABOVE);
    // also when the player has left meanwhile
    timer.once(THINKING, GameProxy.prophe, () => {
      if (!this.isDisposed) this.ui3dEffect.removeEffect3d(CALL);
      whenAnswered(
        () => GameProxy.prophe.prophePlalaceDraw(pool.id),
        () => {
          // Reset before the check for a closed panel, so the flag never depends on the view; only
          // the button does.
          this.isDrawing = false;
          if (!this.isDisposed) this.view.btn_ok.enabled = true;
        },
      );
    });
  }
}
