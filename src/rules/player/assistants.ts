/** What assistants give each day: one gift, and a second one after a payment. */
export const GIFTS_A_DAY = 2;
