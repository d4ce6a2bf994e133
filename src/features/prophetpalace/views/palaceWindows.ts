/*
 * Holds the smaller windows around drawing and converting, with their cells: the results, the
 * chances of a pool, and two confirmations. Each window gets its subject through updateAll; the
 * confirmations keep it in a field, since their buttons are wired up once and read it when
 * pressed. Requests go through GameProxy, and the proxy deals with the answers, so a window can
 * close as soon as it has sent one.
 */
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PrephetTempleCardPoolRow } from '#core/tables/t_prephet_temple_card_pool';
import type { PrephetTempleLotteryRow } from '#core/tables/t_prephet_temple_lottery';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Camp, dropsOf, getHeroDebrisRateNum, getHeroRateByCfgAndStarAndCamp, goodsOf } from '#rules/prophet/pools';
import { percentOf } from '#rules/summon/shareOf';
import type {
  EvocationTipCell as CostFields,
  ProphetRewardCell as DropFields,
  ProphetRewardShowPanel as OddsFields,
  ProphePalaceEvocationPanel as OrderFields,
  ProphetPalaceResultPanel as ResultFields,
  PropheRewardPoorItem as SectionFields,
  ProphePalaceExchangeSurePanel as SureFields,
} from '#ui/fields/ProphetPalace';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { enlargeFew } from '#widgets/cells/enlargeFew';

/** The results of a draw. */
export class ProphetPalaceResultPanel extends BaseWindow<ResultFields> {
  constructor() {
    super(PackNameEnum.ProphetPalace, 'ProphetPalaceResultPanel');
  }
  override initOptUI(): void {
    this.loadBg('get_items_bg.png', 'loader_bg', PackNameEnum.Common);
    this.ui3dEffect.addEffect3d('UI_hdwp_01', this.view.scene);
    this.view.list_item.animateType = ListAnimation.ScaleIn;
    this.view.btn_comfirm.onClick(this, () => this.close());
    this.view.btn_once.onClick(this, () => {
      this.close();
      // Sent once this window has been told to close; the drawing panel hears it only while it
      // listens, and may ask its question again.
      Dispatcher.event(LocalEventName.PropheOnceAgain);
    });
  }
  override updateAll(won: Record<number, number>): void {
    // Object keys are strings, hence Number. Whole-number keys come in ascending order, not in the
    // order won: 110210001, 301001, 318001 are shown as 301001, 318001, 110210001.
    const items = Object.entries(won).map(([id, count]) => new ItemData(Number(id), count));
    this.view.list_item.data = items;
    enlargeFew(this.view.list_item, items.length);
    this.view.list_item.doAnimateShow();
    AudioManager.playUISound('get_reward');
  }
}

/**
 * One entry of the list of chances: a pool narrowed to one star level.
 */
interface Section {
  pool: PrephetTempleCardPoolRow;
  star: number;
}
export class ProphetRewardCell extends ListRenderer<PrephetTempleLotteryRow, DropFields> {
  override setData(row: PrephetTempleLotteryRow): void {
    super.setData(row);
    // Only the first reward of the row is shown; a row without any clears the cell, which may have
    // held another item before.
    const [reward] = readRewards(row.reward);
    this.view.baseItem.itemData = reward ? new ItemData(reward.id, reward.count) : null;
    this.view.c1_hero.selectedPage = 'item';
    this.view.rate_text.text = percentOf(getHeroDebrisRateNum(row), 2);
  }
}
/**
 * Must have a name for each star level that ProphetRewardShowPanel lists.
 */
const NAMES: Record<number, string> = { 4: '四星英雄', 5: '五星英雄' };
/**
 * Height of one line of cells; the next two are the cells in a line and the height that the
 * section needs beyond its list.
 */
const LINE = 136;
const IN_LINE = 4;
const TOP = 57;
/** A section has room for so many lines at least. */
const LINES = 2;
/** The heroes and fragments of one star level. */
export class PropheRewardPoorItem extends ListRenderer<Section, SectionFields> {
  override initOptUI(): void {
    this.view.heroList.animateType = ListAnimation.FadeIn;
  }
  override setData(section: Section): void {
    super.setData(section);
    const { pool, star } = section;
    const { view } = this;
    // The rate is a fraction: 0.035 becomes 3.50, with the percent sign left outside the colour.
    const chance = (camp: Camp): string =>
      `<font color='${Color.Green}'>${(getHeroRateByCfgAndStarAndCamp(pool, star, camp) * 100).toFixed(2)}</font>%`;
    const [whole, parts] = [chance(Camp.Whole), chance(Camp.Fragments)];
    // The star's name is part of the key that is looked up, so each level needs its own text. The
    // bracket opened in that text is closed at the very end.
    view.tip_text.text = `${Lang.get(`${NAMES[star]}(英雄掉落概率`)}${whole}${Lang.get('，碎片掉落概率')}${parts})`;
    const rows = dropsOf(pool.id, star);
    // Nine rows need three lines, so 408; three rows need only one, but get the minimum of two, so
    // 272.
    view.heroList.height = Math.max(LINES, Math.ceil(rows.length / IN_LINE)) * LINE;
    view.heroList.data = rows;
    view.heroList.doAnimateShow();
    // The section grows with its list, which keeps the next one from overlapping: 408 makes 465 in
    // all.
    this.height = view.heroList.height + TOP;
  }
}
/** The heroes that the cards of a race may bring. */
export class ProphetRewardShowPanel extends BaseWindow<OddsFields> {
  constructor() {
    super(PackNameEnum.ProphetPalace, 'ProphetRewardShowPanel');
  }
  override initOptUI(): void {
    this.view.list_reward.animateType = ListAnimation.FadeIn;
  }
  override updateAll(pool: PrephetTempleCardPoolRow): void {
    const { list_reward: list } = this.view;
    // Five stars stand above four; each level becomes a section of its own.
    list.data = [5, 4].map((star): Section => ({ pool, star }));
    // Back to the top, as the list may have been scrolled for another pool.
    list.scrollToView(0, false, true);
    list.doAnimateShow();
  }
}

export class EvocationTipCell extends ListRenderer<Reward, CostFields> {
  override setData(cost: Reward): void {
    super.setData(cost);
    this.view.itemIcon.url = new ItemData(cost.id).getIconRes();
    // The price, followed by how many the player has in brackets.
    this.view.costTx.text = `${cost.count}${Lang.get('（拥有')}${ItemUtil.getItemCount(cost.id)}）`;
  }
}
/** The price of a draw, and the item that is bought with it. */
export class ProphePalaceEvocationPanel extends BaseWindow<OrderFields> {
  private pool!: PrephetTempleCardPoolRow;

  constructor() {
    super(PackNameEnum.ProphetPalace, 'ProphePalaceEvocationPanel');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, () => {
      // Asks for the draw at once, without the light and the pause of ProphetPalacePanel.
      GameProxy.prophe.prophePlalaceDraw(this.pool.id);
      this.close();
    });
  }
  override addListenerOnShow(): void {
    // The prices stay the same, but each cell shows how many the player has, so redrawing them is
    // enough.
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, () => this.view.costList.redraw());
  }
  override updateAll(pool: PrephetTempleCardPoolRow): void {
    this.pool = pool;
    this.view.costList.data = pool.costList;
    const goods = goodsOf(pool).map(({ id, count }) => `${new ItemData(id).name}*${count}`);
    this.view.buyGetTx.text = `${Lang.get('购买')}${goods.join('<br>')}${Lang.get('（同时附赠一次召唤机会）')}`;
  }
}
/** Asks whether a hero is to be exchanged. */
export class ProphePalaceExchangeSurePanel extends BaseWindow<SureFields> {
  /**
   * Only gives the type: with declare no field is created here, so nothing is reset after the base
   * constructor. updateAll sets it.
   */
  declare protected role: TPlayerRole;

  constructor() {
    super(PackNameEnum.ProphetPalace, 'ProphePalaceExchangeSurePanel');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, () => {
      const { heroId, roleId } = this.role;
      // The hero must be in HeroConfig, as his race goes along with the request; the text below
      // gets by without a name.
      GameProxy.prophe.heroConvert(HeroConfig.getById(heroId)!.phyle, roleId);
      this.close();
    });
  }
  override updateAll(role: TPlayerRole): void {
    this.role = role;
    const name = HeroConfig.getById(role.heroId)?.name ?? '';
    this.view.tip_txt.text = `${Lang.get('是否进行')}${name}${Lang.get('英雄转换')}`;
  }
}
