/*
 * Shows two looping-style clips over the game while the session is being restored, in a modal
 * window on the lock layer. The controller loads the clips' package as soon as it is created and
 * builds the window when a view is asked for.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController } from '#ui/controllers/BaseController';
import { PackageManager } from '#ui/packages/PackageManager';
import { UIMovieManager } from '#ui/parts/UIMovieClip';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';

/** Covers the game while the connection is being restored. */
class ReConnectModule extends BaseModule {
  constructor() {
    super(ModuleType.ReConnect, PackNameEnum.ReConnect, 'Main', LayerManager.UI_Lock);
    // Keeps the player from using the screens below, whose requests would find no connection.
    this.modal = true;
  }

  override initOptUI(): void {
    this.addClip('MCConnect1', -88, -153.5);
    this.addClip('MCConnect2', -113.5, 136);
  }
  /**
   * The position is an offset from the view's centre: in a view 640 wide, an x of -88 puts the
   * clip at 232.
   */
  private addClip(name: string, x: number, y: number): void {
    const { width, height } = this.view;
    const clip = UIMovieManager.get(PackNameEnum.MCConnect, width / 2 + x, height / 2 + y, 1, 1, name);
    clip.play();
    this.view.addChild(clip);
  }
}

export class ReConnectController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
    // without a connection it couldn't be loaded when it is needed
    void PackageManager.load(PackNameEnum.MCConnect);
  }
  override initView(): ReConnectModule {
    return new ReConnectModule();
  }
}
