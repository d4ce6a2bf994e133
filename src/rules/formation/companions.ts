import type { SkillInfo } from '../heroes/SkillConfig';

/** What accompanies a team: a warship, or a plan of robots. Their families set the functions. */
export interface Companion {
  isOpen(): boolean;
  /** Whether the player could choose one. */
  isOwned(id?: number): boolean;
  /** The one that the server knows for a team; 0 for none. */
  chosen(copyType: number, team: number): number;
  choose(copyType: number, id: number, team: number): void;
  skills(id: number): SkillInfo[];
}
const nobody = (): Companion => ({
  isOpen: () => false,
  isOwned: () => false,
  chosen: () => 0,
  choose: () => {},
  skills: () => [],
});
export const warship = nobody();
export const robots = {
  ...nobody(),
  /** The skills of a plan with a gap for each free place. */
  places: (_plan: number): (SkillInfo | undefined)[] => [],
};
