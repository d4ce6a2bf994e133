/*
 * Builds two sets of icons from tables: medals for skills, named by line and place in the line,
 * and smaller gold signs for attributes, named by id.
 */
import { sign } from '../kinds';
import type { Pictures } from '../Picture';

/** Lines of skills by their number, in their colour. */
const LINES: Record<number, [colour: string, drawings: string[]]> = {
  1: ['red', ['fist', 'plain-dagger', 'crossed-sabres', 'battle-axe', 'rune-sword', 'shining-sword']],
  2: ['violet', ['broadhead-arrow', 'high-shot', 'crosshair', 'arrow-cluster', 'ringed-beam', 'falling-star']],
  4: ['blue', ['metal-boot', 'round-shield', 'shield', 'layered-armor', 'shield-reflect', 'white-tower']],
  8: ['green', ['drop', 'bandage-roll', 'heart-beats', 'herbs-bundle', 'glowing-hands', 'lantern-flame']],
};
/**
 * The keys go into the file names unchanged, gaps included.
 */
const ATTRIBUTES = {
  0: 'hearts',
  1: 'crossed-swords',
  2: 'checked-shield',
  4: 'bright-explosion',
  5: 'on-target',
  13: 'shield-echoes',
  14: 'healing',
};

export default Object.fromEntries([
  ...Object.entries(LINES).flatMap(([line, [colour, drawings]]) =>
    drawings.map((drawing, i) => [
      `GuildSkill/guildSkill_${line}_${i + 1}.png`,
      sign([72, 72], `${colour}/${drawing}`, { medal: true }),
    ]),
  ),
  ...Object.entries(ATTRIBUTES).map(([id, drawing]) => [
    `GuildSkill/attr_${id}.png`,
    sign([30, 30], `gold/${drawing}`),
  ]),
]) satisfies Pictures;
