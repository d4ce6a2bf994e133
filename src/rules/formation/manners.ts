import type { HeroItemData } from '../heroes/HeroItemData';

/** What is special about choosing heroes for a kind of battle. */
export interface FormationManners {
  /** Heroes lent by a friend, by the copy or by the story. */
  lent?(): HeroItemData[];
  /** What earlier fights have left of a hero. */
  life?(hero: HeroItemData): { value: number; max: number } | undefined;
}
export const formationManners = new Map<number, FormationManners>();
