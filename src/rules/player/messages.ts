/** Signs in a message that players leave. */
export const LONGEST = 36;
