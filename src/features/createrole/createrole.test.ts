import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import type { GTextInput } from '#engine/interface/GTextInput';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SRename } from '#protocol/player';
import { openGame } from '../../../test/openWidgets';
import { CreateRoleModule } from './CreateRoleModule';

test('the name and the code for an invitation are sent once nobody has typed for a while', async () => {
  await openGame(['CreateRole']);
  const rename = vi.spyOn(GameProxy.player, 'rename').mockReturnValue();
  const invite = vi.spyOn(GameProxy.welfare, 'inputReferralCode').mockReturnValue();
  Cache.player.renameInfo = record(SRename, { initName: false });
  const screen = new CreateRoleModule();
  screen.show();
  const code = screen.view.inputTextField.getChild('title') as GTextInput;
  for (const typed of ['AB', 'ABCD']) {
    timer.advance(15_000);
    code.accept(typed);
  }
  expect(rename).not.toHaveBeenCalled();
  for (let second = 0; second < 20; second++) timer.advance(1000);
  expect([rename.mock.calls.length, invite.mock.calls]).toEqual([1, [['ABCD']]]);
});
