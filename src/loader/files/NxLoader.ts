import { environment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint } from '#core/run/PhpPoint';
import { type LoadKind, loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { scriptAddress } from './assetAddress';

export interface GroupItem {
  url: string;
  /** 'module' is one of our scripts, 'script' a foreign one, 'wxscript' a package of a mini-game's container. */
  type: LoadKind | 'module' | 'script' | 'wxscript';
  tips?: string;
}
export interface Group {
  /** Taken from the end: the last one comes first. */
  list: GroupItem[];
  /** Called once, with the data of the item that arrived last. */
  caller?: (data?: unknown) => void;
  /** Runs when the group's turn comes, and may still add items. */
  addFn?: (group: Group) => void;
  /** The next group waits for `restart`. */
  stop?: boolean;
  tips?: string;
  /** Builds under review don't show what it loads. */
  isQuiet?: boolean;
}

/** The bar of a step that can't be measured stops here. If it crept on, nobody would notice that loading hangs. */
const NEARLY = 0.95;
/** So many packages of a container may fail before the player is told. */
const MOST_FAILURES = 5;

/** Loads the start's files one after another, group by group, and reports the progress to the loading screen. */
export class NxLoader {
  static readonly instance = new NxLoader();
  private loadList: Group[] = [];
  private curGrop?: Group;
  private isLoading = false;
  private failures = 0;
  /** Groups since the last `clear`; the one in progress counts by its items, as far as they have arrived. */
  private maxCount = 0;
  private curLoadedCount = 0;
  private arriving = new Map<GroupItem, (share: number) => void>();

  add(group: Group): void {
    this.loadList.push(group);
    this.maxCount++;
  }
  clear(): void {
    timer.clearAll(this);
    this.maxCount = this.loadList.length;
    this.curLoadedCount = 0;
    this.isLoading = false;
  }
  /**
   * Loads a file besides the groups; it counts for the progress like one of them. Starts when the returned function is
   * called.
   */
  accompany(url: string, type: LoadKind): () => void {
    this.maxCount++;
    return () => {
      const count = this.counter(1);
      void loader.load(url, type, 0, count).then(() => count(1));
    };
  }
  /** A last step without a measurable end: the bar approaches its end more and more slowly. */
  approach(): () => void {
    this.maxCount++;
    return () => {
      const count = this.counter(1);
      let share = 0;
      const step = (): void => {
        share += (1 - share) / 20;
        count(share);
        if (share > NEARLY) timer.clear(this, step);
      };
      timer.loop(100, this, step);
    };
  }
  /** Continues after this frame, so that a step can finish first. */
  restart(): void {
    timer.callLater(this, this.next);
  }

  next(): void {
    if (this.isLoading) return;
    const group = this.curGrop ?? this.begin();
    if (!group) return;
    this.isLoading = true;
    const item = group.list.pop();
    if (!item) {
      this.onLoaded();
      return;
    }
    this.tell(group.isQuiet && Paramas.isIOSAudit ? '' : item.tips);
    const done = (data?: unknown): void => {
      this.arriving.get(item)?.(1);
      this.onLoaded(data);
    };
    if (item.type === 'module') page.loadSingleScript(scriptAddress(item.url), () => done());
    else if (item.type === 'script') page.loadSingleScript(loader.formatURL(item.url), () => done(), false);
    else if (item.type === 'wxscript') this.loadPackage(item.url, done);
    else {
      page.logMsg?.(Paramas.isIOSAudit ? '' : `加载资源：${loader.formatURL(item.url)}`);
      void loader.load(item.url, item.type, 0, this.arriving.get(item)).then(done);
    }
  }
  private loadPackage(name: string, done: () => void): void {
    const arrived = (): void => {
      page.logMsg?.(`${name}加载完成：${Date.now()}`);
      done();
    };
    environment.loadSubPackage!(name, arrived, () => {
      if (++this.failures <= MOST_FAILURES) {
        this.loadPackage(name, done);
        return;
      }
      PhpPoint.logError(`多次加载分包失败：${name}`);
      loaderEvents.event(LoaderEvent.Tips, '加载失败,请重启游戏!!!');
    });
  }

  private begin(): Group | undefined {
    const group = this.loadList.shift();
    if (!group) return undefined;
    this.curGrop = group;
    this.tell(group.tips);
    group.addFn?.(group);
    this.arriving = new Map(group.list.map((item) => [item, this.counter(1 / group.list.length)]));
    this.tellProgress();
    return group;
  }
  private onLoaded(data?: unknown): void {
    const group = this.curGrop;
    if (!group) return;
    this.isLoading = false;
    if (group.list.length) this.next();
    else {
      this.curGrop = undefined;
      if (!this.arriving.size) this.curLoadedCount++;
      group.caller?.(data);
      if (!group.stop) this.next();
    }
    this.tellProgress();
  }

  private tell(tips = ''): void {
    loaderEvents.event(LoaderEvent.Tips, tips);
  }
  /** Counts the progress of something, up to its weight. */
  private counter(weight: number): (share: number) => void {
    let counted = 0;
    return (share) => {
      // a file that is loaded again doesn't lower the progress
      if (share <= counted) return;
      this.curLoadedCount += (share - counted) * weight;
      counted = share;
      this.tellProgress();
    };
  }
  private tellProgress(): void {
    // the last step completes it, since fractions may not add up to 1
    loaderEvents.event(LoaderEvent.Progress, Number(this.curLoadedCount.toFixed(6)), this.maxCount);
  }
}
