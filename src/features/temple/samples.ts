/*
 * Opens the occupant window on the cached seat 1 as a sample.
 */
import type { Samples } from '#ui/samples';

export default {
  TempleOccupantWindow: ({ Cache }) => Cache.temple.occupants.get(1),
} satisfies Samples;
