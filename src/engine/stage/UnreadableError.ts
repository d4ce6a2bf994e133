/** A file arrived that this device can't use: asking for it again changes nothing. */
export class UnreadableError extends Error {}
