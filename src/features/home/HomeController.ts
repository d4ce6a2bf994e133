/*
 * Runs the home screen: it passes icons that features add or remove to the module, opens what a
 * clicked icon stands for and keeps the timed events current. Icons that come before their package
 * is loaded wait in waitIcons until initIcons adds them. A change of the timed events goes from
 * checkPlays to the cache, which raises HomeLimitGamePlayUpdate only if its list changed, and from
 * there to onGamePlayUpdate.
 */
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { BaseController, type ModuleData } from '#ui/controllers/BaseController';
import { PackageManager } from '#ui/packages/PackageManager';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import type { HomeBaseIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { iconTargets } from './iconTargets';
import { HomeModule } from './views/HomeModule';
import { isPlayOpen } from './views/LimitGamePlayView';

/** Milliseconds after the home screen opened before features begin their own work. */
const CALM = 1300;
/**
 * Milliseconds from the first check of the timed events to doIconShow, which so runs 1300 + 200 =
 * 1500 after the first opening.
 */
const POP_IN = 200;
/** Events after which a timed event may have started or ended. */
const CHANGES = [
  LocalEventName.HourUpdate,
  NetEventName.updateGuildReamCopyInfo,
  NetEventName.MyGuildInfoUpdate,
  NetEventName.GuildExitSucc,
  NetEventName.PlayerLevelUpdate,
  NetEventName.WorldLevelUpdate,
  NetEventName.ActiveTemplateListSets,
];

/** Keeps the home screen up to date: its icons and its timed events. */
export class HomeController extends BaseController {
  /**
   * Set at the first opening and not reset, so that later openings neither load the icons nor
   * register the listeners for CHANGES a second time.
   */
  private isInited = false;
  private module?: HomeModule;
  /** Icons to add as soon as their package is loaded. */
  private waitIcons: IconResId[] = [];

  /**
   * Hands out the same module each time, so the icons added to it are kept.
   */
  override initView(): HomeModule {
    this.module ??= new HomeModule();
    return this.module;
  }
  override show(data: ModuleData | null = null, before?: readonly ViewKey[]): void {
    super.show(data, before);
    AudioManager.playUIMusic('dating');
  }

  override addListenerOnShow(): void {
    Dispatcher.on(LocalEventName.HomeAddIcon, this, this.onAddIconHandler);
    Dispatcher.on(LocalEventName.HomeRemoveIcon, this, this.onRemoveIconHandler);
    Dispatcher.on(LocalEventName.HomeClickIcon, this, this.homeClickIcon);
    Dispatcher.on(LocalEventName.HomeLimitGamePlayUpdate, this, this.onGamePlayUpdate);
  }
  private checkPlays(): void {
    Cache.home.checkPlays(isPlayOpen);
  }
  /**
   * One icon stands for all timed events: it is there while at least one runs and goes with the
   * last.
   */
  private onGamePlayUpdate(): void {
    if (Cache.home.isNeedShowGamePlay) this.onAddIconHandler(IconResId.LimitGamePlay);
    else this.onRemoveIconHandler(IconResId.LimitGamePlay);
  }
  override afterModuleShow(): void {
    if (this.isInited) return;
    this.isInited = true;
    void PackageManager.insist(PackNameEnum.HomeIcon).then(() => this.initIcons());
    timer.once(CALM, this, () => {
      Dispatcher.event(LocalEventName.HomeInitComplete);
      Dispatcher.event(LocalEventName.RedTipEnable);
      for (const event of CHANGES) Dispatcher.on(event, this, this.checkPlays);
      // Makes up for changes during the first 1300 milliseconds, when nothing listened for them
      // yet.
      this.checkPlays();
      timer.once(POP_IN, this, () => this.module?.doIconShow());
    });
  }
  override onShow(): void {
    ViewManager.showView(ModuleType.Home, PanelType.HomeBgView);
  }

  private onAddIconHandler(id: IconResId): void {
    if (PackageManager.isPackageLoaded(PackNameEnum.HomeIcon)) this.module?.addIcon(id);
    else if (!this.waitIcons.includes(id)) this.waitIcons.push(id);
  }
  private onRemoveIconHandler(id: IconResId): void {
    // An icon may be removed while it still waits; left in the list, it would be added once the
    // package is loaded.
    this.waitIcons = this.waitIcons.filter((each) => each !== id);
    this.module?.removeIcon(id);
  }
  private initIcons(): void {
    const waiting = this.waitIcons;
    this.waitIcons = [];
    for (const id of waiting) this.module?.addIcon(id);
    Dispatcher.event(LocalEventName.HomeIconInitComplete);
    // Looks at the list of running events afresh, so their icon is right whatever was raised
    // during loading.
    this.onGamePlayUpdate();
  }
  private homeClickIcon({ iconId, button }: HomeBaseIcon): void {
    const open = iconTargets[iconId];
    if (open) open();
    else if (iconId === IconResId.LimitGamePlay)
      ViewManager.showView(ModuleType.Home, PanelType.LimitGamePlayView, button.localToGlobal());
  }
}
