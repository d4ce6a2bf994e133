/** What players show of themselves. The numbers are stored. */
export enum DressType {
  Avatar = 1,
  Frame,
  Title,
  Medal,
  Background,
  Companion,
}
/** The frame that everybody has. */
export const USUAL_FRAME = 20001;

/** Medals that are worn at a time. */
export const MEDAL_SLOTS = 3;
