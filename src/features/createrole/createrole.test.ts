import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import type { GTextInput } from '#engine/interface/GTextInput';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SRename } from '#protocol/player';
import { openGame, press } from '../../../test/openWidgets';
import { CreateRoleModule } from './CreateRoleModule';

beforeAll(() => openGame(['CreateRole']));
afterEach(() => vi.restoreAllMocks());

test('the name and the code for an invitation are sent once nobody has typed for a while', () => {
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
  expect([rename.mock.calls.length, invite.mock.calls.map(([code]) => code)]).toEqual([1, ['ABCD']]);
});

test.each([
  ['once', 1, (taken: () => void) => taken()],
  ['again after it was lost with the line', 2, () => {}],
])(
  'whoever has to choose another name sends the code %s, and no press after that costs a change of name',
  (_, times, answer) => {
    const answers: ((code: number) => void)[] = [];
    vi.spyOn(Network, 'send').mockImplementation(
      (_method, _args, reply) => void answers.push((code) => reply(code, null)),
    );
    const invite = vi.spyOn(GameProxy.welfare, 'inputReferralCode').mockImplementation((_code, taken) => answer(taken));
    Cache.player.renameInfo = record(SRename, { initName: false });
    const screen = new CreateRoleModule();
    screen.show();
    const { btn_ok, inputTextField } = screen.view;
    (inputTextField.getChild('title') as GTextInput).accept('ABCD');
    for (const refusal of [1, 0]) {
      press(btn_ok);
      answers.at(-1)!(refusal);
    }
    expect([answers.length, invite.mock.calls.length]).toEqual([2, times]);
    expect(btn_ok.enabled).toBe(false);
  },
);

test('whoever loses the line while he is being named can press again', () => {
  const send = vi.spyOn(Network, 'send').mockImplementation((_method, _args, _reply, lost) => lost?.());
  const screen = new CreateRoleModule();
  screen.show();
  for (const _ of [1, 2]) press(screen.view.btn_ok);
  expect(send).toHaveBeenCalledTimes(2);
});
