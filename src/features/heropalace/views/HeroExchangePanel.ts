/*
 * Runs the tab that turns one hero into another by consuming material heroes and paying a price.
 * The picker holds the hero to exchange; begin loads the price row for his star and drops any
 * earlier material. The material arrives through the HeroExchangeChooseRole event, and take shows
 * it along with the hero it leads to. exchange checks the hero, then the number of material
 * heroes, then asks about the price, and sends the request only from the callback of that
 * question.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type HeroReplaceRow, heroReplaceTable } from '#core/tables/t_hero_replace';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { HeroExchangePanel as Fields, ExchangeItem as ItemFields } from '#ui/fields/HeroPalace';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListAnimation } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { HeroPicker } from '#widgets/cells/HeroPicker';
import { HeroPalaceUtil } from '../HeroPalaceUtil';
import { askPrice, showPrice } from './askPrice';

const SHINE = 'UI_yxzh_01';

/** The hero to consume, and how many of him are chosen. */
export class ExchangeItem extends BaseComponent<ItemFields> {
  set heroId(heroId: number) {
    const { heroItem } = this.view;
    heroItem.setData(heroId);
    // Set after the data, because the cell shows a kind of hero and not one that the player owns,
    // so a level would mean nothing.
    heroItem.isShowLevel = false;
  }
  set numStr(text: string) {
    this.view.txt_num.text = text;
  }
}

/** Turns a hero into another one of the same race, with the same level, stage and star. */
export class HeroExchangePanel extends BaseTabView<Fields> {
  private picker!: HeroPicker;
  private material: readonly TPlayerRole[] = [];
  /** The price of the hero who was chosen last. */
  private row!: HeroReplaceRow;

  override initOptUI(): void {
    const { view } = this;
    for (const [name, loader] of [
      ['exchange_bg.jpg', 'bg_load'],
      ['petriDish_bg.png', 'load_dish1'],
      ['petriDish_bg.png', 'load_dish2'],
      ['petriMask_bg.png', 'load_mask1'],
      ['petriMask_bg.png', 'load_mask2'],
    ] as const)
      this.loadBg(name, loader, PackNameEnum.HeroPalace);
    view.can_exchange_list.animateType = ListAnimation.ScaleIn;
    this.picker = new HeroPicker(
      view.can_exchange_list,
      {
        heroes: () =>
          HeroPalaceUtil.getCanExchangeRoleList(Cache.player.getRolesByPhyle()).sort(HeroPalaceUtil.compareByLock),
        most: 1,
        keeps: true,
        refuses: HeroPalaceUtil.refuses,
        free: HeroPalaceUtil.free,
        // A change of the pick starts the exchange afresh, while turned drops the pick and counts
        // the list again.
        changed: () => this.begin(),
        turned: () => this.forget(),
      },
      view.phyleIconList,
    );
    for (const part of [view.addBtn, view.addItem, view.load_mask2]) part.on('click', this, this.chooseMaterial);
    view.btn_consumer.onClick(this, () => Dispatcher.raise(LocalEventName.CommonItemGet, this.cost));
    view.btn_exchange.onClick(this, this.exchange);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroExchangeChooseRole, this, (material) => {
      this.take(material);
      // The separate 0/n text is only for the time without material; from here on the addItem cell
      // shows the count itself.
      this.view.txt_needNum.visible = false;
    });
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, this.rebuild);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showCost);
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, () => this.picker.mark());
  }
  override updateAll(): void {
    // Some row has to be in place before a hero is picked, because a PackItemsUpdate can call
    // showCost at that time, and cost reads the row.
    this.row = heroReplaceTable.all()[0]!;
    this.view.phyleIconList.selectedIndex = 0;
    for (const dish of [this.view.effect1, this.view.effect2]) this.ui3dEffect.addEffect3d(SHINE, dish);
    this.rebuild();
    // begin leaves this text alone when there is no hero, so a starting text is set here until a
    // pick brings the real number.
    this.view.txt_needNum.text = '0/5';
    this.view.txt_needNum.visible = true;
    this.view.can_exchange_list.doAnimateShow();
  }
  private rebuild(): void {
    // The refresh comes first, since forget reads the number of exchangeable heroes from the
    // list's data.
    this.picker.refresh();
    this.forget();
  }
  private forget(): void {
    this.picker.pick([]);
    this.view.exchange_hero_num.text = Lang.get('可置换英雄：{0}', this.view.can_exchange_list.data?.length ?? 0);
  }

  private get role(): TPlayerRole | undefined {
    return this.picker.picked[0];
  }
  private get cost(): ItemData {
    // Only the first item of the parsed cost is used, so each row must name at least one.
    return RewardUtil.parseConsumeToItemDatas(this.row.cost)[0]!;
  }
  private get needed(): number {
    // Likewise only the first material entry counts, and it must exist.
    return this.row.materialsList[0]!.count;
  }
  private showCost(): void {
    const { consumeImg, consumeNum, btn_exchange } = this.view;
    showPrice(this.cost, consumeImg, consumeNum, btn_exchange, Lang.get('置换'));
  }
  /** Another hero is exchanged, or none. */
  private begin(): void {
    const { view, role } = this;
    // The table is looked up by star, so it needs a row for each star that getCanExchangeRoleList
    // lets through. Without a hero the former row stays, which keeps showCost below working.
    if (role) this.row = heroReplaceTable.get(role.star)!;
    // The material was chosen for the previous hero, so a new pick starts with none.
    this.take([]);
    view.heroModel1.role = role;
    this.showCost();
    if (!role) return;
    view.txt_needNum.text = `0/${this.needed}`;
    view.txt_needNum.visible = true;
  }
  /** Chooses the heroes to consume; they decide which hero the other becomes. */
  private take(material: readonly TPlayerRole[]): void {
    this.material = material;
    const { view } = this;
    const [first] = material;
    // With no material the id is 0 and the page goes back to the add button. Otherwise the first
    // hero stands for the whole choice: two chosen with a need of 5 show his picture and 2/5.
    view.heroModel2.heroId = first?.heroId ?? 0;
    view.c1_add.selectedPage = first ? 'materialCell' : 'addButton';
    if (!first) return;
    view.addItem.heroId = first.heroId;
    view.addItem.numStr = `${material.length}/${this.needed}`;
  }
  private chooseMaterial(): void {
    const { role, material: list } = this;
    // The current material goes along, so the window can start from what was chosen before.
    if (role) ViewManager.showView(ModuleType.HeroPalaceModuleView, PanelType.ExchangeChooseView, { role, list });
    else notices.roll(Lang.get('请选择要置换的英雄'));
  }
  private exchange(): void {
    const { role, material } = this;
    if (!role) notices.roll(Lang.get('请选择要置换的英雄'));
    else if (material.length < this.needed) notices.roll(Lang.get('需要置换的材料数量不足'));
    else
      askPrice(this.cost, Lang.get('对英雄进行置换？操作无法撤回，请谨慎选择'), () => {
        // role and material were read when the button was pressed, so a rebuild while the question
        // is open doesn't alter which heroes are sent.
        const ids = material.map(({ roleId }) => roleId);
        GameProxy.player.replaceHero(role.roleId, ids, () => {
          notices.roll(Lang.get('置换成功'));
          // Drops the pick, which refers to the hero as he was before the exchange, and reads the
          // list anew.
          this.rebuild();
        });
      });
  }
  override onHide(): void {
    this.view.heroModel1.destroy();
    this.view.heroModel2.destroy();
    super.onHide();
  }
}
