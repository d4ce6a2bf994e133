/** Something that strengthens all heroes of a kind, as a hero's page names it. */
export interface HeroAddition {
  name: string;
  level: string;
  /** Leads to where it grows. */
  open(): void;
}
/** Families add theirs, by the id of the hero. */
export const heroAdditions: ((heroId: number) => HeroAddition | undefined)[] = [];
