/** Heroes in other clothes. They keep their weapons, for which their moves are made. */
import type { Colours, Look } from '../figure/hero';

/**
 * Only the differences from the hero named in 'of'. The colours are left out of Look and declared
 * again, because a skin may give some of them and not all.
 */
interface Skin extends Partial<Omit<Look, 'colours'>> {
  of: string;
  colours: Partial<Colours>;
}
/**
 * Metal is the same pale tone for all skins; the other five colours are given by each.
 */
const dye = (main: string, second: string, trim: string, glow: string, dark: string): Partial<Colours> => ({
  main,
  second,
  metal: '#e8f0fa',
  trim,
  glow,
  dark,
});

const SKINS: Record<string, Skin> = {
  seraph_snow: {
    of: 'seraph',
    colours: dye('#e8f4ff', '#5aa0e8', '#c8e0f8', '#a8ecff', '#3a62a8'),
    shoulder: 'fur',
    headgear: 'circlet',
    hairColour: '#c8e0fa',
  },
  seraph_dawn: {
    of: 'seraph',
    colours: dye('#ff9a6a', '#fff0d8', '#ffd86a', '#ffe08a', '#a8485a'),
    headgear: 'circlet',
    hairColour: '#ff9ab0',
  },
  captain_leave: {
    of: 'captain',
    colours: dye('#fff2d8', '#2ab0d0', '#f0b850', '#6affe0', '#c8a068'),
    headgear: 'wizard',
    chest: 'coat',
    shoulder: 'none',
    lower: 'belt',
    back: 'none',
  },
  hero_40_cake: {
    of: 'hero_40',
    colours: dye('#ff9ac8', '#fff4ec', '#ffd86a', '#fff0a0', '#e0589a'),
    headgear: 'crown',
    chest: 'robe',
    shoulder: 'dome',
    lower: 'gown',
    hairColour: '#fff0e0',
  },
  hero_28_lights: {
    of: 'hero_28',
    colours: dye('#2f9a5a', '#e84a4a', '#ffd04a', '#ffe68a', '#a82a3a'),
    headgear: 'wizard',
    lower: 'skirt',
  },
};

/**
 * Results are keyed by the skin's name. Taking 'of' out first keeps it from ending up in the look.
 */
export const skinsOf = (heroes: Readonly<Record<string, Look>>): Record<string, Look> =>
  Object.fromEntries(
    Object.entries(SKINS).map(([name, { of, ...change }]) => {
      // Must name a hero in the given record; otherwise reading its colours below throws.
      const look = heroes[of]!;
      // Later spreads win. Colours are merged apart, or a partial set would replace the hero's
      // whole palette.
      return [name, { ...look, ...change, colours: { ...look.colours, ...change.colours } }];
    }),
  );
