/*
 * Keeps what the server says about the player's name, and loads the pictures of the naming screen
 * in advance for players who have none yet. The server's answer fills the player cache; when
 * HandupModuleOpen comes, prepare reads it from there. Once the screen is shown, a successful
 * renaming closes it after a short delay.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ViewIndex } from '#core/screens/ViewIndex';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { CMD_PLAYER_RENAME_INFO } from '#protocol/player';
import { BaseController } from '#ui/controllers/BaseController';
import { PackageManager } from '#ui/packages/PackageManager';
import { CreateRoleModule } from './CreateRoleModule';

/**
 * Milliseconds the screen stays after the name was taken.
 */
const GOODBYE = 500;

export class CreateRoleController extends BaseController {
  protected override readonly takesEmpty = false;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Zero);
  }
  override initView(): CreateRoleModule {
    return new CreateRoleModule();
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_RENAME_INFO, (info) => {
      Cache.player.renameInfo = info;
      Cache.player.renameCount = info.renameCount;
    });
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.HandupModuleOpen, this, this.prepare);
  }
  /**
   * New players choose a name before the home screen opens, after their first fights. Asked for any earlier, its pictures
   * would keep them behind the loading screen.
   */
  private prepare(): void {
    // Listens for one opening only, so later ones don't ask for the package again.
    Dispatcher.off(LocalEventName.HandupModuleOpen, this, this.prepare);
    const { renameInfo } = Cache.player;
    // Does nothing if the rename info hasn't arrived by now or the player already has a name.
    if (renameInfo && !renameInfo.initName) void loader.rest().then(() => PackageManager.load(PackNameEnum.CreateRole));
  }
  override afterModuleShow(): void {
    this.eventListener.add(LocalEventName.PlayerRenameSuccess, this, () =>
      timer.once(GOODBYE, this, () => this.hide()),
    );
  }
}
