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
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { PlayerHeroPanel as Fields } from '#ui/fields/Player';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { PhyleIconList } from '#widgets/cells/listCells';
import type { Card } from './PlayerHeroItem';

/** The hint that the hero bag is full opens this page with the question whether to extend it. */
const EXTEND = 10;

/** The heroes that the player has. */
export class PlayerHeroPanel extends BaseTabView<Fields> {
  private bagInfo?: HeroBagRow;

  private get phyles(): PhyleIconList {
    return this.view.phyleIconList;
  }
  override initOptUI(): void {
    const { list_hero: list, btn_add } = this.view;
    list.on('clickItem', this, () => {
      const { role } = list.selectedData as Card;
      ViewManager.showView(ModuleType.Hero, PanelType.HeroUpgrade, { role });
    });
    this.phyles.setChangeHandler(this, this.updateView);
    btn_add.onClick(this, this.extend);
  }
  override addListenerOnShow(): void {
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
  override updateAll(data?: { index?: number }): void {
    // choosing a race also fills the list
    this.phyles.selectedIndex = 0;
    this.view.list_hero.animateType = ListAnimation.ScaleIn;
    this.view.list_hero.doAnimateShow();
    if (data?.index === EXTEND) this.extend();
  }
  private updateView(): void {
    const phyle = this.phyles.selectedValue;
    Cache.player.selectedPhyle = phyle;
    const cards = Cache.player
      .getRolesByPhyle(phyle)
      .map((role): Card => ({ heroId: role.heroId, star: role.star, level: role.level, role }));
    this.view.list_hero.setVirtualData(cards);
    this.view.txt_none.visible = !cards.length;
    this.updateCount();
  }
  /** For the tutorial: the hero with the lowest level, and among several the one with the most stars. */
  override guideTarget({ target, child }: GuideRow): number | undefined {
    if (target !== 'list_hero' || child >= 0) return undefined;
    const cards = (this.view.list_hero.data ?? []) as Card[];
    const [first] = cards.toSorted((a, b) => a.level! - b.level! || b.star! - a.star!);
    return first && cards.indexOf(first);
  }
  private updateCount(): void {
    const { heroBag, roles } = Cache.player;
    if (!heroBag) return;
    this.view.txt_num.text = `${roles.length}/${heroBag.bagSize}`;
    this.bagInfo = heroBagTable.get(heroBag.extendCount);
    if (heroBag.extendCount >= heroBagTable.all().length - 1) this.view.btn_add.visible = false;
  }
  private extend(): void {
    const price = this.bagInfo?.price;
    if (price === undefined) return;
    const question = Lang.get('是否花费{0}扩充5个英雄位置数量上限？', price + HtmlUtil.addItemImg(MoneyId.diamond));
    ask(question, () => MoneyUtil.checkDiamondEnough(price) && GameProxy.player.extendHeroBag());
  }
}
