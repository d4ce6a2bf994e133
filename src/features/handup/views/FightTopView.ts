import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { DateUtil } from '#core/time/DateUtil';
import { MathUtil } from '#core/values/MathUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ENERGY } from '#rules/copies/voyages';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { TopIconItem as CellFields, Top } from '#ui/fields/Fight';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { openShortcuts, type Shortcut } from '#widgets/shortcuts';

const READY = 'UI_tsdj_saoguang_01';
const ENERGY_WIDTH = 116;

export class TopIconItem extends ListRenderer<Shortcut, CellFields> {
  override initOptUI(): void {
    this.onClick(this, () => this.getData()!.press());
  }
  override setData(shortcut: Shortcut): void {
    super.setData(shortcut);
    const tip = shortcut.tip?.() ?? '';
    this.name = String(shortcut.type);
    this.icon = URLManager.getImgUrl(`icon/${shortcut.type}.png`, PackNameEnum.Fight);
    this.title = tip;
    this.view.c.selectedPage = tip ? 'tip' : 'noTip';
    RedTipUtil.setCompRedTip(this, shortcut.dot?.() ?? 0);
  }
}

/** Over the marching party: ways into what there is to do, and the next reward for time in the game. */
export class FightTopView extends BaseModule<Top> {
  private isReady = false;

  constructor() {
    super(null, PackNameEnum.Fight, 'Top');
  }
  override initOptUI(): void {
    const { smallMap, btn_voyage, machineStoryBtn, btn_idleBonusBuff, btn_online } = this.view;
    // they belong to features that show them once they are there
    for (const part of [smallMap, machineStoryBtn, btn_idleBonusBuff]) part.visible = false;
    btn_voyage.onClick(this, () => ViewManager.showView(ModuleType.Voyage));
    btn_online.onClick(this, () => ViewManager.showView(ModuleType.OnlineReward));
  }
  override addListenerOnShow(): void {
    const { AddActivity, DelActivity, DailyAcitivetyInfo, PlayerLevelUpdate, OnlineRewardLevelUpdate } = NetEventName;
    for (const event of [AddActivity, DelActivity, DailyAcitivetyInfo, PlayerLevelUpdate])
      this.addAutoNetEvent(event, this, this.fillIcons);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.fillIcons));
    this.addAutoNetEvent(OnlineRewardLevelUpdate, this, this.showOnline);
    for (const event of [NetEventName.VoyageInfoUpdate, NetEventName.MoneyUpdate, PlayerLevelUpdate])
      this.addAutoNetEvent(event, this, this.showVoyage);
  }
  override updateAll(): void {
    this.fillIcons();
    this.showVoyage();
    if (!Cache.onlineReward.isAllClaimed) GameProxy.onlineReward.onlineReward(Cache.onlineReward.id);
    this.showOnline();
    timer.loop(1000, this, this.countOnline);
  }
  private fillIcons(): void {
    this.view.list_icon.data = openShortcuts();
  }

  /** How full the tank is, and whether somebody is back. */
  private showVoyage(): void {
    const { btn_voyage } = this.view;
    const { voyage } = Cache;
    const energy = ItemUtil.getItemCount(ENERGY);
    btn_voyage.visible = ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false);
    btn_voyage.title = MathUtil.formatNum(energy);
    btn_voyage.img_energy.width = ENERGY_WIDTH * Math.min(1, energy / voyage.maxEnergy);
    RedTipUtil.setCompRedTip(btn_voyage, voyage.checkRedTip() > 0);
  }
  private showOnline(): void {
    const { btn_online } = this.view;
    const item = Cache.onlineReward.getNextItemData();
    btn_online.visible = !!item && ModuleUtil.isModuleOpen(ModuleType.OnlineReward, null, false);
    btn_online.item.itemData = item;
    btn_online.item.enableToolTip = false;
    this.countOnline();
  }
  private countOnline(): void {
    const { btn_online, png_canGet } = this.view;
    const { next, time } = Cache.onlineReward;
    const isReady = btn_online.visible && !!next && time >= next.seconds;
    png_canGet.visible = isReady;
    btn_online.txt_time.text = next && !isReady ? DateUtil.formatTime(next.seconds - time) : '';
    if (isReady === this.isReady) return;
    this.isReady = isReady;
    if (isReady) this.ui3dEffect.addEffect3d(READY, btn_online.item);
    else this.ui3dEffect.removeEffect3d(READY);
  }
  override onHide(): void {
    timer.clear(this, this.countOnline);
    super.onHide();
  }
}
