import { Lang } from '#core/config/Lang';
import { CommonUtil } from '#core/device/CommonUtil';
import { notices } from '#core/device/notices';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { pressed } from '#net/calls';
import { askedFor } from '#ui/views/manners';
import { moved } from '#ui/way';
import { PackageManager } from './PackageManager';
import { FAILED, PackageScreens } from './PackageScreens';

/** Milliseconds after which a screen counts as slow, and between two notices that say so. */
const SLOW = 2500;
const REMINDER = 7000;
const LOADING = '正在加载，请稍候...';

/** What opens a screen, once or for each of its news. */
type Opens = readonly (() => void)[];
interface Manner {
  /** Under which its manners are known. */
  key?: number;
  /** Asks for nothing but the screen: what was asked for before stays. */
  isBare?: boolean;
  failed?: () => void;
}

/** Screens that are asked for and not yet there: by key while their code is missing, then the views themselves. */
const coming = new Map<unknown, { opens: Opens }>();
let toldAt = Number.NEGATIVE_INFINITY;
/** Whoever would rather play on is asked again only when he presses something that can't come. */
let isOffered = false;

/** Whether this screen is on its way, or any. */
export const isComing = (screen?: unknown): boolean => (screen === undefined ? coming.size > 0 : coming.has(screen));
/** Nobody waits for it any more. */
export function forget(screen: unknown): void {
  if (coming.delete(screen)) moved();
}

/** Opens a screen as soon as the packages are there that it lacks. */
export function bring(
  screen: unknown,
  lacks: readonly PackNameEnum[],
  open: () => void,
  { key, isBare, failed }: Manner = {},
): void {
  const earlier = coming.get(screen);
  const opens = !earlier ? [open] : isBare ? earlier.opens : askedFor(key, earlier.opens, open);
  if (!lacks.length) {
    forget(screen);
    for (const each of opens) each();
  } else if (earlier) {
    earlier.opens = opens;
    // asking again shortens the wait for a retry
    lacks.forEach(PackageManager.load);
  } else void wait(screen, lacks, { opens }, failed);
}
/** Says so when it takes long or fails. */
async function wait(
  screen: unknown,
  lacks: readonly PackNameEnum[],
  own: { opens: Opens },
  failed?: () => void,
): Promise<void> {
  coming.set(screen, own);
  const isWanted = !!pressed();
  const slow = setInterval(() => {
    // one notice does for all screens that are on their way
    if (coming.get(screen) !== own || performance.now() - toldAt < REMINDER) return;
    toldAt = performance.now();
    notices.roll(Lang.get(LOADING));
  }, SLOW);
  const came = await Promise.all(lacks.map(PackageManager.load));
  clearInterval(slow);
  const isAwaited = coming.get(screen) === own;
  if (isAwaited) forget(screen);
  if (!coming.size) notices.end(Lang.get(LOADING));
  if (!isAwaited) return;
  if (came.every(Boolean)) {
    for (const each of own.opens) each();
    return;
  }
  // a resident view must always work
  const why = lacks.map(PackageScreens.whyLost).find(Boolean) ?? (lacks.some(PackageManager.isResident) && FAILED);
  if (why && (isWanted || !isOffered)) {
    isOffered = true;
    notices.ask(Lang.get(why), Lang.get('重新进入'), CommonUtil.reloadJS);
  } else notices.roll(Lang.get('界面加载失败，请检查网络后重试'));
  failed?.();
}
