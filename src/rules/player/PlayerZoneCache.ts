import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { ClockManager } from '#core/time/ClockManager';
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
  /** Unlocked by items since the game began, and not looked at; faces that came with a hero stand apart. */
  private readonly activeDressShowRedTipIds = new Set<number>();
  private readonly activeAvatarRedTipIds = new Set<number>();
  private pause = 0;

  getDressIdByType(type: DressType): number {
    return this.playerDressShow?.equipMap[type] ?? 0;
  }
  getDressIconUrlByType(type: DressType): string {
    const worn = dressShowTable.get(this.getDressIdByType(type));
    return worn ? dressUrl(worn) : '';
  }
  get dressedMedals(): readonly number[] {
    return this.playerDressShow?.medalEquip ?? [];
  }
  /** 0 before the first medal. */
  get medalLevel(): number {
    return this.playerDressShow?.medalLevel ?? 0;
  }
  /** `skin` asks about a companion: one of them has no row. */
  isDressed(id: number, skin = false): boolean {
    const type = skin ? DressType.Companion : dressShowTable.get(id)?.type;
    return !!type && this.getDressIdByType(type) === id;
  }
  isDressedMedal(id: number): boolean {
    return this.dressedMedals.includes(id);
  }
  isCanDress(id: number): boolean {
    return id in (this.playerDressShow?.activeMap ?? {});
  }
  /** Owned for good: another one of it changes nothing. Frames that are lent stay longer. */
  isKept(id: number): boolean {
    return this.isCanDress(id) && !dressShowTable.get(id)?.hours;
  }
  getActivedDressShows(type: DressType): DressShowRow[] {
    return Object.keys(this.playerDressShow?.activeMap ?? {})
      .map(Number)
      .sort((a, b) => a - b)
      .map((id) => dressShowTable.get(id))
      .filter((row) => row?.type === type) as DressShowRow[];
  }
  updateDress(id: number, type = dressShowTable.get(id)?.type): void {
    if (this.playerDressShow && type) this.playerDressShow.equipMap[type] = id;
  }

  // ---- what is new

  /** The player owns this hero for the first time, and with it its face. */
  heroCame(heroId: number): void {
    const avatar = dressShowTable.where({ heroId }).find(({ type }) => type === DressType.Avatar);
    if (avatar) this.tellOf(avatar.id, this.activeAvatarRedTipIds);
  }
  /** The player has used an item that holds something to wear. Faces, medals and companions are put on at once. */
  activate(id: number): void {
    const type = dressShowTable.get(id)?.type;
    if (type !== DressType.Frame && type !== DressType.Title && type !== DressType.Background) this.updateDress(id);
    this.addToActiveMap(id);
    this.tellOf(id, this.activeDressShowRedTipIds);
  }
  private addToActiveMap(id: number): void {
    if (this.playerDressShow) this.playerDressShow.activeMap[id] = ClockManager.inst.nowMillisecond;
  }
  private tellOf(id: number, news: Set<number>): void {
    news.add(id);
    Dispatcher.raise(LocalEventName.PlayerZoneActiveDressShowSuccess, id);
  }
  checkDressShowItemRedTip(id: number): boolean {
    return this.activeDressShowRedTipIds.has(id) || this.activeAvatarRedTipIds.has(id);
  }
  /** For the tab of a type. A new hero's face lights only itself. */
  checkDressShowRedTip(type: DressType): boolean {
    return [...this.activeDressShowRedTipIds].some((id) => dressShowTable.get(id)?.type === type);
  }
  checkRedTip(): number {
    return this.activeDressShowRedTipIds.size || this.activeAvatarRedTipIds.size ? 1 : 0;
  }
  /** Seeing the face of one new hero marks those of all as seen. */
  see({ id }: DressShowRow): void {
    const isNew = this.checkDressShowItemRedTip(id);
    if (this.activeAvatarRedTipIds.has(id)) this.activeAvatarRedTipIds.clear();
    this.activeDressShowRedTipIds.delete(id);
    if (isNew) Dispatcher.raise(LocalEventName.PlayerZoneActiveDressShowSuccess);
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
