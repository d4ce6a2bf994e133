import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { type HeroRelationRow, heroRelationTable } from '#core/tables/t_hero_relation';
import type { SHeroRelationInfo } from '#protocol/misc';
import { ModuleUtil } from '#ui/views/ModuleUtil';

export enum Bond {
  Locked,
  /** The bond can be activated now. */
  Due,
  Active,
}
/** A bond that has just become active, as its window announces it. */
export interface BondNews {
  heros: HeroRow[];
  effect1: string;
  effect2: string;
  needStar: number;
}
/** Attributes or a skill; `type` is 0 for all heroes, else its heroes must stand together. */
interface RelationEffect {
  type: number;
  value: number[][] | number;
}
export const heroesOf = ({ heroIdsList }: HeroRelationRow): HeroRow[] => heroTable.pick(heroIdsList);

/** The bonds between heroes: which are active, and which could be. */
export class HeroRelationCache extends CacheBase {
  relationInfo?: SHeroRelationInfo;
  /** The new bond, announced when its story ends. */
  activeData?: BondNews;

  /** The bonds to list: some are hidden until the player has had one of their heroes. */
  getRelations(): HeroRelationRow[] {
    const isMet = ({ id }: HeroRow): boolean => Cache.player.isActivedHero(id);
    return heroRelationTable.all().filter((row) => row.listRule !== 1 || heroesOf(row).some(isMet));
  }
  getRelationStatus(id: number): Bond {
    if (this.relationInfo?.relationGroups.includes(id)) return Bond.Active;
    return this.relationInfo?.wait_activateGroups.includes(id) ? Bond.Due : Bond.Locked;
  }
  isCanUnLock(id: number): boolean {
    return this.getRelationStatus(id) === Bond.Due;
  }
  /** What a bond brings, effects for all heroes first. */
  getRelationEffects(row: HeroRelationRow): RelationEffect[] {
    const effects: RelationEffect[] = [
      { type: row.attrs1Scope, value: row.attributes1 },
      { type: row.attrs2Scope, value: row.attributes2 },
    ].filter(({ value }) => value.length);
    if (row.skill) effects.push({ type: row.skillScope, value: row.skill });
    return effects.sort((a, b) => a.type - b.type);
  }
  /** The bonds of a hero, of a race, or all: active ones first, then those that could be activated. */
  sorted(lets: (row: HeroRelationRow) => boolean): HeroRelationRow[] {
    return this.getRelations()
      .filter(lets)
      .sort((a, b) => this.getRelationStatus(b.id) - this.getRelationStatus(a.id));
  }
  isHasRelation(heroId: number): boolean {
    return this.getRelations().some((row) => heroesOf(row).some(({ id }) => id === heroId));
  }
  checkPhyleRedTip(phyle: number): number {
    const isOf = (row: HeroRelationRow): boolean => !phyle || heroesOf(row).some((hero) => hero.phyle === phyle);
    return Number(this.getRelations().some((row) => this.isCanUnLock(row.id) && isOf(row)));
  }
  checkRedTip(): number {
    return ModuleUtil.isModuleOpen(ModuleType.HeroRelation, null, false) ? this.checkPhyleRedTip(0) : -1;
  }
}
