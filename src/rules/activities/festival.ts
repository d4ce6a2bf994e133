/** Missions of a festival, by their type: to own its theme heroes, and to call so often. */
export const THEME_HEROES = 15;
export const SUMMON_TARGETS = 18;
