/*
 * Checks what becomes new, worn or usable when a hero or an item brings something to wear. The
 * tests run on the real tables, loaded once beforehand, while the player's record is built by hand
 * where a test needs one. The roster reaches the zone through `Cache.playerZone`, and news comes
 * out as an event.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { record } from '#net/records';
import { SPlayerItem } from '#protocol/bag';
import { SPlayerDressShow } from '#protocol/player';
import { TPlayerRole } from '#protocol/playerrows';
import { ItemData } from '#rules/items/ItemData';
import { PackItemCache } from '#rules/items/PackItemCache';
import { loadTables } from '../../../sandbox/game/loadTables';
import { DressType } from './DressType';
import { PlayerCache } from './PlayerCache';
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
    const news = some(type);
    // Faces arrive with a hero and go into a set of their own, which the check for the tab doesn't
    // read; hence false for avatars.
    for (const { id, heroId } of news) type === DressType.Avatar ? zone.heroCame(heroId) : zone.activate(id);
    expect([zone.checkRedTip(), zone.checkDressShowRedTip(type)]).toEqual([1, tab]);
    // Seeing one face clears that whole set, which leaves 0; seeing one frame removes just its id,
    // so the other two keep the dot at 1.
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
  // Without a record `activate` would note the news but enter nothing as owned or worn, and both
  // answers would be false.
  zone.playerDressShow = record(SPlayerDressShow, {});
  const [dress] = some(type);
  zone.activate(dress!.id);
  expect([zone.isCanDress(dress!.id), zone.isDressed(dress!.id)]).toEqual([true, isWorn]);
});

test('another title of the same name is of no use, another frame for a week is', () => {
  Cache.playerZone = new PlayerZoneCache();
  Cache.playerZone.playerDressShow = record(SPlayerDressShow, { activeMap: { 30008: 1, 20006: 1 } });
  const bag = new PackItemCache();
  const items = [1130008, 1130040, 1120006].map((itemId) => new ItemData(record(SPlayerItem, { itemUid: 1, itemId })));
  expect(items.map((item) => bag.isCanUse(item))).toEqual([false, true, true]);
});

test('the first copy of a hero brings a new face, the second none', () => {
  const player = new PlayerCache();
  Cache.playerZone = new PlayerZoneCache();
  const [{ id, heroId }] = some(DressType.Avatar) as [DressShowRow];
  const hears = vi.fn();
  Dispatcher.on(LocalEventName.PlayerZoneActiveDressShowSuccess, hears, hears);
  // `addRole` looks for the hero in `activeHeros` before `raiseBest` enters it, so role 1 is news
  // and role 2, of the same hero, isn't.
  for (const roleId of [1, 2]) player.addRole(record(TPlayerRole, { roleId, heroId, star: 3 }));
  expect(hears.mock.calls).toEqual([[id]]);
  Dispatcher.off(LocalEventName.PlayerZoneActiveDressShowSuccess, hears, hears);
});
