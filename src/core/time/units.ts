/** Lengths of time as the server tells them. */
export const Seconds = { minute: 60, hour: 3600, day: 86_400 } as const;
/** And as clocks and timers of the page count. */
export const Milliseconds = { second: 1000, minute: 60_000, hour: 3_600_000, day: 86_400_000 } as const;
