/*
 * Runs the tab where heroes are picked to be taken apart. The HeroPicker holds the selection; the
 * panel supplies its candidates, limit and callbacks, and redraws the counters when it reports a
 * change. The buttons only open windows with the picked role ids, and the HeroSacrificeSuccess
 * event later brings the gains, upon which the selection is emptied. The two fill counters have to
 * be reset together with the selection, because fillUp compares against them to choose its notice.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { AT_ONCE } from '#rules/heroes/decomposed';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { HeroDecomposPanel as Fields } from '#ui/fields/HeroPalace';
import { ListAnimation } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { HeroPicker } from '#widgets/cells/HeroPicker';
import { HeroPalaceUtil } from '../HeroPalaceUtil';

/** The hero whose picture is shown on the page. */
const FIGURE = 30510;
/** The button that chooses all only takes heroes with at most so many stars. */
const COMMON_STARS = 3;
/** Milliseconds for which a refused switch can't be pressed again. */
const REFUSED = 1000;

/** Takes heroes apart for items. */
export class HeroDecomposPanel extends BaseTabView<Fields> {
  private picker!: HeroPicker;
  /** How many were picked, and how many would fit, when heroes were last put in by themselves. */
  private listNum = 0;
  private speedNum = 0;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('decompos_bg.jpg', 'bg_load', PackNameEnum.HeroPalace);
    view.can_decompos_list.animateType = ListAnimation.ScaleIn;
    this.picker = new HeroPicker(
      view.can_decompos_list,
      {
        heroes: () => this.heroes,
        most: AT_ONCE,
        refuses: HeroPalaceUtil.refuses,
        free: HeroPalaceUtil.free,
        objects: (_, { length }) => (length >= AT_ONCE ? Lang.get('一次只能分解{0}个英雄', AT_ONCE) : undefined),
        changed: () => this.showCounts(),
        turned: () => this.showCounts(),
        // Dropping a hero of up to three stars makes room that a quick fill could use again, so
        // its memory is cleared. A dropped hero with four stars changes nothing for it, since
        // fillUp would not take him.
        dropped: ({ star }) => {
          if (star <= COMMON_STARS) this.forgetFill();
        },
      },
      view.phyleIconList,
    );
    view.btn_speed.onClick(this, this.fillUp);
    view.btn_noSpeed.onClick(this, () => {
      this.picker.clear();
      this.forgetFill();
    });
    view.btn_show.onClick(this, () => this.open(PanelType.HeroDecomposShowView, Lang.get('当前无选择,请选择一个英雄')));
    view.btn_decopos.onClick(this, () => this.open(PanelType.HeroDecomposOkWindow, Lang.get('请选择一个英雄分解')));
    view.btn_shop.onClick(this, () => ViewManager.showView(ModuleType.ShopMarket, PanelType.HeroShopPanel));
    // not at each change: it is also put back
    view.cb_auto_decompose.onClick(this, this.switchAuto);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, this.refresh);
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, () => this.picker.mark());
    this.addAutoLocalEvent(LocalEventName.SteleOperSuccess, this, () => this.picker.mark());
    this.addAutoLocalEvent(LocalEventName.HeroSacrificeSuccess, this, (gains) => {
      // Object.entries yields the item ids as strings, so they are turned back into numbers: {
      // "7": 2 } becomes a Map from 7 to 2.
      const items = RewardUtil.server2ItemDatas(new Map(Object.entries(gains).map(([id, num]) => [Number(id), num])));
      this.picker.pick([]);
      this.forgetFill();
      if (items.length) ViewManager.showView(ModuleType.Pack, PanelType.PackGetItemsWindow, items);
    });
  }
  override updateAll(): void {
    const { view } = this;
    // Set again at each update, because onHide destroys the model.
    view.heroModel.heroId = FIGURE;
    view.phyleIconList.selectedIndex = 0;
    view.cb_auto_decompose.selected = Cache.player.isAutoDecomposeHero;
    this.picker.pick([]);
    this.forgetFill();
    view.can_decompos_list.doAnimateShow();
  }
  private get heroes(): TPlayerRole[] {
    // Roles for which isCreateRole holds are never offered. The list is computed at each access,
    // so the picker gets the current state of the cache when it asks.
    return Cache.player.getRoleListBySort(0, true).filter(({ roleId }) => !Cache.stele.isCreateRole(roleId));
  }
  private refresh(): void {
    this.picker.refresh();
    this.showCounts();
  }
  private showCounts(): void {
    const { view, picker } = this;
    // This count comes from the player cache for the selected race, not from the picker; the picks
    // only feed the second counter and the clear button.
    const idle = Cache.player.getNoInArrange(view.phyleIconList.selectedValue).length;
    view.hero_num.text = Lang.get('可分解英雄：{0}', idle);
    const { length } = picker.picked;
    view.hero_choose_num.text = Lang.get('英雄数量:{0}/{1}', length, AT_ONCE);
    view.btn_noSpeed.visible = length > 0;
  }

  private forgetFill(): void {
    // With both at 0 the next press of fillUp counts as a first one, and only a fill that finds
    // nobody still brings a notice.
    this.listNum = this.speedNum = 0;
  }
  /** A second press without a change tells why nobody else comes. */
  private fillUp(): void {
    const { picker } = this;
    if (!this.view.can_decompos_list.data?.length) {
      notices.roll(Lang.get('无可分解英雄'));
      return;
    }
    // The fill happens before the checks, which then compare its result with what the previous
    // press stored. If the first press returns 5, it is stored without a notice; a second press
    // that returns 5 again explains the star limit. If the first press left AT_ONCE heroes picked,
    // the second reports that limit instead.
    const count = picker.fill(({ star }) => star <= COMMON_STARS);
    if (this.listNum === AT_ONCE) notices.roll(Lang.get('每次最多可分解{0}个英雄', AT_ONCE));
    else if (!count || count === this.speedNum) notices.roll(Lang.get('快速放入只能放入1~3星英雄'));
    else {
      this.listNum = picker.picked.length;
      this.speedNum = count;
    }
  }
  private open(panel: PanelType.HeroDecomposShowView | PanelType.HeroDecomposOkWindow, missing: string): void {
    const { picked, unseen } = this.picker;
    const roleIds = picked.map(({ roleId }) => roleId);
    if (roleIds.length)
      ViewManager.showView(ModuleType.HeroPalaceModuleView, panel, { roleIds, unseen: unseen.length });
    else notices.roll(missing);
  }
  private switchAuto(): void {
    const { cb_auto_decompose: box } = this.view;
    // The box has already flipped when the click arrives, so this is the wanted state and its
    // opposite is the one to put back.
    const isAuto = box.selected;
    const putBack = (): void => {
      box.selected = !isAuto;
    };
    // Without a VIP level nothing is sent: the box goes back to off and ignores touches for a
    // second, so quick presses can't pile up the notice.
    if (Cache.role.vipLevel) GameProxy.player.setAutoDecomposeHero(isAuto, putBack);
    else {
      box.selected = false;
      notices.roll(Lang.get('成为vip方可开启'));
      box.touchable = false;
      timer.once(REFUSED, this, () => {
        box.touchable = true;
      });
    }
  }
  override onHide(): void {
    this.view.heroModel.destroy();
    super.onHide();
  }
}
