/*
 * Draws the ranking windows, cards and rows from the built Rank package and reads back the text
 * and positions they end up with. The setup has to finish first, because a component can only be
 * created once its package is registered. Each case then fills in just the caches and proxies its
 * path reads, so no server takes part.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import type { GTextField } from '#engine/interface/GTextField';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SPlayerRankInfo } from '#protocol/pvp';
import { TToplist } from '#protocol/toplist';
import { ownCard } from '#rules/player/ownCard';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import type { RankTypeItem } from './views/RankModule';
import { ArenaRankView, type GuildRankItem } from './views/rankWindows';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Rank.bin', 'utf8'));
  Cache.role = { entityId: new Identity(1, 1, 1, 7) } as never;
});

// Only 42 comes with a list that holds the player's own card. For -1 and 369 the list is empty, so
// the window has to make up the own row itself, and both must read as having no place.
test.each([
  ['未上榜', 'has never fought', -1],
  ['未上榜', 'stands behind the hundred that are listed', 369],
  ['42', 'stands among them', 42],
])("the arena's ranking says %s to a player who %s", (shown, _, rank) => {
  const ranks = rank === 42 ? [record(SPlayerRankInfo, { rank, miniPlayer: ownCard() })] : [];
  // Answers at once, inside show(), which is why the text can be read straight afterwards without
  // waiting.
  GameProxy.arena = { getRanks: (told: (list: object) => void) => told({ ranks }) } as never;
  Cache.arena = { arenaInfo: { rank, integral: 1000 } } as never;
  const window = new ArenaRankView();
  window.show();
  const own = window.getGObject<GComponent>('selfItem')!;
  expect(own.getChild<GTextField>('txt_rank')!.text).toBe(shown);
});

// No checkpoint has the number 99999, so the value stays blank while the name still shows. The
// entityId matters here: without it the card would count as having no first player, and the name
// would be blank too.
test.each([
  ['关卡：启航码头', 1],
  ['', 99_999],
])('the card of the campaign says "%s" for checkpoint %i', (shown, value) => {
  const card = FuiUtil.createComponent(PackNameEnum.Rank, 'RankTypeItem') as RankTypeItem;
  card.setData({ type: 8, record: record(TToplist, { entityId: 7, property1: '云海', value }) });
  expect([card.view.txt_name.text, card.view.txt_value.text]).toEqual(['云海', shown]);
});

test('the longest name of a president leaves the level of the guild free', () => {
  const row = FuiUtil.createComponent(PackNameEnum.Rank, 'GuildRankItem') as GuildRankItem;
  row.setData(record(TToplist, { rank: 1, property1: '联'.repeat(6), property2: '龘'.repeat(7), value: 20 }));
  const { txt_leader, txt_level } = row.view;
  // Both points are converted to global coordinates, so the right edge of the leader's text and
  // the left edge of the level can be compared whatever parents they have.
  expect(txt_leader.localToGlobal(txt_leader.width, 0).x).toBeLessThan(txt_level.localToGlobal(0, 0).x);
});
