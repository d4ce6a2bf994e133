import { Cache } from '#core/cache/Cache';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { page } from '#core/run/globals';
import { NxModule } from '#core/run/NxModule';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { FrameLoop } from '#core/time/FrameLoop';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import { messages } from '#net/records';
import '#battle/battle';
import { G } from '#scene/G';
import { AssetsManager } from '#ui/AssetsManager';
import { ControllerManager } from '#ui/ControllerManager';
import { LayerManager } from '#ui/LayerManager';
import { ModuleButtonManager } from '#ui/ModuleButtonManager';
import { ModuleType } from '#ui/ModuleType';
import { PackageManager } from '#ui/PackageManager';
import { PackNameEnum } from '#ui/PackNameEnum';
import { ViewManager } from '#ui/ViewManager';
import { ViewTable } from '#ui/ViewTable';
import '#scene/scene';
import '#widgets/widgets';
import './families';

/** Milliseconds a frame that the session may take once something is on the screen. */
const SESSION_BUDGET = 10;

/** The root of the game: brings its services up in the order in which they rely on each other. */
export class Game {
  private static common?: Promise<void>;
  private shown?: () => void;

  constructor() {
    Framework.init(Paramas.isDebug || !!Paramas.get('showMiaoSha'));
    page.game = this;
    // what tools and tests reach from outside
    Object.assign(page, { network: Network, messages, NxModule, ConfigMgr, ViewManager, Cache });
  }

  initGame(): void {
    Game.common ??= this.start();
  }
  private async start(): Promise<void> {
    LayerManager.init();
    G.init();
    NetManager.init();
    Cache.init();
    AssetsManager.init();
    ControllerManager.init();
    await Promise.all([PackageManager.load(PackNameEnum.Loading), PackageManager.load(PackNameEnum.Common)]);
    ViewTable.init();
    ModuleButtonManager.init();
    void PackageManager.load(PackNameEnum.FightNum);
    void PackageManager.load(PackNameEnum.ReConnect);
  }

  startLoginGame(shown: () => void): void {
    this.shown = shown;
    Dispatcher.event(LocalEventName.StartConnectNetWork);
  }

  /** After the first data of every connection. */
  show(): void {
    void Game.common?.then(() => {
      stage.on('resize', this, this.onResize);
      FrameLoop.init();
      ViewManager.showView(ModuleType.Navbar);
      PhpPoint.send(Point.enterMap);
      Network.doPerFrame = SESSION_BUDGET;
      const { shown } = this;
      this.shown = undefined;
      // the first screen is in its place before the loading screen goes
      if (shown) timer.once(100, this, shown);
    });
  }
  private onResize(): void {
    Dispatcher.event(LocalEventName.StageResize);
  }
}
