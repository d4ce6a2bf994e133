import type { PublisherEvent } from './globals';

/** From the page's address everything comes as text. */
type Numeric = number | string;

/**
 * What the scripts know about this run of the game. It is filled at the start, from defaults, the page's address, the
 * operator's settings; loader and game add what they learn.
 */
export interface KnownParameters {
  // ---- the page and its content
  /** Shows errors at once, and loads everything from beside the page. */
  isDebug: boolean;
  /** Opens the testers' tools in the game. */
  showMiaoSha: boolean;
  /** Milliseconds at which the page was opened. */
  startTime: Numeric;
  /** Version that the addresses of content carry, and the one that the chosen server really has. */
  fileVersion: string;
  gameVersion: string;
  /** What follows the addresses of scripts, and of the panels that must fit them from the start. */
  scriptVersion: string;
  /** What the page's own folder held when the page was opened; absent if it didn't say. */
  pageVersion: string;
  /** The same for the chosen server's content when the player entered. */
  contentVersion: string;
  /** What protocol, tables and panels the scripts were built for; nothing while they run from their sources. */
  format: string;
  /** Where the content server begins, and where the chosen server's content and the login screen's pictures lie. */
  cdnPath: string;
  assetsUrl: string;
  preloadUrl: string;
  isUnCompressBinary: boolean;

  // ---- platform
  gameName: string;
  platform: string;
  kolt_pid: string;
  platform_pid: string;
  via: string;
  pf: string;
  /** 1 for a build under review by an app store. */
  kolt_verify: Numeric;
  /** A build under review by the licensing office. */
  isBanShu: boolean;
  gameIsTest: boolean;
  openIssm: Numeric | boolean;
  forceCloseIssm: boolean;

  // ---- the player's account at the publisher
  accid: string;
  qn_user_id: string;
  qn_token: string;
  qn_game_id: string;
  qn_channel_id: string;
  qn_game_channel_id: string;
  qn_time: number;
  qn_l_h5_sign: string;
  my_sign: string;
  server_sign: string;
  QNSDKHasInit: boolean;
  QNSDKHasLogin: boolean;
  /** Events of the publisher, the oldest first, and who takes them at once. */
  VEL_EVENTS: PublisherEvent[];
  QN_EventHandle: (event: PublisherEvent) => void;

  // ---- server and role
  /** A login server as host:port, instead of the operator's list. */
  host: string;
  server_id: Numeric;
  server_name: string;
  serverUrl: string;
  loginIP: string;
  gateHost: string;
  gatePort: Numeric;
  server_token: string;
  proxy_id: Numeric;
  player_Id: Numeric;
  /** The role was made during this run. */
  isFirstLogin: Numeric;
  roleName: string;
  roleLevel: number;
  roleVipLevel: number;
  roleCombat: number;
  roleCareer: number;
  careerLevel: number;
  /** Seconds at which the role was made, and at which it last rose. */
  createDt: number;
  levelDt: number;

  // ---- device and quality
  iphoneType: string;
  sdkDeviceInfo: string;
  low3dRes: boolean;
  /** Sets of 3D files that the operator has besides the usual one, as Low,Ios,IosLow. */
  sets3d: string;
  /** Switched off, 3D files come as text from `assets3d`, a folder that the build doesn't make. */
  use3dData: boolean;
  bloom: boolean;
  openCompressTex: boolean;
  /** Effects on presses, rows and other parts of screens. */
  openUIEffect: boolean;

  // ---- purchases
  closeRecharge: boolean;
  closecz: boolean;
  closeRechargeType: Numeric;

  /** Reports nothing to the operator. */
  notSendPhp: boolean;
}

/** The address and the operator's table may hold others. They are kept for code that asks for them. */
export type RunParameters = Partial<KnownParameters> & Record<string, unknown>;
export type ParameterName = keyof KnownParameters | (string & {});
