/** How much one batch holds. Set once, when the graphics context is known. */
export const limits = { types: 1, systems: 3, particles: 30 };
