/** Something that strengthens all heroes of a kind, as a hero's page names it. */
export interface HeroAddition {
  name: string;
  level: string;
  /** Leads to where it grows. */
  open(): void;
}
type Addition = (heroId: number) => HeroAddition | undefined;
/** Families bring theirs, by the id of the hero. */
export const heroAdditions: { guild?: Addition; brain?: Addition; stele?: Addition } = {};
