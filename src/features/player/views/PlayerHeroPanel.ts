/*
 * Lists the player's own heroes for the chosen race and sells further places in the hero bag.
 * Choosing a race runs updateView, which builds the cards from Cache.player and then lets
 * updateCount refresh the count, the price row and the add button. Hero and formation events take
 * the same path, while money and item changes merely redraw the cards. extend relies on what
 * updateCount left behind, the price row and the button's visibility, so the count has to be
 * filled in first.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import { type HeroBagRow, heroBagTable } from '#core/tables/t_hero_bag';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { BagKey } from '#rules/items/BagKey';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { PlayerHeroPanel as Fields } from '#ui/fields/Player';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { PhyleIconList } from '#widgets/cells/listCells';
import { MoneySubscriber, PackSubscriber } from '#widgets/subscribers';
import type { Card } from './PlayerHeroItem';

/** The hint that the hero bag is full opens this page with the question whether to extend it. */
const EXTEND = 10;
/** What steps of the tutorial say in place of a row. */
const NEWCOMER = -2;
/** Levels cost these. */
const PAID_WITH = [MoneyId.coin, MoneyId.heroExp];

/** What heroes can wear or need to grow. */
const isForHeroes = (item: ItemData): boolean =>
  ItemUtil.isCommonEquip(item) || ItemUtil.isUpStageItem(item) || ItemUtil.isRune(item);

/** The heroes that the player has. */
export class PlayerHeroPanel extends BaseTabView<Fields> {
  /**
   * The row for the present number of extensions; its price is what the next one costs. It stays
   * undefined until updateCount has found a hero bag, and without it extend asks nothing.
   */
  private bagInfo?: HeroBagRow;

  private get phyles(): PhyleIconList {
    return this.view.phyleIconList;
  }
  override initOptUI(): void {
    const { list_hero: list, btn_add } = this.view;
    list.animateType = ListAnimation.ScaleIn;
    list.on('clickItem', this, () => {
      const { role } = list.selectedData as Card;
      ViewManager.showView(ModuleType.Hero, PanelType.HeroUpgrade, { role });
    });
    this.phyles.setChangeHandler(this, this.updateView);
    btn_add.onClick(this, this.extend);
  }
  /**
   * Money and items don't change which heroes there are, so a redraw is enough; updateView would
   * also throw the list back to its top.
   */
  private checkListRedTip(): void {
    this.view.list_hero.redraw();
  }
  override addListenerOnShow(): void {
    MoneySubscriber.subscribe(PAID_WITH, this, this.checkListRedTip);
    // isForHeroes is a constant of the module so that onHide can pass the very same function; an
    // arrow function written here would be a different one there.
    PackSubscriber.subscribe(BagKey.items, null, isForHeroes, null, this, this.checkListRedTip);
    PackSubscriber.subscribe(BagKey.heroEquip, ItemUtil, ItemUtil.isCommonEquip, null, this, this.checkListRedTip);
    for (const event of [
      LocalEventName.PlayerHerosUpdated,
      LocalEventName.HeroUpgradeSuccess,
      LocalEventName.HeroStarSuccess,
    ])
      this.addAutoLocalEvent(event, this, this.updateView);
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, this.updateView);
    this.addAutoNetEvent(NetEventName.PlayerHeroBagUpdate, this, this.updateCount);
    this.addAutoLocalEvent(LocalEventName.HeroExtendBagSuccess, this, () => {
      notices.roll(Lang.get('扩容成功'));
      this.updateCount();
    });
  }
  override onHide(): void {
    MoneySubscriber.unsubscribe(PAID_WITH, this, this.checkListRedTip);
    PackSubscriber.unsubscribe(BagKey.items, null, isForHeroes, this, this.checkListRedTip);
    PackSubscriber.unsubscribe(BagKey.heroEquip, ItemUtil, ItemUtil.isCommonEquip, this, this.checkListRedTip);
    super.onHide();
  }
  override updateAll(data?: { index?: number }): void {
    // choosing a race also fills the list
    this.phyles.selectedIndex = 0;
    this.view.list_hero.doAnimateShow();
    // Has to follow the choice of a race, because that run of updateView stores the price which
    // extend reads.
    if (data?.index === EXTEND) this.extend();
  }
  private updateView(): void {
    const phyle = this.phyles.selectedValue;
    // PlayerIllustrationPanel writes this field too, so it holds the race chosen last in either
    // tab.
    Cache.player.selectedPhyle = phyle;
    const cards = Cache.player
      .getRolesByPhyle(phyle)
      .map((role): Card => ({ heroId: role.heroId, star: role.star, level: role.level, role }));
    this.view.list_hero.setVirtualData(cards);
    if (cards.length) this.view.list_hero.scrollToView(0);
    this.view.txt_none.visible = !cards.length;
    this.updateCount();
  }
  /** For the tutorial: the hero of the party who has the lowest level, or a newcomer with most stars. */
  override guideTarget({ target, child }: GuideRow): number | undefined {
    if (target !== 'list_hero' || child >= 0) return undefined;
    const cards = (this.view.list_hero.data ?? []) as Card[];
    // Ordered by the key of the entries. Sorting by level afterwards is stable, so the lowest key
    // wins a tie: levels 30, 20, 20 under keys 1, 2, 3 give the hero under key 2.
    const party = [...Cache.formation.getMainRoles()].sort(([a], [b]) => a - b).map(([, role]) => role);
    const [weakest] = party.toSorted((a, b) => a.level - b.level);
    const stars = Math.max(...cards.map(({ star }) => star));
    // others may have as many stars, and whoever was quick has placed her already
    const best = cards.filter(({ star }) => star === stars).map(({ role }) => role!);
    const [newcomer] = best.toSorted((a, b) => b.roleId - a.roleId);
    const { roleId } = (child === NEWCOMER ? newcomer : weakest) ?? {};
    // The row is counted in the cards on show. If the race filter hides the hero, or there are no
    // cards, findIndex gives -1 and row 0 is returned instead.
    return Math.max(
      0,
      cards.findIndex(({ role }) => role!.roleId === roleId),
    );
  }
  private updateCount(): void {
    const { heroBag, roles } = Cache.player;
    if (!heroBag) return;
    this.view.txt_num.text = `${roles.length}/${heroBag.bagSize}`;
    this.bagInfo = heroBagTable.get(heroBag.extendCount);
    // The last row of the table ends the extensions: with 11 rows the button disappears at
    // extendCount 10.
    if (heroBag.extendCount >= heroBagTable.all().length - 1) this.view.btn_add.visible = false;
  }
  private extend(): void {
    if (!this.view.btn_add.visible) {
      // windows that tell of missing places still lead here
      notices.roll(Lang.get('已达到最大数量'));
      return;
    }
    const price = this.bagInfo?.price;
    if (price === undefined) return;
    const question = Lang.get('是否花费{0}扩充5个英雄位置数量上限？', price + HtmlUtil.addItemImg(MoneyId.diamond));
    // The price is the one named in the question, even if bagInfo changes meanwhile. A request
    // goes out only if checkDiamondEnough agrees, and the new count is shown on
    // HeroExtendBagSuccess.
    ask(question, () => MoneyUtil.checkDiamondEnough(price) && GameProxy.player.extendHeroBag());
  }
}
