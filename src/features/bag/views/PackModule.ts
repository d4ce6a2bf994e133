/*
 * Holds the pages of the bag in tabs and passes on to the current one what happens to the items.
 * PackController calls updatePack when the bag or the active titles change, and playRuneGone
 * before it has a rune decomposed. Cache.pack.isOpenPack follows the screen: updateAll sets it and
 * onHide clears it.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { Main } from '#ui/fields/Pack';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import {
  PackCorePanel,
  PackDebrisPanel,
  PackEquipPanel,
  PackMachinePanel,
  PackMechPanel,
  type PackPage,
  PackPropPanel,
} from './pages';

/** The hero whose picture stands beside the bag. */
const KEEPER = 40402;

/** The bag, with a tab for each kind of items. */
export class PackModule extends BaseTabModule<Main> {
  /**
   * Gives for each tab the name of its view and the class that runs it.
   */
  protected override className = {
    [PanelType.PackEquip]: ['PackEquipPanel', PackEquipPanel],
    [PanelType.PackProp]: ['PackPropPanel', PackPropPanel],
    [PanelType.PackDebris]: ['PackDebrisPanel', PackDebrisPanel],
    [PanelType.PackCore]: ['PackCorePanel', PackCorePanel],
    [PanelType.PackMachine]: ['PackMachinePanel', PackMachinePanel],
    [PanelType.PackMech]: ['PackMechPanel', PackMechPanel],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.Pack, PackNameEnum.Pack);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('banner.jpg', 'loader_banner');
    const keeper = this.view.model.heroModel;
    keeper.heroId = KEEPER;
  }
  override updateAll(data?: unknown): void {
    super.updateAll(data);
    Cache.pack.isOpenPack = true;
    this.keepStill(this.tabs.buttons);
  }
  updatePack(): void {
    // There may be no current page, and then nothing is redrawn.
    (this.curPanel as PackPage | undefined)?.updateItems();
  }
  /** Plays the end of a rune; false when the rune isn't on the screen. */
  playRuneGone(uid: number): boolean {
    // A hidden screen counts as having no page, so the controller then sends its request without
    // waiting for an animation.
    const page = this.isShow ? this.curPanel : undefined;
    if (!(page instanceof PackCorePanel)) return false;
    page.onCompose(uid);
    return true;
  }
  override onHide(): void {
    Cache.pack.isOpenPack = false;
    super.onHide();
  }
}
