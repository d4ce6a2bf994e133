/*
 * Previews what a hero gives back when it returns to a lower star, and sends the request once the
 * player agrees to the price. The chosen role decides everything else: row and cost are derived
 * from it on each read, and take redraws the panel whenever it changes. A hero arrives through
 * HeroReturnChooseRole; a successful return or a new updateAll clears it again, and the panel
 * falls back to a sample.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type HeroTransformRow, heroTransformTable } from '#core/tables/t_hero_transform';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { HeroRetrunPanel as Fields } from '#ui/fields/HeroPalace';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { HeroPalaceUtil } from '../HeroPalaceUtil';
import { askPrice, showPrice } from './askPrice';

/** The light over the dish. */
const SHINE = 'UI_yxzh_02';
/** A sample return that is shown before a hero is chosen. */
const SAMPLE = { heroId: 10501, star: 11, toStar: 10, shown: 3 };

/** Returns a hero to a lower star and gives back most of what it cost. */
export class HeroRetrunPanel extends BaseTabView<Fields> {
  /**
   * Undefined while no hero is chosen; the panel then shows the sample.
   */
  private role?: TPlayerRole;

  override initOptUI(): void {
    const { view } = this;
    for (const [name, loader] of [
      ['return_bg.jpg', 'bg_load'],
      ['petriDish2_bg.png', 'load_dish'],
      ['petriMask2_bg.png', 'load_mask'],
    ] as const)
      this.loadBg(name, loader, PackNameEnum.HeroPalace);
    // Hands over the current hero, so that the choosing window can open with it picked.
    const choose = (): void =>
      ViewManager.showView(ModuleType.HeroPalaceModuleView, PanelType.ReturnChooseView, { role: this.role });
    view.btn_add.onClick(this, choose);
    view.btn_click.onClick(this, choose);
    view.cosume_add.onClick(this, () => Dispatcher.raise(LocalEventName.CommonItemGet, this.cost));
    view.btn_return.onClick(this, this.goBack);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroReturnChooseRole, this, this.take);
    // The arrow drops whatever the event carries; take would otherwise accept it as the new hero.
    this.addAutoLocalEvent(LocalEventName.HeroReturnSuccess, this, () => this.take());
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showCost);
  }
  override updateAll(): void {
    this.take();
  }
  /**
   * Without a hero, or with a star that the table lacks, the first row stands in, so a price can
   * be shown before anything is chosen.
   */
  private get row(): HeroTransformRow {
    return heroTransformTable.get(this.role?.star ?? 0) ?? heroTransformTable.all()[0]!;
  }
  /**
   * Takes only the first item of the parsed cost; the price shown and the price checked both come
   * from here.
   */
  private get cost(): ItemData {
    return RewardUtil.parseConsumeToItemDatas(this.row.cost)[0]!;
  }
  private showCost(): void {
    const { cosume_icon, cosume_num, btn_return } = this.view;
    showPrice(this.cost, cosume_icon, cosume_num, btn_return, Lang.get('回退'));
  }
  private take(role?: TPlayerRole): void {
    // Must come first: row and cost, read further down, depend on the role.
    this.role = role;
    const { view } = this;
    view.btn_add.visible = !role;
    if (!role) this.ui3dEffect.addEffect3d(SHINE, view.effect);
    view.heroModel.role = role;
    view.txt_step.text = role
      ? Lang.get('{0}　{1}星 → {2}星', HeroConfig.getById(role.heroId)!.name, role.star, this.row.toStar)
      : Lang.get('选择要回退的英雄');
    view.get_reward_list.data = role
      ? HeroPalaceUtil.getDeGradeStarItemList(role, this.row.toStar)
      : HeroRetrunPanel.usual;
    this.showCost();
  }
  /**
   * Computes the return of a made-up hero at the level limit of star 11 going down to star 10,
   * keeps the first three items and rebuilds each from its id with a 1, so the computed amounts
   * aren't shown.
   */
  private static get usual(): ItemData[] {
    const { heroId, star, toStar, shown } = SAMPLE;
    const hero = record(TPlayerRole, { heroId, star, level: HeroConfig.getLevelLimit(star) });
    const items = HeroPalaceUtil.getDeGradeStarItemList(hero, toStar).slice(0, shown);
    return items.map(({ id }) => new ItemData(id, 1));
  }

  private goBack(): void {
    // Both are held from before the question, so the request concerns the hero and target star
    // that were asked about, even if the panel changes meanwhile.
    const { role, row } = this;
    // The hero may have left the player's roster since it was chosen, so it is looked up again.
    if (!role || !Cache.player.getRole(role.roleId)) notices.roll(Lang.get('请选择英雄'));
    else
      askPrice(this.cost, Lang.get('对英雄进行回退？操作无法撤回，请谨慎选择'), () =>
        GameProxy.player.heroDegeneration(role.roleId, row.toStar),
      );
  }
  override onHide(): void {
    this.view.heroModel.destroy();
    super.onHide();
  }
}
