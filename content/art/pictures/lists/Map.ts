import { tables } from '../../cast/rows';
import { copy, word } from '../kinds';
import type { Pictures } from '../Picture';

const chapters = tables.of('t_checkpoint_story');
const areas = new Map(chapters.map(({ area, areaName }) => [Number(area), String(areaName)]));
/** The map of an area's first chapter. */
const first = (area: number): string =>
  `module/Map/${chapters.find((row) => row.area === area && row.chapter === 1)!.picture}.jpg`;

const list: Pictures = {};
for (const [area, name] of areas) {
  list[`Map/areaName_${area}.png`] = word([420, 96], name, { lined: true });
  if (area > 1) list[`Map/bg_${area}.jpg`] = copy([720, 1280], first(area));
}
export default list;
