/** Something the game must survive many times. Tells each loss, and answers how often it was tried. */
export type Trial = (lose: (why: unknown) => void) => Promise<number>;
