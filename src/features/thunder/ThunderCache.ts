import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import type { SHeroLife } from '#protocol/pvp';
import type { SThunderInfo, SThunderPoint } from '#protocol/thunder';
import { CopyConfig, USUAL_MAP } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { canStepTo, Fighter, FLOORS, ThunderEvent, type ThunderPlace } from '#rules/copies/thunder';
import { HeroItemData, HeroItemLabel } from '#rules/heroes/HeroItemData';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownKey } from '#rules/player/ownKey';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const PLACES = 'thunderPlaces';

const isSame = (a: ThunderPlace, b: ThunderPlace): boolean => a.point === b.point && a.index === b.index;
export const kindOf = ({ eventId }: SThunderPoint): number => copyThunderEventTable.get(eventId)?.kind ?? 0;
export const isGuard = (kind: number): boolean => kind >= ThunderEvent.Guard;
export const fighterOf = ({ isEmploy }: HeroItemData): Fighter => (isEmploy ? Fighter.Hired : Fighter.Own);
/** The key under which the server stores a hero of the run. */
export function keyOfHero(hero: HeroItemData): Identity12 {
  const { proxy = 0, server = 0, id = 0 } = Cache.role.entityId ?? {};
  return new Identity12(fighterOf(hero), proxy, server, id, hero.roleId);
}
const lifeKey = (roleId: number, type: Fighter): string => `${type}-${roleId}`;

/** The run through the three floors, as the server sent it last. */
export class ThunderCache extends CacheBase {
  thunderInfo?: SThunderInfo;
  /** The life of all heroes who were seen in the run. Own and hired heroes may have the same number. */
  private readonly lives = new Map<string, SHeroLife>();
  /** Whose life the server has told last. */
  private told: readonly SHeroLife[] = [];
  /** When the run ends whose lives these are. */
  private livesEnd?: number;
  /** Combat power of the hired heroes, by role; that of own heroes is known already. */
  readonly hiredCombat = new Map<number, number>();
  /** Skills left by beaten guards, from which the player can choose. */
  skills: readonly number[] = [];
  /** Whether the entrance has been pressed since the page was loaded. */
  isClicked = false;

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.Thunder)!;
  }
  get mapId(): number {
    return this.copyCfg.mapId || USUAL_MAP;
  }
  get isAllComplete(): boolean {
    return this.thunderInfo?.layer === FLOORS;
  }
  get floor(): number {
    return Math.min(FLOORS, (this.thunderInfo?.layer ?? 0) + 1);
  }
  get currentThunderPoint(): SThunderPoint | undefined {
    return this.thunderInfo?.point;
  }
  /** The rows of the floor, the last one first. */
  get mapListData(): SThunderPoint[][] {
    const rows = new Map<number, SThunderPoint[]>();
    for (const each of this.thunderInfo?.layerInfo.points ?? [])
      rows.set(each.point, [...(rows.get(each.point) ?? []), each]);
    return [...rows].sort(([a], [b]) => b - a).map(([, points]) => points);
  }
  updatePointStatus({ point, index, status }: ThunderPlace & { status: number }): void {
    for (const each of [...(this.thunderInfo?.layerInfo.points ?? []), this.currentThunderPoint])
      if (each && isSame(each, { point, index })) each.status = status;
    Dispatcher.event(LocalEventName.ThunderPointStatusUpdate);
  }
  /** The player has come to a place, and passed it unless a step is left there. */
  updateCurrentPointStatus(place: ThunderPlace, status = 2): void {
    const info = this.thunderInfo;
    const reached = info?.layerInfo.points.find((each) => isSame(each, place));
    if (info && reached) {
      info.point = reached;
      if (status === 2) info.selectedPoints.push(reached);
    }
    this.updatePointStatus({ point: place.point, index: place.index, status });
  }

  /** 0 for a place that isn't on this floor. */
  getPointStatus(place: ThunderPlace): number {
    return this.thunderInfo?.layerInfo.points.find((each) => isSame(each, place))?.status ?? 0;
  }
  isCanSelect(to: SThunderPoint): boolean {
    const width = (row: number): number =>
      this.thunderInfo!.layerInfo.points.filter(({ point }) => point === row).length;
    return !!this.currentThunderPoint && canStepTo(this.currentThunderPoint, to, width);
  }
  private isSelectedPoint(place: SThunderPoint): boolean {
    return !!this.thunderInfo?.selectedPoints.some((each) => isSame(each, place));
  }
  /** Whether a place is shown: of the rows behind the player, only the places that were passed. */
  isNeedShowPoint(place: SThunderPoint): boolean {
    const { currentThunderPoint: at } = this;
    const kind = kindOf(place);
    if (!at || kind === ThunderEvent.Start) return true;
    if (kind === ThunderEvent.Portal) return !this.isAllComplete;
    return this.isSelectedPoint(place) || isSame(place, at) || place.point > at.point;
  }
  /** The place that the player has to pass next. */
  getCurrentFlagPoint(): SThunderPoint | undefined {
    const { currentThunderPoint: at } = this;
    if (!at) return undefined;
    const isThere = isGuard(kindOf(at)) ? at.status === 2 : at.status !== 1;
    return isThere ? at : (this.thunderInfo!.selectedPoints.find(({ point }) => point === at.point - 1) ?? at);
  }
  isShowCurrentFlag(place: SThunderPoint): boolean {
    const flag = this.getCurrentFlagPoint();
    return !!flag && isSame(flag, place);
  }

  updateHeroLife(lives: readonly SHeroLife[]): void {
    const end = this.thunderInfo?.resetTime;
    if (this.livesEnd !== end) {
      this.lives.clear();
      // the next run has the same numbers for other heroes
      this.hiredCombat.clear();
    }
    this.livesEnd = end;
    for (const life of lives) this.lives.set(lifeKey(life.entityKey.tag, life.entityKey.type), life);
    this.told = lives;
    if (!Cache.formation.battleEmployHeros.has(CopyType.Thunder)) this.restorePlaces();
  }
  /** Stores the places of hired heroes in the browser: the server knows them but doesn't send them after a reload. */
  keepPlaces(hired: ReadonlyMap<number, HeroItemData>): void {
    const places = [...hired].map(([cell, { roleId }]) => [cell, roleId]);
    LocalStorageUtil.setItem(ownKey(PLACES), JSON.stringify({ run: this.thunderInfo?.resetTime, places }));
  }
  private restorePlaces(): void {
    const { run, places } = LocalStorageUtil.readRecord(ownKey(PLACES));
    if (!Array.isArray(places) || run !== this.thunderInfo?.resetTime) return;
    const hired = new Map(this.employHeros.map((hero) => [hero.roleId, hero]));
    const placed = places.filter(Array.isArray).flatMap(([cell, roleId]) => {
      const hero = hired.get(roleId);
      return hero ? [[Number(cell), hero] as const] : [];
    });
    Cache.formation.battleEmployHeros.set(CopyType.Thunder, new Map(placed));
  }
  /** Hired heroes of whom only the life is known so far. */
  get newcomers(): Identity12[] {
    const keys = this.told.map(({ entityKey }) => entityKey);
    return keys.filter(({ type, tag }) => type === Fighter.Hired && !this.hiredCombat.has(tag));
  }
  getHeroLife(roleId: number, type: Fighter): SHeroLife | undefined {
    return this.lives.get(lifeKey(roleId, type));
  }
  private heroOf({ entityKey, blood, maxLife, heroId, star, level }: SHeroLife): HeroItemData {
    const { tag: roleId, type } = entityKey;
    const isHired = type === Fighter.Hired;
    const own = isHired ? undefined : Cache.player.getRole(roleId);
    const combat = (isHired ? this.hiredCombat.get(roleId) : own?.combat) ?? 0;
    const role = record(TPlayerRole, { roleId, heroId, star, level, combat, skinId: own?.skinId ?? 0 });
    const data = new HeroItemData(role);
    const label = isHired ? HeroItemLabel.Employ : HeroItemLabel.None;
    return Object.assign(data, { label, value: blood, max: maxLife, isGrayOnZero: true });
  }
  /** Hired heroes come first; with `isSortLife` before them all who are alive. */
  heroLifesToHeroItemDatas(heroLifes: readonly SHeroLife[], isSortLife = true): HeroItemData[] {
    const isAlive = ({ value }: HeroItemData): number => Number(isSortLife && value > 0);
    return heroLifes
      .map((life) => this.heroOf(life))
      .sort(
        (a, b) =>
          isAlive(b) - isAlive(a) || b.label - a.label || b.star - a.star || b.level - a.level || b.heroId - a.heroId,
      );
  }
  /** All heroes of the run with their remaining life. */
  get crew(): HeroItemData[] {
    return this.heroLifesToHeroItemDatas(this.told, false);
  }
  get employHeros(): HeroItemData[] {
    return this.told.filter(({ entityKey }) => entityKey.type === Fighter.Hired).map((life) => this.heroOf(life));
  }

  getRewardText(): string {
    const gains = Object.entries(this.thunderInfo?.rewards ?? {});
    return gains.map(([id, count]) => `${RewardUtil.getHtmlImgTag(new ItemData(Number(id), count))}<br>`).join('');
  }
  readonly checkRedTip = (): number => {
    if (!ModuleUtil.isModuleOpen(ModuleType.Thunder, null, false)) return -1;
    return this.thunderInfo && !this.isClicked && !this.isAllComplete ? 1 : 0;
  };
}
