/** The growth fund, as payments and rewards name it. */
export const FUND = 199;
