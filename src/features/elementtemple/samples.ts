import type { Samples } from '#ui/samples';

export default {
  /** A race whose temple is open today. */
  ElementTempleWindow: ({ Cache }) => {
    Cache.elementTemple.curType = Number(Object.keys(Cache.elementTemple.elementPalaceInfo?.type_palaceInfo ?? {})[0]);
    return null;
  },
} satisfies Samples;
