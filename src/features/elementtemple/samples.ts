import type { Samples } from '#ui/samples';

export default {
  /** The temple of a race that is open today. */
  ElementTempleWindow: ({ Cache }) => {
    Cache.elementTemple.curType = Number(Object.keys(Cache.elementTemple.elementPalaceInfo?.type_palaceInfo ?? {})[0]);
    return null;
  },
} satisfies Samples;
