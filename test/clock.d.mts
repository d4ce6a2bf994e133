/** It is that moment again: a visit doesn't go on where the one before it ended. */
export function beginDay(): void;
