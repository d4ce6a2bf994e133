import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { timer } from '#engine/stage/Timer';
import type { SPlayerDressShow } from '#protocol/player';
import { DressType } from './DressType';

declare module '#core/cache/Cache' {
  interface Caches {
    playerZone: PlayerZoneCache;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** Something new can be worn, or its red dot was seen. */
    [LocalEventName.PlayerZoneActiveDressShowSuccess]: [id?: number];
  }
}

/** The picture of a thing to wear. */
export const dressUrl = ({ type, icon }: DressShowRow): string =>
  type === DressType.Avatar ? URLManager.getIconHeroUrl(icon) : URLManager.getDressIconUrl(type, `${icon}.png`);

/** Avatars, frames, titles and medals of the player, and the right to write on their board. */
export class PlayerZoneCache extends CacheBase {
  playerDressShow?: SPlayerDressShow;
  /** Who may leave a message: everybody, friends, nobody. */
  msgPermission = 0;
  /** New since the game began, and not looked at. */
  private readonly fresh = new Set<number>();
  private pause = 0;

  getDressIdByType(type: DressType): number {
    return this.playerDressShow?.equipMap[type] ?? 0;
  }
  getWorn(type: DressType): DressShowRow | undefined {
    return dressShowTable.get(this.getDressIdByType(type));
  }
  get dressedMedals(): readonly number[] {
    return this.playerDressShow?.medalEquip ?? [];
  }
  /** Medals count from level 1 on. */
  get medalLevel(): number {
    return this.playerDressShow?.medalLevel || 1;
  }
  isDressed({ id, type }: DressShowRow): boolean {
    return type === DressType.Medal ? this.dressedMedals.includes(id) : this.getDressIdByType(type) === id;
  }
  isCanDress(id: number): boolean {
    return id in (this.playerDressShow?.activeMap ?? {});
  }
  getActivedDressShows(type: DressType): DressShowRow[] {
    return Object.keys(this.playerDressShow?.activeMap ?? {})
      .map(Number)
      .sort((a, b) => a - b)
      .map((id) => dressShowTable.get(id))
      .filter((row) => row?.type === type) as DressShowRow[];
  }
  updateDress(type: DressType, id: number): void {
    if (this.playerDressShow) this.playerDressShow.equipMap[type] = id;
  }

  // ---- what is new

  /** The first record after the start lists old things, so nothing in it is new. */
  replace(told: SPlayerDressShow): void {
    const before = this.playerDressShow?.activeMap;
    this.playerDressShow = told;
    const come = before ? Object.keys(told.activeMap).filter((id) => !(id in before)) : [];
    for (const id of come) {
      this.fresh.add(Number(id));
      Dispatcher.raise(LocalEventName.PlayerZoneActiveDressShowSuccess, Number(id));
    }
  }
  isFresh(id: number): boolean {
    return this.fresh.has(id);
  }
  hasFresh(type: DressType): boolean {
    return [...this.fresh].some((id) => dressShowTable.get(id)?.type === type);
  }
  checkRedTip(): number {
    return this.fresh.size ? 1 : 0;
  }
  /** Seeing one new avatar marks them all as seen. */
  see({ id, type }: DressShowRow): void {
    if (!this.fresh.delete(id)) return;
    if (type === DressType.Avatar)
      for (const each of this.fresh) if (dressShowTable.get(each)?.type === type) this.fresh.delete(each);
    Dispatcher.raise(LocalEventName.PlayerZoneActiveDressShowSuccess);
  }

  // ---- messages

  /** Seconds until the player may leave the next message. */
  get msgLefttime(): number {
    return this.pause;
  }
  set msgLefttime(seconds: number) {
    timer.clear(this, this.countDown);
    this.pause = Math.max(0, seconds);
    if (this.pause) timer.loop(1000, this, this.countDown);
  }
  private countDown(): void {
    if (--this.pause <= 0) timer.clear(this, this.countDown);
  }
}
