/**
 * Where heroes can be besides the line-ups, such as the stele or a voyage. Whoever is there is material for nobody. The
 * family raises `PlayerHerosUpdated` when somebody comes or leaves.
 */
interface HeroPlace {
  /** Why a hero who is there can't be used, as players read it. */
  why: string;
  has(roleId: number): boolean;
  /** Asks the player whether the hero may come back, and then calls `free`. Without it nobody can be called back. */
  recall?(roleId: number, free?: () => void): void;
}
/** Families bring theirs. */
export const heroPlaces: HeroPlace[] = [];
export const placeOf = (roleId: number): HeroPlace | undefined => heroPlaces.find((place) => place.has(roleId));
