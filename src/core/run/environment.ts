import { type MiniGameContainer, type NativeShell, page, type SystemInfo } from './globals';

/**
 * What surrounds the client: a page in a browser, from which mini-game containers and the native shell differ in some
 * ways. Callers ask for what they need; where the operator has a rule of its own for a place, they ask for the place.
 */
export class Environment {
  readonly isMiniGame: boolean = false;
  readonly isNative: boolean = false;
  readonly sounds: { readonly folder: string; readonly format: string } = { folder: 'assets/audio', format: '.mp3' };

  /** Runs one of the game's scripts; absent where they are files beside the page. */
  get loadSubPackage(): MiniGameContainer['loadSubPackage'] {
    return undefined;
  }
  /** This container keeps the top of the screen to itself, and draws with the older graphics. */
  get onBaidu(): boolean {
    return false;
  }

  /** By which the player came. Some hosts tell another one than the page has. */
  get address(): string {
    return page.OPEN_DATA?.appurl ?? location.href;
  }
  /** Lets only secure connections out. */
  get isSecure(): boolean {
    return globalThis.location?.protocol === 'https:';
  }
  /** Where the player found the game. */
  get channel(): string {
    return page.onShowInfo?.channel ?? '';
  }
  /** The device's model, if anything tells it. */
  get model(): string | undefined {
    return /;\s([^;]+?)\sBuild/i.exec(navigator.userAgent)?.[1];
  }
  /** Throws where nobody knows. */
  systemInfo(): SystemInfo {
    throw new Error('browsers tell nothing');
  }
  /** How far the start has come, in percent, for a host that covers it. */
  showLoading(_percent: number): void {}
  /** Begins anew, for instance with another account. */
  restart(): void {
    location.reload();
  }
  /** Sends away who may not play on. */
  exit(): void {
    this.restart();
  }
}

class MiniGame extends Environment {
  override readonly isMiniGame = true;

  constructor(private readonly container: MiniGameContainer) {
    super();
  }
  override get loadSubPackage(): MiniGameContainer['loadSubPackage'] {
    return this.container.loadSubPackage?.bind(this.container);
  }
  override get onBaidu(): boolean {
    return !!this.container.onBaidu;
  }
  override get isSecure(): boolean {
    return true;
  }
  override get model(): string | undefined {
    try {
      return this.systemInfo().model;
    } catch {
      console.error('获取机型失败！');
      return undefined;
    }
  }
  override systemInfo(): SystemInfo {
    return this.container.systemInfo!();
  }
  override exit(): void {
    this.container.exitMiniProgram?.();
  }
}

class Native extends Environment {
  override readonly isNative = true;
  override readonly sounds = { folder: 'assets/audioOgg', format: '.ogg' };

  constructor(private readonly shell: NativeShell) {
    super();
  }
  override get model(): string | undefined {
    try {
      const info = this.shell.deviceInfo?.();
      if (page.params?.showDevice) alert(`设备信息${info}`);
      return (JSON.parse(info!) as { phonemodel?: string }).phonemodel || super.model;
    } catch {
      return super.model;
    }
  }
  override showLoading(percent: number): void {
    page.loadingView?.loading(percent);
  }
  override restart(): void {
    if (this.shell.reloadScripts) this.shell.reloadScripts(true);
    else super.restart();
  }
}

export let environment = new Environment();

/** The page's first script does this once, before anybody asks. */
export function findEnvironment(): void {
  const { nativeShell, miniGame } = page;
  environment = nativeShell ? new Native(nativeShell) : miniGame ? new MiniGame(miniGame) : new Environment();
}
