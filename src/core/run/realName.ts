/** What the check of the player's real name found out at the login. The game's own rules go on from there. */
export const realName = {
  /** -1 before any answer, 0 unknown, 1 adult, 2 without a known age, 3 under 8, 4 under 16, 5 under 18. */
  issmStatus: -1,
  /** Old enough to play without the limits of visitors. */
  isAdult: true,
  /** The last answer confirmed a real name. */
  isRenZheng: false,
  /** Waits for a successful registration, and runs once. */
  adultCB: undefined as (() => void) | undefined,
  /** Opens the registration form, once the loader has brought it. */
  register(): void {},
};
