/** A stronghold that has lost so many stars is a ruin. */
export const RUIN = 3;
export const MOST_BUFF = 15;
/** The war is fought on Fridays between these hours; boxes can be opened until this one of the next day. */
export const [BEGINS, ENDS, BOXES_END] = [10, 20, 4];
/** How strong a defender is for one star, for two and for three, in percent. */
export const DIFFICULTY = [90, 100, 110];
