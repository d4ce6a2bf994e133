import { environment } from './environment';

/** What the publisher's runtime offers, as far as the loader uses it. Any part may be missing. */
export interface PublisherRuntime {
  quarn_init?(done: (answer: { ret: number }) => void, options: unknown): void;
  h5_get_device?(done: (device: Record<string, unknown>) => void): void;
  h5_login?(done: (answer: { ret: number; content?: Record<string, unknown> }) => void): void;
  h5_logout?(who: { user_id: string; token: string }, done: (answer?: { ret: number }) => void): void;
  check_h5_logout?(): boolean;
  check_h5_page_load_finished?(): boolean;
  h5_page_load_finished?(): void;
  h5_get_certification_info?(done: (answer?: Certification) => void): void;
  check_h5_certification?(): boolean;
  h5_certification?(done?: (answer: unknown) => void): unknown;
  loginSuccess?(answer: unknown): void;
  cp_notify_quarn?(report: PlayerReport): void;
  getNotchScreenHeight?(): { notchSize: number } | undefined;

  check_h5_share?(): { share_type?: number } | false;
  h5_share?(card?: { shareinfo: { title: string; qzone_img_url: string } }, done?: () => void): void;
  check_h5_follow?(): boolean;
  h5_follow?(): void;
  check_h5_desktop?(): boolean;
  h5_desktop?(first: string, second: string): void;
  check_h5_flaunt?(): boolean;
  h5_flaunt?(friend: string, type: string, content: string, done: (answer?: { ret: number }) => void): void;
  h5_getRealUrl?(): string;
  h5_config?: { config?: { client?: unknown } };
  check_h5_getFriends?(): boolean;
  h5_getFriends?(done: (answer?: { ret: number; content: unknown[] }) => void): void;
  user_send_sms?(done: (answer: unknown) => void, mobile: string): void;
  user_mobile_bind?(done: (answer: unknown) => void, mobile: string, captcha: string): void;
  check_mobile_bind?(done: (answer: unknown) => void): void;
  h5_get_balance?(done: (answer?: { content: unknown }) => void): void;
  check_h5_balance?(): boolean;
  h5_balance?(done: (answer: unknown) => void): void;
  check_h5_pay?(): { can_pay: boolean | number };
  h5_pay?(order: unknown, extra: unknown, signature: unknown, done: () => void): void;
}

export interface PlayerReport {
  action: string;
  base_data: unknown;
  extend_data: unknown;
}

export interface Certification {
  code: number;
  data?: { is_authentication: boolean | string; is_adult: boolean | string; age: number | string };
}

export const runtime = (): PublisherRuntime | undefined =>
  (globalThis as { VelInterRuntime?: PublisherRuntime }).VelInterRuntime;

/** So many milliseconds may a sign-out take: a publisher who doesn't answer keeps nobody. */
const PATIENCE = 10_000;
/** Signs out at the publisher, if it offers that. `done` may be called twice, by a late answer. */
export function signOut(user_id: string, token: string, done: (answer?: { ret: number }) => void): void {
  const sdk = runtime();
  if (!sdk?.h5_logout) {
    done();
    return;
  }
  const late = setTimeout(done, PATIENCE);
  sdk.h5_logout({ user_id, token }, (answer) => {
    clearTimeout(late);
    done(answer);
  });
}

/** Some hosts show their own top bar, and have their own pages for account matters. */
export interface HostSdk {
  loadingProgress?(percent: number): void;
  doExtraAction?(name: string, data: unknown, done: () => void): void;
}
export const korvaSdk = (): HostSdk | undefined => (globalThis as { korvaSdk?: HostSdk }).korvaSdk;

/** How the publisher knows player and game. */
export const publisherConfig = (): { user_id: string; game_key: string } | undefined =>
  (globalThis as { VEL?: { h5_config?: { qn_config?: { user_id: string; game_key: string } } } }).VEL?.h5_config
    ?.qn_config;

/** Reports a step of the player to the publisher, which listens on the page; mini-games have no page. */
export function reportToPublisher(report: PlayerReport): void {
  if (environment.isMiniGame) runtime()?.cp_notify_quarn?.(report);
  else dispatchEvent(Object.assign(new Event('VEL_QN_ANALYSIS_FROM_CP'), { data: report }));
}
