/** How many runes are melted at once. */
export const [LEAST_RUNES, MOST_RUNES] = [2, 5];
/** The chance of a better rune in percent, by the number of those that are melted. */
export const SMELTING_CHANCE: Readonly<Record<number, number>> = { 2: 20, 3: 40, 4: 70, 5: 100 };
