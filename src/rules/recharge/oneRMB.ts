/** The activity that sells a pack for one yuan, and the missions that the pack opens. */
export const SNAPPED = 308;
export const SNAPPED_MISSIONS = 17;
