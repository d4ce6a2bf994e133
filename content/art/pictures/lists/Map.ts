import { tables } from '../../cast/rows';
import { copy, word } from '../kinds';
import type { Pictures } from '../Picture';

const ways = new Map(tables.of('c_mapChapter').map(({ key, value }) => [key, value as { x: number; y: number }[]]));
const list: Pictures = {};
for (const { area, areaName, chapter, picture } of tables.of('t_checkpoint_story')) {
  const map = `Map/${picture}.jpg`;
  const way = (ways.get(`${area}_${chapter}`) ?? []).map(({ x, y }): [number, number] => [x, y]);
  list[map] = { size: [1600, 1560], chart: { chapter: (Number(area) - 1) * 5 + Number(chapter), way } };
  if (chapter !== 1) continue;
  list[`Map/areaName_${area}.png`] = word([420, 96], String(areaName), { lined: true });
  list[`Map/bg_${area}.jpg`] = copy([720, 1280], `module/${map}`, { crop: [0.1, 0, 0.55, 1] });
}
export default list;
