import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SGuild } from '#protocol/guild';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType, RUNE } from '#rules/items/ItemType';
import { MoneyId } from '#rules/player/MoneyId';
import type { GButton } from '#ui/parts/GButton';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { openGame, owned, press } from '../../test/openWidgets';

beforeAll(async () => {
  await openGame(['PlayerZone', 'Guild', 'Rune']);
  for (const family of ['playerzone', 'guild', 'rune']) await import(`../features/${family}/screens.ts`);
  Cache.player.renameCount = 9;
  vi.spyOn(Cache.guild, 'myGuildInfo', 'get').mockReturnValue(record(SGuild, { guildName: '灯会', recruitCount: 3 }));
});
const rune = (): ItemData => owned(ItemConfig.getItemsByType(ItemType.Equipment, RUNE)[0]!.id);

test.each([
  [
    'a new name',
    '../features/playerzone/views/PlayerZoneRenameWindow',
    'btn_confirm',
    'input_newName',
    null,
    MoneyId.diamond,
  ],
  [
    'a new name for the guild',
    '../features/guild/views/editWindows#GuildEditView',
    'okBtn',
    'nameInput',
    null,
    MoneyId.diamond,
  ],
  ['a call for members', '../features/guild/views/GuildRecruitView', 'recruitBtn', '', null, MoneyId.diamond],
  ['a recast', '../features/rune/views/RuneRecastView', 'recastBtn', '', () => [rune()], MoneyId.coin],
])(
  "whoever can't pay for %s is told what is short, and nothing is sent",
  async (_what, place, button, input, data, money) => {
    const [file = '', name = file.split('/').at(-1)!] = place.split('#');
    const views = (await import(file)) as Record<string, new () => BaseGUIView>;
    const window = new views[name]!();
    window.show((data?.() ?? null) as never);
    const parts = window.view as unknown as Record<string, GButton & { text: string }>;
    if (input) parts[input]!.text = '远灯';
    const [short, send] = [vi.spyOn(notices, 'short').mockReturnValue(), vi.spyOn(Network, 'send')];
    press(parts[button]!);
    expect([short.mock.lastCall?.[0], send.mock.calls]).toEqual([money, []]);
  },
);
