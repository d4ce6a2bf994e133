/*
 * Tests the naming screen against stubbed requests and a hand-driven timer. Each test gets a fresh
 * screen for a player without a name, with the clock already past the time in which the button
 * ignores taps. The tests cover the countdown, the early tap, and what refusals, success and a
 * lost line do to the button.
 */
import { afterEach, beforeAll, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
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
/** The player has seen the screen. */
const look = (): unknown => vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 1000);
let screen: CreateRoleModule;
let invite: MockInstance;
beforeEach(() => {
  invite = vi.spyOn(GameProxy.welfare, 'inputReferralCode').mockReturnValue();
  // Without a first name the screen takes the page on which doCreate also sends the invitation
  // code.
  Cache.player.renameInfo = record(SRename, { initName: false });
  screen = new CreateRoleModule();
  screen.show();
  look();
});
afterEach(() => {
  // Hiding stops the countdown, which would otherwise run on into the next test.
  screen.hide();
  vi.restoreAllMocks();
});

test('the name is sent once nobody has typed for a while, with what stands in the field for an invitation', () => {
  const rename = vi.spyOn(GameProxy.player, 'rename').mockReturnValue();
  const { input_name, inputTextField } = screen.view;
  const code = inputTextField.getChild<GTextInput>('title')!;
  for (const [field, typed] of [
    [input_name, '安娜安'],
    [code, '0K'],
    [code, '0K7'],
  ] as const) {
    // Each round uses up 15 of the 20 seconds. All three make 45, so a single input that failed to
    // restart the countdown would let the name go out early.
    for (let second = 0; second < 15; second++) timer.advance(1000);
    field.accept(typed);
  }
  expect(rename).not.toHaveBeenCalled();
  // The countdown shows 20 at once and goes below zero on the twentieth tick after that, which
  // sends the name.
  for (let second = 0; second < 20; second++) timer.advance(1000);
  expect([rename.mock.calls.map(([name]) => name), invite.mock.calls]).toEqual([['安娜安'], [['0K7']]]);
});

test('a field that was pressed and left empty names nobody until the player types', () => {
  const rename = vi.spyOn(GameProxy.player, 'rename').mockReturnValue();
  const { input_name } = screen.view;
  // Focus empties the field. The countdown then runs out on an invalid name, clears its text and
  // does not start again by itself.
  input_name.event('focusIn');
  for (let second = 0; second < 60; second++) timer.advance(1000);
  expect([rename.mock.calls.length, screen.view.txt_lefttime.text]).toEqual([0, '']);
  input_name.accept('安娜安');
  for (let second = 0; second < 20; second++) timer.advance(1000);
  expect(rename).toHaveBeenCalledOnce();
});

test('a tap that was meant for the march names nobody when the screen comes', () => {
  const rename = vi.spyOn(GameProxy.player, 'rename').mockReturnValue();
  screen.hide();
  screen.show();
  // The mocked clock stands still between show and this press, so the tap falls within the first
  // 700 milliseconds.
  press(screen.view.btn_ok);
  expect(rename).not.toHaveBeenCalled();
  look();
  press(screen.view.btn_ok);
  expect(rename).toHaveBeenCalledOnce();
});

test('no press costs a change of name while one is asked for, or after it was taken', () => {
  const answers: ((code: number) => void)[] = [];
  // Keeps the replies back, so that the test decides when and how each request is answered.
  vi.spyOn(Network, 'send').mockImplementation(
    (_method, _args, reply) => void answers.push((code) => reply(code, null)),
  );
  const { btn_ok } = screen.view;
  // Code 1 refuses the name, which frees the button for a second request; code 0 grants it, which
  // leaves the button disabled. The 30 seconds outlast the countdown while a request is pending,
  // yet only two requests go out.
  for (const refusal of [1, 0]) {
    press(btn_ok);
    for (let second = 0; second < 30; second++) timer.advance(1000);
    answers.at(-1)!(refusal);
  }
  expect([answers.length, btn_ok.enabled]).toEqual([2, false]);
});

test('whoever loses the line while he is being named can press again', () => {
  // Reports the line as lost at once, without any reply; the button has to be free again for the
  // second press.
  const send = vi.spyOn(Network, 'send').mockImplementation((_method, _args, _reply, lost) => lost?.());
  for (const _ of [1, 2]) press(screen.view.btn_ok);
  expect(send).toHaveBeenCalledTimes(2);
});
