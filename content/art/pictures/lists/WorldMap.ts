import { tables } from '../../cast/rows';
import { sign, word } from '../kinds';
import type { Pictures } from '../Picture';

const names: Pictures = Object.fromEntries(
  tables
    .of('t_checkpoint_story')
    .map(({ area, chapter, name }) => [
      `WorldMap/chapterName/${area}_${chapter}.png`,
      word([380, 90], String(name), { lined: true }),
    ]),
);

const SIGNS = [
  'blue/anchor',
  'violet/lightning-storm',
  'gold/lighthouse',
  'green/crystal-cluster',
  'violet/drama-masks',
  'ember/sunrise',
  'blue/paint-brush',
];

export default {
  ...names,
  ...Object.fromEntries(
    SIGNS.map((name, i) => [`WorldMap/areaIcon/${i + 1}.png`, sign([104, 104], name, { medal: true })]),
  ),
} satisfies Pictures;
