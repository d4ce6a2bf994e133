import { ConfigMgr } from '#core/config/ConfigMgr';
import { ConfigParse } from '#core/config/ConfigParse';
import { DataFiles } from '#core/config/DataFiles';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { theme } from '#engine/interface/theme';
import { UIPackage } from '#engine/interface/UIPackage';
import { screen } from '#engine/screen';
import { Glyphs } from '#engine/stage/Glyphs';
import { type LoadItem, loader } from '#engine/stage/Loader';
import { SoundManager } from '#engine/stage/SoundManager';
import { timer } from '#engine/stage/Timer';
import { fonts } from '#engine/stage/textLayout';
import { NxLib } from '#render/NxLib';
import { ComponentClasses } from '#ui/ComponentClasses';
import type { Notice } from '#ui/fields/Login';
import { addPackage } from './addPackage';
import { assetAddress, versions } from './assetAddress';
import { ChosenServer } from './ChosenServer';
import { GongGaoController } from './GongGaoController';
import { LoadingView } from './LoadingView';
import { LoginView } from './LoginView';
import { LoaderEvent, loaderEvents } from './loaderEvents';
import { NxLoader } from './NxLoader';
import { pageAlert } from './pageAlert';
import { openPanel } from './panels';
import { SdkMgr } from './SdkMgr';
import { ServerList } from './ServerList';
import { UserLogivView } from './UserLogivView';
import { Utils } from './Utils';

const FONTS = ['ruizi', 'hy'];
/** New players need no more than this at once; the rest comes when it is asked for. */
const FIRST_LEVELS = 15;

/** Brings the player from a blank page to the running game. */
export class LoadingRoot {
  static instance: LoadingRoot;
  private loading!: LoadingView;
  private login?: LoginView;

  constructor() {
    LoadingRoot.instance = this;
    loader.retryNum = 1000;
    loader.formatURL = assetAddress;
    SoundManager.resolve = assetAddress;
    Utils.registErrorCatch();
    loaderEvents.on(LoaderEvent.SignedIn, this, this.enterServerList);
    loaderEvents.on(LoaderEvent.LoadGame, this, this.startLoadGameRes);
    void this.start();
  }

  private async start(): Promise<void> {
    await screen.open();
    NxLib.init();
    ComponentClasses.init();
    timer.loop(50, Utils, Utils.sendPhpError);
    await Promise.all([
      this.loadTheme(),
      ...FONTS.map((name) => this.loadFont(name)),
      addPackage(`${Paramas.text('preloadUrl')}login/`, 'Login'),
    ]);
    SoundManager.playMusic('assets/audio/ui/loading.mp3');
    this.onUILoad();
  }
  private async loadTheme(): Promise<void> {
    const built = await loader.load<{
      fonts: typeof fonts;
      gradients: typeof Glyphs.gradients;
      surfaceInks: typeof theme.surfaceInks;
    }>('assets/fui/theme.json', 'json', 0);
    if (!built) return;
    Object.assign(fonts, built.fonts);
    Glyphs.gradients = built.gradients;
    theme.surfaceInks = built.surfaceInks;
  }
  /** The signs of the first screens come at once, rare ones follow when a text asks for them. */
  private async loadFont(name: string): Promise<void> {
    const face = new FontFace(name, `url(${assetAddress(`assets/font/${name}.woff2`)})`);
    document.fonts.add(face);
    await face.load().catch(() => {});
  }

  private onUILoad(): void {
    pageAlert.show = (text, closed) => {
      const notice = openPanel<Notice>('Notice');
      notice.txt_tip.text = text.replaceAll('\n', '<br/>');
      const close = (): void => {
        notice.dispose();
        closed?.();
      };
      notice.sureBtn.on('click', notice, close);
      notice.frame.getChild('btn_close')?.on('click', notice, close);
    };
    this.loading = new LoadingView();
    page.hideLoading?.();
    const sdk = Paramas.text('VA_VUD_URL');
    const list = sdk && !Paramas.get('QNSDKHasInit') && !Paramas.isDebug;
    NxLoader.instance.add({
      list: list ? [{ url: sdk, type: 'script', tips: '加载sdk' }] : [],
      caller: () => SdkMgr.instance.init(),
    });
    NxLoader.instance.next();
  }

  private async enterServerList(): Promise<void> {
    const list = await ServerList.startGetPhp();
    if (!list) return;
    loaderEvents.event(LoaderEvent.Tips, '正在加载登录界面');
    this.login = new LoginView();
    ChosenServer.take(list);
    if (Paramas.get('isBanShu') || Paramas.get('gameIsTest') || !Paramas.text('accid')) {
      const { group } = this.login.view;
      group.visible = false;
      new UserLogivView(() => {
        group.visible = true;
      });
    }
    this.loading.visible = false;
  }

  private async startLoadGameRes(): Promise<void> {
    this.loading.visible = true;
    if (this.login) this.login.visible = false;
    Paramas.set('QN_EventHandle', undefined);
    loaderEvents.event(LoaderEvent.Tips, '正在加载version.json');
    const url = 'nxupdate/version.json';
    const version = await loader.load<{ filesVersion?: string }>(url, 'json', 0);
    loader.clearRes(url);
    PhpPoint.send(Point.fileVersionUrlSuccess);
    Paramas.set('gameVersion', version?.filesVersion ?? Paramas.text('fileVersion'));
    this.loadGame();
  }

  private loadGame(): void {
    const steps = NxLoader.instance;
    const data = (name: string): LoadItem['url'] => `${Paramas.dataFoler}${name}.data`;
    const language = Paramas.text('languageUrl');
    steps.clear();
    steps.add({
      list: [{ url: 'nxupdate/filesVersion.data', type: 'buffer', tips: '正在加载filesVersion' }],
      caller: (file) => {
        if (file) versions.map = ConfigParse.parseFilesVersion(new Uint8Array(file as ArrayBuffer));
      },
    });
    steps.add({
      list: [
        { url: Paramas.text('message'), type: 'script', tips: '加载信息' },
        { url: data('clientCfg'), type: 'buffer', tips: '加载客户端配置' },
        ...(language ? [{ url: language, type: 'text' as const, tips: '加载语言包' }] : []),
        { url: data('preloadData'), type: 'buffer', tips: '加载基础配置' },
      ],
      caller: () => PhpPoint.send(Point.dataSuccess),
    });
    steps.add({
      list: [],
      addFn: (group) => {
        // what arrived is opened before the next files are chosen from it
        group.list.push({ url: Paramas.text('shoal'), type: 'script', tips: '加载游戏' });
      },
      caller: () => void this.openData(data).then(() => this.onGameLoaded()),
      stop: true,
    });
    for (const [index, script] of (['shoal1', 'shoal2', 'shoal3'] as const).entries()) {
      steps.add({
        list: [{ url: Paramas.text(script), type: 'script', tips: `加载游戏${index + 1}` }],
        caller: () => {
          const part = [page.game1, page.game2, page.game3][index];
          part?.initGame();
          this.loading.view.parent?.addChild(this.loading.view);
          if (index === 2) this.enterGame();
          else steps.restart();
        },
        stop: true,
      });
    }
    steps.next();
  }

  /** Opens the tables, and those of later levels for players who are that far. */
  private async openData(data: (name: string) => string): Promise<void> {
    const language = loader.getRes<string>(Paramas.text('languageUrl'));
    if (language) page.LG = language.split('\r\n');
    await Promise.all(['clientCfg', 'preloadData'].map((name) => this.takeData(name, data(name))));
    DataFiles.fetch = (name) => this.fetchData(name, data(name));
    const wanted = ConfigMgr.splitFiles.filter(({ level }) => level <= FIRST_LEVELS || !Paramas.number('isFirstLogin'));
    loaderEvents.event(LoaderEvent.Tips, '加载系统配置');
    await Promise.all(wanted.map(({ dataName }) => this.fetchData(dataName, data(dataName))));
  }
  private async fetchData(name: string, url: string): Promise<void> {
    await loader.load(url, 'buffer', 0);
    await this.takeData(name, url);
  }
  private async takeData(name: string, url: string): Promise<void> {
    const file = loader.getRes<ArrayBuffer>(url);
    loader.clearRes(url);
    if (file) await DataFiles.put(name, new Uint8Array(file), !Paramas.get('isUnCompressBinary'));
  }

  private onGameLoaded(): void {
    if (!page.game) {
      loaderEvents.event(LoaderEvent.Tips, '正在初始化游戏Game');
      setTimeout(() => this.onGameLoaded(), 50);
      return;
    }
    page.game.initGame();
    this.loading.view.parent?.addChild(this.loading.view);
    PhpPoint.send(Point.gameSuccess);
    if (Paramas.number('isFirstLogin')) this.enterGame();
    else NxLoader.instance.restart();
  }
  private enterGame(): void {
    page.game!.startLoginGame(() => {
      this.clear();
      void ConfigMgr.loadRest();
    });
  }

  private clear(): void {
    loaderEvents.offAllCaller(this);
    this.loading.dispose();
    this.login?.dispose();
    GongGaoController.dispose();
    UIPackage.getByName('Login')?.releaseAtlases();
  }
}
