import { type MiniGameContainer, type NativeShell, page } from './globals';

/**
 * What surrounds the client: a page in a browser, which containers and the native shell differ from in some ways. Callers
 * ask it for what they need, not where they are.
 */
export class Environment {
  /** The operator has rules of its own for mini-games: what they may sell, show and draw. */
  readonly isMiniGame: boolean = false;
  /** Keeps the client's files itself, so that their addresses carry no versions. */
  readonly isNative: boolean = false;
  readonly sounds: { readonly folder: string; readonly format: string } = { folder: 'assets/audio', format: '.mp3' };

  /** Lets only secure connections out. */
  get isSecure(): boolean {
    return globalThis.location?.protocol === 'https:';
  }
  /** Where the player found the game. */
  get channel(): string {
    return page.onShowInfo?.channel ?? '';
  }
  /** The device's model, if the host tells it. */
  get model(): string | undefined {
    return /;\s([^;]+?)\sBuild/i.exec(navigator.userAgent)?.[1];
  }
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
  override get isSecure(): boolean {
    return true;
  }
  override get model(): string | undefined {
    try {
      return this.container.systemInfo!().model;
    } catch {
      console.error('获取机型失败！');
      return undefined;
    }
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
    const info = this.shell.deviceInfo();
    if (page.params?.showDevice) alert(`设备信息${info}`);
    return (JSON.parse(info) as { phonemodel?: string }).phonemodel || super.model;
  }
  override restart(): void {
    this.shell.reloadScripts(true);
  }
}

export let environment = new Environment();

/** The page's first script does this once, before anybody asks. */
export function findEnvironment(): void {
  const { nativeShell, miniGame } = page;
  environment = nativeShell ? new Native(nativeShell) : miniGame ? new MiniGame(miniGame) : new Environment();
}
