import { tables } from '../../cast/rows';
import { copy, word } from '../kinds';
import type { Pictures } from '../Picture';

const ways = new Map(tables.of('c_mapChapter').map(({ key, value }) => [key, value as { x: number; y: number }[]]));
type Place = [x: number, y: number];

/** Every way swings around one of two lines: on their stops any chapter's way stands on land. */
function anyWay(): Place[] {
  const whole = [...ways.values()].filter(({ length }) => length === 10);
  const lines = [true, false].map((low) => whole.filter(([first]) => first!.y > 600 === low));
  const middle = (places: number[]): number => Math.round((Math.min(...places) + Math.max(...places)) / 2);
  return lines.flatMap((line) =>
    line[0]!.map((_, i): Place => [middle(line.map((way) => way[i]!.x)), middle(line.map((way) => way[i]!.y))]),
  );
}

const list: Pictures = {};
for (const { area, areaName, chapter, picture } of tables.of('t_checkpoint_story')) {
  const map = `Map/${picture}.jpg`;
  const way = (ways.get(`${area}_${chapter}`) ?? []).map(({ x, y }): Place => [x, y]);
  list[map] = { size: [1600, 1560], chart: { chapter: (Number(area) - 1) * 5 + Number(chapter), way } };
  if (chapter !== 1) continue;
  list[`Map/areaName_${area}.png`] = word([420, 96], String(areaName), { lined: true });
  list[`Map/bg_${area}.jpg`] = copy([720, 1280], `module/${map}`, { crop: [0.1, 0, 0.55, 1] });
}
// the small map over the march shows each chapter's way on it
list['Map/bg_1.jpg'] = { size: [1600, 1560], chart: { chapter: 1, way: anyWay() } };
export default list;
