/**
 * Where heroes can be besides the line-ups, such as the stele or a voyage. Whoever is there is material for nobody. The
 * family raises `PlayerHerosUpdated` when somebody comes or leaves.
 */
export interface HeroPlace {
  /** Why a hero who is there can't be used, as players read it. */
  why: string;
  has(roleId: number): boolean;
  /** Asks the player whether the hero may come back, and then calls `free`. Without it nobody can be called back. */
  recall?(roleId: number, free?: () => void): void;
}
/** Families bring theirs. */
export const heroPlaces: HeroPlace[] = [];
/** Where a hero is; if he is in several places, one from which nobody can call him back. Whose place asks isn't counted. */
export function placeOf(roleId: number, asking?: HeroPlace): HeroPlace | undefined {
  const places = heroPlaces.filter((place) => place !== asking && place.has(roleId));
  return places.find(({ recall }) => !recall) ?? places[0];
}
