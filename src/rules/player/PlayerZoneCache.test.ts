import { beforeAll, expect, test } from 'vitest';
import { dressShowTable } from '#core/tables/t_dress_show';
import { record } from '#net/records';
import { SPlayerDressShow } from '#protocol/player';
import { loadTables } from '../../../sandbox/game/loadTables';
import { DressType } from './DressType';
import { PlayerZoneCache } from './PlayerZoneCache';

const some = (type: DressType) => dressShowTable.where({ type }).slice(0, 3);

beforeAll(loadTables);

test.each([
  [DressType.Avatar, false, 0],
  [DressType.Frame, true, 1],
])(
  'of three new things of type %i the tab tells: %s; whoever has seen one still finds the dot: %i',
  (type, tab, left) => {
    const zone = new PlayerZoneCache();
    zone.replace(record(SPlayerDressShow, {}));
    const news = some(type);
    zone.replace(record(SPlayerDressShow, { activeMap: Object.fromEntries(news.map(({ id }) => [id, 1])) }));
    expect([zone.checkRedTip(), zone.checkDressShowRedTip(type)]).toEqual([1, tab]);
    zone.see(news[0]!);
    expect([zone.checkRedTip(), zone.checkDressShowItemRedTip(news[0]!.id)]).toEqual([left, false]);
  },
);

test.each([
  [DressType.Avatar, true],
  [DressType.Frame, false],
  [DressType.Title, false],
  [DressType.Background, false],
])('what an item of type %i holds is worn at once: %s', (type, isWorn) => {
  const zone = new PlayerZoneCache();
  zone.replace(record(SPlayerDressShow, {}));
  const [dress] = some(type);
  zone.activate(dress!.id);
  expect([zone.isCanDress(dress!.id), zone.isDressed(dress!)]).toEqual([true, isWorn]);
});
