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
  PackPropPanel,
} from './pages';

/** Who looks after the store. */
const KEEPER = 40402;

/** The ship's store: all that the player carries, by kinds. */
export class PackModule extends BaseTabModule<Main> {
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
  }
  /** Answers whether the player sees it. */
  playRuneGone(uid: number): boolean {
    const page = this.isShow ? this.curPanel : undefined;
    if (!(page instanceof PackCorePanel)) return false;
    page.playGone(uid);
    return true;
  }
  override onHide(): void {
    Cache.pack.isOpenPack = false;
    super.onHide();
  }
}
