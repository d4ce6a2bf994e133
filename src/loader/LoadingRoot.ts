import { ConfigMgr } from '#core/config/ConfigMgr';
import { ConfigParse } from '#core/config/ConfigParse';
import { DataFiles } from '#core/config/DataFiles';
import { AudioManager } from '#core/device/AudioManager';
import { Framework } from '#core/device/Framework';
import { contentVersion, isPageOld, isReadable } from '#core/run/contentVersion';
import { environment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { NxModule } from '#core/run/NxModule';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import { screen } from '#engine/screen';
import { loader } from '#engine/stage/Loader';
import { SoundManager } from '#engine/stage/SoundManager';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { NxLib } from '#render/NxLib';
import type { NxShaderInit3D } from '#render/NxShaderInit3D';
import type { Notice } from '#ui/fields/Login';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { addPackage } from './files/addPackage';
import {
  assetAddress,
  copyOf,
  doubtContentServer,
  fitContent,
  scriptAddress,
  signInPanels,
  versions,
  versionsAddress,
} from './files/assetAddress';
import { dataAddress, openData, splitFiles } from './files/gameData';
import { isMeant } from './files/isMeant';
import { loadRareSigns, loadSigns, loadTheme } from './files/loadTheme';
import { type GroupItem, NxLoader } from './files/NxLoader';
import { largePictures, preloadContent, preloadFirst } from './files/preloadContent';
import { preloadForeign, preloadParts, preloadScripts } from './files/preloadScripts';
import { getResQuality } from './getResQuality';
import { DeviceUtil } from './page/DeviceUtil';
import { GRichText } from './page/GRichText';
import { LoadingView } from './page/LoadingView';
import { LoaderEvent, loaderEvents } from './page/loaderEvents';
import { loadingHints } from './page/loadingHints';
import { NxDocumentEvent } from './page/NxDocumentEvent';
import { pageAlert } from './page/pageAlert';
import { openPanel } from './page/panels';
import { showReloadView, UPDATED } from './page/recover';
import { Utils } from './page/Utils';
import { SignIn } from './signin/SignIn';

/** Milliseconds in which only the first screens load files. */
const CALM = 10_000;
/** Milliseconds after the home screen, before which rare characters aren't needed. */
const FIRST_LOOK = 1500;
/** Milliseconds that the loading screen waits for its pictures. */
const PICTURE = 1000;
const NO_GRAPHICS =
  '当前浏览器未能开启图形加速（WebGL），无法显示游戏画面\n请在浏览器设置中开启硬件加速，或换用新版浏览器后重试';
const NO_PICTURE = '设备中断了游戏画面\n点击确定重新进入，游戏进度不会丢失';

const compileShaders = (): void => NxModule.get<typeof NxShaderInit3D>('NxShaderInit3D')?.preCompileShader();

/** The native shell has compiled them before anything else. */
const compilesShaders = (): boolean => !!Paramas.getParam('nxPreCompileShader') && !environment.isNative;

/** The game's own scripts, by their parameters. A mini-game container may run them in its own way, each as a package. */
function script(name: string, tips: string): GroupItem {
  const url = Paramas.text(name);
  return environment.loadSubPackage
    ? { url: url.replace(/^js\/|\.js$/g, ''), type: 'wxscript', tips }
    : { url, type: 'module', tips };
}
function preloadGame(...names: string[]): void {
  if (!environment.loadSubPackage) preloadScripts(names.map((name) => scriptAddress(Paramas.text(name))));
}

/** The publisher's script, where the page still needs it. */
const sdkAddress = (): string =>
  Paramas.getParam('QNSDKHasInit') || Paramas.isDebug ? '' : Paramas.text('VA_VUD_URL');

/** Brings the player from a blank page to the running game. */
export class LoadingRoot {
  static instance: LoadingRoot;
  private loading!: LoadingView;
  private signIn!: SignIn;
  private readonly entered = new AbortController();
  private approach?: () => void;
  private world?: Promise<void>;
  private isEntering = false;

  constructor() {
    NxDocumentEvent.init();
    LoadingRoot.instance = this;
    loader.retryNum = 1000;
    if (Paramas.isIOS) loader.maxLoader = 4;
    loader.formatURL = assetAddress;
    loader.copyOf = copyOf;
    loader.isMeant = isMeant;
    AudioManager.recallMuted();
    Utils.registErrorCatch();
    loaderEvents.on(LoaderEvent.LoadGame, this, this.startLoadGameRes);
    void this.start();
  }

  private async start(): Promise<void> {
    void getResQuality();
    environment.showLoading(50);
    const sdk = sdkAddress();
    if (sdk) preloadForeign(assetAddress(sdk));
    const pictures = [LoadingView.background, LoadingView.logo].filter(Boolean).map(UIPackage.loadImage);
    const ready = Promise.all([addPackage(signInPanels(), 'Login'), loadTheme()]);
    // so that files are on their way while the graphics start, which keeps the page busy
    await new Promise((asked) => setTimeout(asked));
    stage.inset = DeviceUtil.screenOffsetY;
    screen.useWebGL2 = !environment.onBaidu;
    screen.lost = () => showReloadView(NO_PICTURE);
    if (!(await screen.open())) {
      showReloadView(NO_GRAPHICS);
      return;
    }
    if (Paramas.isDebug && !Paramas.getParam('notStat'))
      void import('./page/showStatistics').then(({ showStatistics }) => showStatistics());
    // the shell's own cover is over the page until all shaders are there
    if (environment.isNative) await this.bringWorld();
    UIExtensionManager.init();
    UIObjectFactory.classes.rich = GRichText;
    timer.loop(50, Utils, Utils.sendPhpError);
    if (!(await ready).every(Boolean)) {
      showReloadView();
      return;
    }
    await Promise.race([Promise.all(pictures), new Promise((late) => setTimeout(late, PICTURE))]);
    this.onUILoad();
  }

  private onUILoad(): void {
    pageAlert.show = showNotice;
    this.loading = new LoadingView();
    this.signIn = new SignIn(() => {
      this.loading.visible = false;
      // loaded while the player looks at the servers
      void loadSigns();
      preloadParts('later');
      void this.bringWorld().then(() => {
        this.loading.shine();
        this.signIn.shine();
      });
      preloadGame('message', 'shoal', ...(Paramas.number('isFirstLogin') ? [] : ['shoal1', 'shoal2', 'shoal3']));
      PhpPoint.checkSend170Point('login');
      if (!environment.isNative) void preloadContent(this.entered.signal);
      SoundManager.playMusic('assets/audio/ui/loading.mp3');
    });
    page.hideLoading?.();
    environment.showLoading(100);
    PhpPoint.checkSend170Point('loading');
    const sdk = sdkAddress();
    const tool = Paramas.text('debugtool');
    NxLoader.instance.add({
      list: [
        ...(tool && Paramas.isDebug
          ? [{ url: tool, type: 'script', tips: Paramas.isIOSAudit ? '' : '加载调试工具' } as const]
          : []),
        ...(sdk ? [{ url: sdk, type: 'script', tips: '加载sdk' } as const] : []),
      ],
      caller: () => this.signIn.start(),
    });
    NxLoader.instance.next();
  }

  /** The 3D library isn't needed before the sign-in button. */
  private bringWorld(): Promise<void> {
    this.world ??= new Promise((there) => {
      page.loadSingleScript(Paramas.text('nxlib'), () => {
        NxModule.get<typeof NxLib>('NxLib')?.init();
        if (environment.isNative) compileShaders();
        there();
      });
    });
    return this.world;
  }

  private async startLoadGameRes(): Promise<void> {
    // a visitor may register while the game loads, or is about to
    if (this.isEntering) return;
    this.isEntering = true;
    this.loading.visible = true;
    this.signIn.visible = false;
    loaderEvents.event(LoaderEvent.Tips, '正在加载version.json');
    loadingHints.start();
    const [content, isOld] = await Promise.all([contentVersion(Paramas.text('assetsUrl')), isPageOld()]);
    if (isOld) {
      showReloadView(UPDATED);
      return;
    }
    const version = fitContent(content);
    if (!isReadable(version)) {
      this.refuseServer();
      return;
    }
    loader.unanswered = doubtContentServer;
    this.entered.abort();
    Paramas.setParam('QN_EventHandle', undefined);
    PhpPoint.send(Point.fileVersionUrlSuccess);
    Paramas.setParam('contentVersion', version.filesVersion);
    Paramas.setParam('gameVersion', version.filesVersion ?? Paramas.text('fileVersion'));
    this.loadGame();
  }
  /** The server has content of another version, which the page's scripts can't read. */
  private refuseServer(): void {
    this.isEntering = false;
    loadingHints.stop();
    this.loading.visible = false;
    this.signIn.visible = true;
    loaderEvents.event(LoaderEvent.EnableLogin, true);
    showNotice('该服务器的版本与当前游戏不一致，暂时无法进入，请选择其他服务器');
  }

  private loadGame(): void {
    const steps = NxLoader.instance;
    const isNew = !!Paramas.number('isFirstLogin');
    const language = Paramas.text('languageUrl');
    steps.clear();
    // the game needs its largest pictures right at the start; new players come to the home screen later
    const pictures = largePictures().map((picture) => steps.accompany(picture, 'bitmap'));
    steps.add({
      list: environment.isNative
        ? []
        : [{ url: versionsAddress(Paramas.text('gameVersion')), type: 'buffer', tips: '正在加载filesVersion' }],
      caller: (file) => {
        try {
          if (!file) return;
          versions.map = ConfigParse.parseFilesVersion(new Uint8Array(file as ArrayBuffer));
          preloadFirst(versions.map);
        } catch (error) {
          // the game runs without it, but the browser caches fewer files
          Framework.logError('filesVersion', error);
        }
      },
    });
    steps.add({
      list: [
        script('message', '加载信息'),
        { url: dataAddress('clientCfg'), type: 'buffer', tips: '加载客户端配置' },
        ...(language ? [{ url: language, type: 'text', tips: '加载语言包' } as const] : []),
        { url: dataAddress('preloadData'), type: 'buffer', tips: '加载基础配置' },
      ],
      caller: () => {
        // they come while the tables are read and the game begins
        for (const bring of pictures) bring();
        void this.preloadDataLoaded();
      },
      stop: true,
      isQuiet: true,
    });
    steps.add({
      list: [],
      addFn: ({ list }) => {
        for (const name of splitFiles()) list.push({ url: dataAddress(name), type: 'buffer', tips: '加载系统配置' });
      },
      // later, since the game's classes read tables and texts while they are defined
      caller: () => void this.openAll(splitFiles()),
      stop: true,
      isQuiet: true,
    });
    steps.add({ list: [], caller: () => void this.bringWorld().then(() => steps.restart()), stop: true });
    this.approach = steps.approach();
    steps.add({
      list: [script('shoal', '加载游戏')],
      caller: () => this.whenReady('game', '正在初始化游戏Game', () => this.onGameLoaded()),
      stop: true,
      isQuiet: true,
    });
    // new players don't wait for the other files
    if (!isNew) this.addLaterParts(steps);
    steps.next();
  }
  private addLaterParts(steps: NxLoader): void {
    steps.add({
      list: [script('shoal1', '加载游戏1')],
      caller: () =>
        this.whenReady('game1', '正在初始化游戏1', () => {
          // the game has added layers meanwhile
          this.loading.toFront();
          steps.restart();
        }),
      stop: true,
    });
    if (compilesShaders()) steps.add({ list: [], tips: 'shander预编译中请稍后...', addFn: compileShaders });
    steps.add({
      list: [script('shoal2', '加载游戏2')],
      caller: () => this.whenReady('game2', '正在初始化游戏2', () => steps.restart()),
      stop: true,
    });
    steps.add({
      list: [script('shoal3', '加载游戏3')],
      caller: () => this.whenReady('game3', '正在初始化游戏3', () => this.enterGame()),
      stop: true,
    });
  }
  /** Starts a part of the game; some appear only a moment after their script has run. */
  private whenReady(part: 'game' | 'game1' | 'game2' | 'game3', tips: string, done: () => void): void {
    const stage = page[part];
    if (stage) {
      stage.initGame();
      done();
      return;
    }
    loaderEvents.event(LoaderEvent.Tips, tips);
    setTimeout(() => this.whenReady(part, tips, done), 50);
  }

  private async preloadDataLoaded(): Promise<void> {
    DataFiles.fetch = async (name) => void (await openData(name));
    const language = Paramas.text('languageUrl');
    if (language) page.LG = (await loader.load<string>(language, 'text', 0))?.split('\r\n');
    if (await this.openAll(['clientCfg', 'preloadData'])) PhpPoint.send(Point.dataSuccess);
  }
  /** Opens data files, and goes on when they are read: without them there is no game. */
  private async openAll(names: string[]): Promise<boolean> {
    const read = await Promise.all(names.map(openData));
    const isWhole = read.every(Boolean);
    if (isWhole) NxLoader.instance.restart();
    else showReloadView();
    return isWhole;
  }
  private onGameLoaded(): void {
    page.logMsg?.('初始化game完成');
    this.loading.toFront();
    if (Paramas.number('isFirstLogin')) this.enterGame();
    else NxLoader.instance.restart();
    PhpPoint.send(Point.gameSuccess);
  }

  private enterGame(): void {
    loaderEvents.event(LoaderEvent.Tips, '正在进入游戏');
    this.approach?.();
    page.game!.startLoginGame(() => this.clear());
  }
  private clear(): void {
    Utils.isPlaying = true;
    PhpPoint.checkSend170Point('game', true);
    loadingHints.stop();
    NxLoader.instance.clear();
    loaderEvents.offAllCaller(this);
    this.loading.dispose();
    this.signIn.dispose();
    UIPackage.getByName('Login')?.releaseAtlases();
    void ConfigMgr.loadRest();
    // new players didn't wait for them; their first story leaves time
    if (Paramas.number('isFirstLogin') && compilesShaders()) compileShaders();
    // in real time: a slow page would otherwise show gaps for minutes
    setTimeout(() => void loadRareSigns(), FIRST_LOOK);
    timer.once(CALM, this, preloadParts, ['calm']);
  }
}

interface Told {
  text: string;
  closed?: (() => void) | undefined;
  panel?: ReturnType<typeof openPanel<Notice>>;
}
const notices: Told[] = [];

/** The loader's own dialog. Further notices wait until the player has closed it. Returns what takes the notice back. */
function showNotice(text: string, closed?: () => void): () => void {
  const told: Told = { text, closed };
  notices.push(told);
  if (notices.length === 1) openNotice(told);
  return () => endNotice(told);
}
function openNotice(told: Told): void {
  const panel = openPanel<Notice>('Notice');
  told.panel = panel;
  panel.txt_tip.text = told.text.replaceAll('\n', '<br/>');
  const close = (): void => {
    told.closed?.();
    endNotice(told);
  };
  panel.sureBtn.on('click', panel, close);
  panel.frame.getChild('btn_close')?.on('click', panel, close);
}
function endNotice(told: Told): void {
  const place = notices.indexOf(told);
  if (place < 0) return;
  notices.splice(place, 1);
  told.panel?.dispose();
  if (!place && notices[0]) openNotice(notices[0]);
}
