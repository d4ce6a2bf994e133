import { environment } from './environment';
import { page } from './globals';
import { runtime } from './publisher';
import type { KnownParameters, ParameterName, RunParameters } from './RunParameters';

const DAY = 86_400_000;

/** The parameters of this run, read and written by name; what was never set is absent. */
export class Paramas {
  private static isOldIphone?: boolean;

  static get all(): RunParameters {
    page.params ??= {};
    return page.params;
  }
  static getParam<Name extends keyof KnownParameters>(name: Name): KnownParameters[Name] | undefined;
  static getParam<T = string>(name: string): T | undefined;
  static getParam(name: string): unknown {
    return Paramas.all[name];
  }
  static text(name: ParameterName): string {
    return String(Paramas.all[name] ?? '');
  }
  static number(name: ParameterName): number {
    return Number(Paramas.all[name] ?? 0) || 0;
  }
  static setParam(name: ParameterName, value: unknown): void {
    (Paramas.all as Record<string, unknown>)[name] = value;
  }

  static get isDebug(): boolean {
    return !!Paramas.getParam('isDebug');
  }
  static get platform(): string {
    return Paramas.text('platform');
  }
  /** The publisher's name for the player; the account where it gave none. */
  static get qn_user_id(): string {
    return Paramas.text('qn_user_id') || Paramas.text('accid');
  }
  /** The channel that the game names: builds under review by the licensing office have their own. The loader names the real one. */
  static get qn_game_channel_id(): string {
    return Paramas.getParam('isBanShu') ? '9999' : Paramas.text('qn_game_channel_id');
  }
  /** Where this channel's players find the client for the desktop. */
  static get microClientUrl(): string {
    return Paramas.getParam<Record<string, string>>('microClientUrl')?.[Paramas.qn_game_channel_id] ?? '';
  }
  static get wxGZH(): boolean {
    return [Paramas.getParam('wxGZH'), Paramas.isDebug, Paramas.getParam('showMiaoSha')].includes(true);
  }
  static get isXiaoPu(): boolean {
    return Paramas.text('serverUrl') === 'kolt_xiaopu';
  }
  static get isDapu(): boolean {
    return ['kolt_dapu', 'kolt_temp'].includes(Paramas.text('serverUrl'));
  }

  /** Real-name rules: 0 off, 2 and 3 bind minors in the game, 3 also checks strictly at the login. */
  static get openIssm(): number {
    return Paramas.getParam('forceCloseIssm') ? 0 : Number.parseInt(Paramas.text('openIssm'), 10) || 0;
  }
  static get isIssmStrict(): boolean {
    return Paramas.openIssm === 3;
  }
  /** A build under review by an app store: it shows less. */
  static get isIOSAudit(): boolean {
    return Paramas.number('kolt_verify') === 1 && !environment.isMiniGame;
  }
  /** The same for a mini-game: the version that the container's operator reviews is this one. */
  static get isWXAuditting(): boolean {
    // one is a number of the operator's table, the other comes as text with the address
    return environment.isMiniGame && Paramas.text('cdnAuditVersion') === Paramas.text('auditVersion');
  }

  /** How purchases are closed in mini-games: 1 on iOS until a career level, 2 as the publisher says, 3 by `wx_recharge`. */
  static get closeRechargeType(): number {
    return Paramas.number('closeRechargeType');
  }
  static get IOSOpenRechargeCareerLevel(): number {
    return Paramas.number('IOSOpenRechargeCareerLevel') || 4;
  }
  static get roleCareerLevel(): number {
    return Paramas.number('careerLevel');
  }
  static set roleCareerLevel(level: number) {
    Paramas.setParam('careerLevel', level);
  }
  /** Mini-games sell to those who have played for a while, also on iOS. */
  static get isSoldOnIOS(): boolean {
    return environment.isMiniGame && Paramas.roleCareerLevel >= Paramas.IOSOpenRechargeCareerLevel;
  }
  /** Purchases are closed for this player. */
  static get closeRecharge(): boolean {
    const { closeRechargeType: type, isIOS } = Paramas;
    if (environment.isMiniGame) {
      if (Paramas.isWXAuditting && Paramas.getParam('auditCloseRecharge')) return true;
      if (type === 1 && isIOS && !Paramas.isSoldOnIOS) return true;
      if (type === 2) return !Paramas.canPay;
      if (type === 3 && (isIOS ? [1, 3] : [3]).includes(Paramas.number('wx_recharge'))) return true;
    } else if (isIOS && Paramas.text('kolt_style') === 'qnqd') return true;
    return !!(Paramas.getParam('closeRecharge') || Paramas.getParam('closecz'));
  }
  /** Nothing may even speak of the currency that is sold. */
  static get closeYuanBaoRelated(): boolean {
    return environment.isMiniGame && Paramas.closeRechargeType === 2 && !Paramas.canPay;
  }
  /** Without the publisher nobody can. One that isn't asked forbids nothing. */
  private static get canPay(): boolean {
    const publisher = runtime();
    return !!(publisher && (publisher.check_h5_pay?.().can_pay ?? true));
  }
  /** Groups of players to whom the operator makes offers of their own. */
  static get firstRechargeGroup(): number {
    return Number.parseInt(Paramas.text('firstRechargeGroup'), 10);
  }
  static get rechargeGroup(): number {
    return Number.parseInt(Paramas.text('rechargeGroup'), 10);
  }
  static get platformInfo(): string {
    const info = Paramas.getParam<unknown>('platformInfo');
    return typeof info === 'string' ? info : '';
  }

  static get isData2(): boolean {
    return !!Paramas.getParam('isData2');
  }
  static set isData2(value: unknown) {
    Paramas.setParam('isData2', ['1', 1, true].includes(value as string));
  }
  /** Folder of the configuration's data files. */
  static get dataFoler(): string {
    return Paramas.isData2 ? 'assets/data2/zip/' : 'assets/data/zip/';
  }

  // ---- what the operator sets for single channels and platforms
  private static get places(): string[] {
    return [Paramas.text('qn_game_channel_id'), Paramas.text('platform_pid')].filter(Boolean);
  }
  /** Whether a list names this channel or platform, or a map has it switched on. */
  static isPlatformCfg(name: string): boolean {
    const set = Paramas.getParam<string | string[] | Record<string, unknown>>(name);
    if (!set) return false;
    const isListed = typeof set === 'string' || Array.isArray(set);
    return Paramas.places.some((place) => (isListed ? set.includes(place) : set[place] === true));
  }
  /** What a map holds for this channel, else for this platform. */
  static getPlatformCfg<T>(name: string): T | undefined {
    const set = Paramas.getParam<Record<string, T>>(name) ?? {};
    return Paramas.places.map((place) => set[place]).find((entry) => entry !== undefined);
  }
  /** Builds under review keep the usual picture. */
  static getTempLoadingBg(): string | undefined {
    return !Paramas.isIOSAudit && Paramas.isPlatformCfg('changeLoadingBg')
      ? Paramas.getParam('loadingbgTmp')
      : undefined;
  }
  /** The operator's own picture behind the loading screen, if there is one. */
  static get loadingbg(): string | undefined {
    return Paramas.getTempLoadingBg() ?? Paramas.getParam('loadingbg');
  }

  /** The server's days so far, from the seconds at which it opened: its first day is 1; 0 when that isn't known. */
  static get serverOpenDay(): number {
    const opened = Paramas.number('serverTime');
    return opened && Math.ceil((Date.now() + 1 - new Date(opened * 1000).setHours(0, 0, 0, 0)) / DAY);
  }

  // ---- quality
  static get low3dRes(): boolean {
    return !!Paramas.getParam('low3dRes');
  }
  static set low3dRes(value: boolean) {
    Paramas.setParam('low3dRes', value);
  }
  static get use3dData(): boolean {
    return Paramas.getParam<boolean>('use3dData') !== false;
  }
  static get bloom(): boolean {
    return !!Paramas.getParam('bloom');
  }
  static set bloom(value: boolean) {
    Paramas.setParam('bloom', value);
  }
  static get openUIEffect(): boolean {
    return !!Paramas.getParam('openUIEffect');
  }
  static get openCompressTex(): boolean {
    return !!Paramas.getParam('openCompressTex');
  }

  // ---- device
  static get isIOS(): boolean {
    return /iPhone|iPad|iPod/.test(navigator.userAgent);
  }
  static get isAndroid(): boolean {
    return /Android/.test(navigator.userAgent);
  }
  static get isPC(): boolean {
    return !Paramas.isIOS && !Paramas.isAndroid;
  }
  static get isHighQuality(): boolean {
    return !Paramas.isLowRendering;
  }
  static get isLowRendering(): boolean {
    return Paramas.isIOS || environment.isMiniGame;
  }
  static get isXiaoMi8(): boolean {
    return Paramas.text('iphoneType').includes('MI 8');
  }
  static get isOppoR15(): boolean {
    return Paramas.text('iphoneType') === 'PACM00';
  }
  static get isOppoA5(): boolean {
    return Paramas.text('iphoneType') === 'PBAM00';
  }
  /** As the model was known when somebody first asked. */
  static get isIphone6sPlus(): boolean {
    Paramas.isOldIphone ??= ['iPhone 6s Plus', 'iPhone 6', 'iPhone 6p', 'iPhone SE'].includes(
      Paramas.text('iphoneType'),
    );
    return Paramas.isOldIphone;
  }
}
