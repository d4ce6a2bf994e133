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
import { Filter } from '#core/values/Filter';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { screen } from '#engine/screen';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { network } from '#net/jsonb/publicNames';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import { messages } from '#net/records';
import '#battle/battle';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { VA_VUD } from '#rules/player/VA_VUD';
import { G } from '#scene/G';
import { HandupPreload } from '#scene/preload/HandupPreload';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { loadHazes } from '#ui/packages/hazes';
import { PackageManager, SHARED } from '#ui/packages/PackageManager';
import { GRichTextField } from '#ui/parts/GRichTextField';
import { ViewManager } from '#ui/ViewManager';
import { leaveOutCovered } from '#ui/views/covers';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleRegManager } from '#ui/views/ModuleRegManager';
import { isComing } from '#ui/way';
import '#scene/scene';
import '#widgets/widgets';
import './families';

/** Milliseconds of each frame for the session, once something is on the screen. */
const SESSION_BUDGET = 10;
/** How often the loading screen checks for pictures, ten times a second, before it goes anyway. */
const MOST_LOOKS = 60;
/** The same while not even the code of the first view is there. If it can't come, a question has opened behind it. */
const MOST_WAITS = 300;

/** The root of the game: starts its services in the order in which they need each other. */
export class Game {
  private static common?: Promise<void>;
  private shown?: () => void;
  private looks = 0;
  private calmLooks = 0;

  constructor() {
    page.game = this;
    Framework.init(Paramas.isDebug || !!Paramas.getParam('showMiaoSha'));
    // used by tools and tests
    Object.assign(page, { network, messages, NxModule, ConfigMgr, ViewManager, Cache, Dispatcher, Filter });
    G.init();
  }

  initGame(): void {
    Game.common ??= this.start();
  }
  private async start(): Promise<void> {
    // the screens before the game have one of their own
    UIObjectFactory.classes.rich = GRichTextField;
    LayerManager.init();
    screen.prepare = leaveOutCovered;
    NetManager.init();
    Cache.init();
    AssetsManager.init();
    // the server may already tell something while the packages load
    ModuleRegManager.init();
    ControllerManager.init();
    const common = await Promise.all(
      [PackNameEnum.Loading, PackNameEnum.Common].map((pkg) => PackageManager.load(pkg)),
    );
    if (!common.every(Boolean)) throw new Error('no screen can be built');
    ModuleButtonManager.init();
    void Filter.ins.init(loadWords);
    void PackageManager.load(PackNameEnum.FightNum);
    void PackageManager.load(PackNameEnum.ReConnect);
  }

  startLoginGame(shown: () => void): void {
    this.shown = shown;
    VA_VUD.instance.h5_page_load_finished();
    Dispatcher.event(LocalEventName.StartConnectNetWork);
  }

  /** Opens the first screen when the first data of a connection have arrived. */
  show(): void {
    void Game.common?.then(() => {
      Framework.log('#### game show start');
      stage.on('resize', this, this.onResize);
      FrameLoop.init();
      ViewManager.showView(ModuleType.Navbar);
      PhpPoint.send(Point.enterMap);
      Network.doPerFrame = SESSION_BUDGET;
      Framework.log('#### game show end ');
      if (this.shown) timer.loop(100, this, this.reveal);
    });
  }
  /** Removes the loading screen when the first views have their pictures. */
  private reveal(): void {
    const isEmpty = isComing() && !ViewManager.isOpenOneIndexView();
    this.calmLooks = isEmpty || loader.isBusy ? 0 : this.calmLooks + 1;
    if (++this.looks < (isEmpty ? MOST_WAITS : MOST_LOOKS) && this.calmLooks < 2) return;
    timer.clear(this, this.reveal);
    this.shown?.();
    this.shown = undefined;
    // the first story leaves time for what comes after it
    if (ViewManager.isShow(ModuleType.Story)) HandupPreload.ins.prepare();
    // the next screen needs them
    void loadHazes();
    void PackageManager.load(SHARED);
    void loader.rest().then(() => Promise.all([PackNameEnum.Common, SHARED].map(PackageManager.loadWhole)));
  }
  private onResize(): void {
    Dispatcher.event(LocalEventName.StageResize);
  }
}

/** Loads the list of forbidden words. */
async function loadWords(): Promise<string | null> {
  const address = Paramas.text('filterChatUrl');
  const list = await loader.load<string>(address, 'text', 2);
  loader.clearRes(address);
  if (list) PhpPoint.send(Point.filterChatUrlSuccess);
  return list;
}
