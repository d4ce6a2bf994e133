import type { RunParameters } from './RunParameters';

/** What the publisher's runtime tells the page. */
export interface PublisherEvent {
  action: string;
  result?: unknown;
}

/** A stage of the game's scripts that brings itself up when the loader asks for it. */
export interface GameStage {
  initGame(callBack?: () => void): void;
}
/** What the scripts after the first one bring. It stands here since a file of its own would be one more to wait for. */
export class LaterStage implements GameStage {
  static init = false;

  initGame(callBack?: () => void): void {
    (this.constructor as typeof LaterStage).init = true;
    callBack?.();
  }
}

/** Where a host keeps newer definitions of the game's classes. */
export interface HotReload {
  has(name: string, module: string): boolean;
  get(name: string): object;
}

/** What a mini-game container tells about the device. */
export type SystemInfo = Partial<Record<'brand' | 'model' | 'version' | 'system' | 'platform' | 'SDKVersion', string>>;
/** What a mini-game container offers. Any call may be missing. */
export interface MiniGameContainer {
  systemInfo?(): SystemInfo;
  /** Runs one of the scripts in `js/`, which stay beside the page: `message`, `Game`, `Game1`, `Game2` or `Game3`. */
  loadSubPackage?(name: string, done: () => void, failed: () => void): void;
  exitMiniProgram?(): void;
  /** Baidu's has ways of its own. */
  onBaidu?: boolean;
}
/** What the engine's native shell offers. */
export interface NativeShell {
  /** JSON, with the device's model as `phonemodel`. */
  deviceInfo?(): string;
  /** Starts all scripts anew. */
  reloadScripts?(all: boolean): void;
}

/** Where the page's scripts meet: names on the page's global scope. */
export interface PageGlobals {
  /** Parameters of this run, and those that the address and the platform table gave. */
  params: RunParameters;
  urlParams: RunParameters;
  /** The container's own idea of the page's address and channel. */
  OPEN_DATA?: { appurl?: string; channel?: string; shareurl?: string; qua?: { app?: string } };
  /** Set by the host where it isn't a browser. */
  miniGame?: MiniGameContainer;
  nativeShell?: NativeShell;
  /** The native shell's own cover while the game starts. */
  loadingView?: { loading(percent: number): void };
  /** How the container was opened, and what its next shared link will say. */
  onShowInfo?: { channel?: string; query?: string };
  /** Who shared the link that led the player into the container. */
  shareInfo?: { username?: string; playerId?: string; oldServer?: number };
  /** The container wants to know how far new players come, and since when this one waits. */
  showCheckSend170Point?: boolean;
  newPlayerShowTime?: number;
  hasloadVersion?: boolean;
  screenOrientation?: string;

  /** The page itself defines it, since its own button needs it before any script of ours runs. */
  renewScripts?(): Promise<unknown>;

  // published by the page's first script
  loadSingleScript(address: string, done?: () => void, isModule?: boolean): void;
  loadScript(addresses: string[], done?: () => void): void;
  removeLoading?(): void;
  hideLoading?(): void;
  showLoading?(): void;
  logMsg?(message: unknown): void;

  // published by the game's scripts
  game?: GameStage & { startLoginGame(shown: () => void): void; show(): void };
  game1?: GameStage;
  game2?: GameStage;
  game3?: GameStage;
  hotReload?: HotReload;
  /** Lines of the operator's language file, where there is one. */
  LG?: string[];
  /** The operator's back end knows this device as a slow one. */
  nxLowQuality?: boolean;
  /** Points that went out and points that were answered; loader and game share them. */
  hasSendPhpMap?: Record<string, boolean>;
  phpBackMap?: Record<string, boolean>;
}

/** The same in the browser and in Node. */
export const page = globalThis as unknown as PageGlobals;
