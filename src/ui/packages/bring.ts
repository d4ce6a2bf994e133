import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { startAnew } from '#core/run/startAnew';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { pressed } from '#net/calls';
import { mannersOf } from '#ui/views/manners';
import { end, forget, isComing, setOut, type Way, wayTo } from '#ui/way';
import { PackageManager } from './PackageManager';
import { FAILED, PackageScreens } from './PackageScreens';

/** Milliseconds after which a screen counts as slow, and between two notices that say so. */
const SLOW = 2500;
const REMINDER = 7000;
const LOADING = '正在加载，请稍候...';

let toldAt = Number.NEGATIVE_INFINITY;
/** Whoever would rather play on is asked again only when he presses something that can't come. */
let isOffered = false;

interface Request extends Way {
  arrive(): void;
  /** Under which its manners are known. */
  key?: number;
  /** Asks for nothing but the screen. */
  isBare?: boolean;
}

/** Opens a screen as soon as the packages are there that it lacks. */
export function bring(screen: unknown, lacks: readonly PackNameEnum[], { key, isBare, arrive, fail }: Request): void {
  const way = wayTo(screen);
  const before = way?.arrive;
  const open = (): void => {
    // the player may have pressed the next hero meanwhile, or the same button once more
    if (isBare || mannersOf(key).tellsAll) before?.();
    if (!isBare || !before) arrive();
  };
  if (!lacks.length) {
    forget(screen);
    open();
  } else if (way) {
    way.arrive = open;
    // asking again shortens the wait for a retry
    lacks.forEach(PackageManager.load);
  } else void load(screen, lacks, { arrive: open, fail });
}
/** Says so when it takes long or fails. */
async function load(screen: unknown, lacks: readonly PackNameEnum[], way: Way): Promise<void> {
  setOut(screen, way);
  const isWanted = !!pressed();
  const slow = setInterval(() => {
    // one notice does for all screens that are on their way
    if (wayTo(screen) !== way || performance.now() - toldAt < REMINDER) return;
    toldAt = performance.now();
    notices.roll(Lang.get(LOADING));
  }, SLOW);
  const came = await Promise.all(lacks.map(PackageManager.load));
  clearInterval(slow);
  const isThere = came.every(Boolean);
  if (!isThere && wayTo(screen) === way) tellLost(lacks, isWanted);
  end(screen, way, isThere);
  if (!isComing()) notices.end(Lang.get(LOADING));
}
function tellLost(lacks: readonly PackNameEnum[], isWanted: boolean): void {
  // a resident view must always work
  const why = lacks.map(PackageScreens.whyLost).find(Boolean) ?? (lacks.some(PackageManager.isResident) && FAILED);
  if (why && (isWanted || !isOffered)) {
    isOffered = true;
    notices.ask(Lang.get(why), Lang.get('重新进入'), startAnew);
  } else notices.roll(Lang.get('界面加载失败，请检查网络后重试'));
}
