/** The numbers of bags, by which messages name them. */
export const BagKey = {
  items: 1,
  storehouse: 2,
  robots: 4,
  /** Plus the hero's role id. */
  heroEquip: 1000,
  heroGodEquip: 2000,
} as const;

/** No hero has a higher role id: the bag of the next one would be another hero's. */
export const LAST_HERO = BagKey.heroGodEquip - BagKey.heroEquip - 1;
