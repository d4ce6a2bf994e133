import { page } from '#core/run/globals';
import { type LoadKind, loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { LoaderEvent, loaderEvents } from './loaderEvents';

export interface GroupItem {
  url: string;
  type: LoadKind | 'script';
  tips?: string;
}
export interface Group {
  /** Taken from the end: the last one loads first. */
  list: GroupItem[];
  /** Runs once with the data of the item that came last. */
  caller?: (data?: unknown) => void;
  /** Runs when the group's turn comes, and may still add items. */
  addFn?: (group: Group) => void;
  /** The next group waits for `restart`. */
  stop?: boolean;
  tips?: string;
}

/** Loads the start's files one after another, group by group, and tells the loading screen how far it is. */
export class NxLoader {
  static readonly instance = new NxLoader();
  private loadList: Group[] = [];
  private curGrop?: Group;
  private isLoading = false;
  private maxCount = 0;
  private curLoadedCount = 0;

  add(group: Group): void {
    this.loadList.push(group);
    this.maxCount += Math.max(1, group.list.length);
  }
  clear(): void {
    this.maxCount = 0;
    this.curLoadedCount = 0;
    this.isLoading = false;
  }
  /** Goes on after this frame, so that a step can finish its own work first. */
  restart(): void {
    timer.callLater(this, this.next);
  }

  next(): void {
    if (this.isLoading) return;
    if (!this.curGrop) {
      this.curGrop = this.loadList.shift();
      if (!this.curGrop) return;
      const { list, tips = '', addFn } = this.curGrop;
      const planned = Math.max(1, list.length);
      loaderEvents.event(LoaderEvent.Tips, tips);
      addFn?.(this.curGrop);
      this.maxCount += Math.max(1, list.length) - planned;
      this.tellProgress();
    }
    this.isLoading = true;
    const item = this.curGrop.list.pop();
    if (!item) {
      this.onLoaded();
      return;
    }
    loaderEvents.event(LoaderEvent.Tips, item.tips ?? '');
    if (item.type === 'script') page.loadSingleScript(loader.formatURL(item.url), () => this.onLoaded());
    else void loader.load(item.url, item.type, 0).then((data) => this.onLoaded(data));
  }

  private onLoaded(data?: unknown): void {
    const group = this.curGrop;
    if (!group) return;
    this.isLoading = false;
    this.curLoadedCount++;
    if (group.list.length) this.next();
    else {
      this.curGrop = undefined;
      group.caller?.(data);
      if (!group.stop) this.next();
    }
    this.tellProgress();
  }
  private tellProgress(): void {
    loaderEvents.event(LoaderEvent.Progress, this.curLoadedCount, this.maxCount);
  }
}
