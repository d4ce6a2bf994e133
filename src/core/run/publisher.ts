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
  h5_certification?(): void;
  loginSuccess?(answer: unknown): void;
  getNotchScreenHeight?(): { notchSize: number } | undefined;
}

export interface Certification {
  code: number;
  data?: { is_authentication: boolean | string; is_adult: boolean | string; age: number | string };
}

export const runtime = (): PublisherRuntime | undefined =>
  (globalThis as { VelInterRuntime?: PublisherRuntime }).VelInterRuntime;

/** Some hosts show a bar of their own. */
export const korvaSdk = (): { loadingProgress?(percent: number): void } | undefined =>
  (globalThis as { korvaSdk?: { loadingProgress?(percent: number): void } }).korvaSdk;

/** Reports a step of the player to the publisher, which listens on the page. */
export function reportToPublisher(report: { action: string; base_data: unknown; extend_data: unknown }): void {
  dispatchEvent(Object.assign(new Event('VEL_QN_ANALYSIS_FROM_CP'), { data: report }));
}
