/*
 * Drives the real-name check with made-up answers from the publisher (VelInterRuntime) and the
 * operator (fetch), and counts who comes in, who is told something and when the login button is
 * enabled. The windows are mocked, so a test presses a button by calling the callback that
 * issmAlert was given. Controller and loaderEvents are shared by all tests here: listeners stay
 * registered, and mocks that are counted are mostly reset first.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ConstConfig } from '#core/config/ConstConfig';
import { CommonUtil } from '#core/device/CommonUtil';
import { page } from '#core/run/globals';
import { realName } from '#core/run/realName';
import { UIPackage } from '#engine/interface/UIPackage';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { IssmController } from './IssmController';
import { issmAlert, issmAlertView, issmNameView } from './issmViews';

// Vitest hoists this above the imports, so the controller gets the mocked windows as well.
vi.mock('./issmViews');
afterEach(() => void vi.unstubAllGlobals());

test.each([
  ['an adult', { code: 1, data: { issm: 1 } }, 3, true],
  ['a registered child', { code: 1, data: { issm: 3 } }, 3, false],
  ['whoever the back end refuses to judge', { code: -3 }, 3, false],
  ['the same where real names are only counted', { code: -3 }, 2, true],
])('%s comes in or is told why not', async (_, answer, openIssm, comesIn) => {
  // The last two cases differ in this number alone: after the same code -3, 3 keeps the player out
  // and 2 lets him in.
  page.params = { openIssm };
  vi.stubGlobal('fetch', async () => Response.json(answer));
  // A package that is found at once spares the download.
  vi.spyOn(UIPackage, 'getByName').mockReturnValue({} as never);
  const told = vi.mocked(issmAlert).mockReset();
  const enter = vi.fn();
  await IssmController.ins.checkShowIssm(enter);
  // The operator is asked without being awaited, so the outcome may come after checkShowIssm has
  // returned. Exactly one of the two must happen: entering or being told.
  await vi.waitFor(() => expect(enter.mock.calls.length + told.mock.calls.length).toBe(1));
  expect(enter).toHaveBeenCalledTimes(Number(comesIn));
});

test('when the publisher stays silent the operator is asked; when both do, the player may soon try again', async () => {
  vi.useFakeTimers();
  page.params = { openIssm: 3 };
  // This publisher takes the callback and never calls it.
  vi.stubGlobal('VelInterRuntime', { h5_get_certification_info: () => {} });
  vi.spyOn(UIPackage, 'getByName').mockReturnValue({} as never);
  const enable = vi.fn();
  loaderEvents.on(LoaderEvent.EnableLogin, null, enable);
  vi.stubGlobal('fetch', async () => Response.json({ code: 1, data: { issm: 1 } }));
  const enter = vi.fn();
  await IssmController.ins.checkShowIssm(enter);
  // Five seconds is what the controller grants the publisher; then the operator's answer lets the
  // player in.
  await vi.advanceTimersByTimeAsync(5000);
  expect(enter).toHaveBeenCalledOnce();

  // A request that ends only when its signal is aborted.
  const silence = (_: string, { signal }: RequestInit) =>
    new Promise((_, abort) => signal!.addEventListener('abort', abort));
  vi.stubGlobal('fetch', silence);
  // The built-in AbortSignal.timeout doesn't follow the faked clock, so its place is taken by one
  // built on setTimeout, which does.
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((time) => {
    const late = new AbortController();
    setTimeout(() => late.abort(), time);
    return late.signal;
  });
  await IssmController.ins.checkShowIssm(enter);
  // Five seconds pass for the publisher, which leaves eleven for the operator's request to be
  // given up.
  await vi.advanceTimersByTimeAsync(16_000);
  // The one entry is from the first round; the second only enabled the button.
  expect([enter.mock.calls.length, enable.mock.calls]).toEqual([1, [[true]]]);
  vi.useRealTimers();
});

test('a child is refused, however late the publisher tells its age', async () => {
  vi.useFakeTimers();
  page.params = { openIssm: 2 };
  const answer = { code: 1, data: { is_authentication: true, is_adult: false, age: 7 } };
  // The answer comes after 6 seconds, one second after the operator was asked in the publisher's
  // place.
  const info = (done: (told: object) => void): void => void setTimeout(done, 6000, answer);
  vi.stubGlobal('VelInterRuntime', { h5_get_certification_info: info });
  vi.stubGlobal('fetch', async () => Response.json({ code: -8 }));
  vi.spyOn(UIPackage, 'getByName').mockReturnValue({} as never);
  const told = vi.mocked(issmAlert).mockReset();
  await IssmController.ins.checkShowIssm(() => {});
  await vi.advanceTimersByTimeAsync(7000);
  // Age 7 becomes status 3, which is refused although the operator's -8 has been dealt with
  // before.
  expect(told.mock.calls).toEqual([[expect.stringContaining('未满8周岁'), CommonUtil.leave]]);
  vi.useRealTimers();
});

test('whom the publisher knows comes in as such, though the operator has been asked meanwhile and knows nobody', async () => {
  vi.useFakeTimers();
  page.params = { openIssm: 3 };
  const later = <T>(time: number, answer: T) => new Promise<T>((come) => setTimeout(come, time, answer));
  const adult = { code: 1, data: { is_authentication: true, is_adult: true, age: 30 } };
  vi.stubGlobal('VelInterRuntime', {
    // The operator is asked at 5000 ms and answers at 6000, so the publisher's answer at 5500
    // falls in between and must win.
    h5_get_certification_info: (told: object) => later(5500, adult).then(told as never),
  });
  vi.stubGlobal('fetch', () => later(1000, Response.json({ code: -8 })));
  vi.spyOn(UIPackage, 'getByName').mockReturnValue({} as never);
  const enter = vi.fn();
  await IssmController.ins.checkShowIssm(enter);
  await vi.advanceTimersByTimeAsync(7000);
  expect([enter.mock.calls.length, vi.mocked(issmAlertView).mock.calls.length, realName.isAdult]).toEqual([1, 0, true]);
  vi.useRealTimers();
});

test('while nobody can be asked about names, the player may try again', () => {
  const enable = vi.fn();
  loaderEvents.on(LoaderEvent.EnableLogin, null, enable);
  // Reading ins creates the controller where no earlier test did, and its constructor registers
  // the listener for the next event.
  expect(IssmController.ins).toBeDefined();
  // Without an answer in the event, the controller takes the publisher as unreachable.
  loaderEvents.event(LoaderEvent.CertificationChange);
  expect(enable).toHaveBeenCalledExactlyOnceWith(true);
});

test('a minor who has just registered comes in while he reads about his limits', async () => {
  page.params = { openIssm: 3 };
  vi.stubGlobal('fetch', async () => Response.json({ code: 1, data: { issm: 4 } }));
  const told = vi.mocked(issmAlert).mockReset();
  const enter = vi.fn();
  loaderEvents.on(LoaderEvent.LoadGame, null, enter);
  loaderEvents.event(LoaderEvent.RealName, '安娜', '1');
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce());
  // The notice is handed over as a function, so it can be read again once the tables are there.
  const words = told.mock.lastCall![0] as () => string;
  expect(words()).toContain('您未满18周岁');
  // the tables come while he reads
  vi.spyOn(ConstConfig, 'getValue').mockReturnValue(60);
  // The same function now finds 60 in the tables and names one hour in place of the general words.
  expect(words()).toContain('法定节假日每天游戏时长最多为1小时');
  // Nobody has closed the notice, and the game was still told to load.
  expect(enter).toHaveBeenCalledOnce();
});

test('whose registration counts, though its answer was lost, comes in and is not asked again', async () => {
  page.params = { openIssm: 3 };
  vi.spyOn(UIPackage, 'getByName').mockReturnValue({} as never);
  let code = -8;
  // Only the registration request carries id_card: it gets -7, while the question about the status
  // gets the current code.
  const answer = (address: string) => (address.includes('id_card') ? { code: -7 } : { code, data: { issm: 1 } });
  vi.stubGlobal('fetch', async (address: string) => Response.json(answer(address)));
  const told = vi.mocked(issmAlert).mockReset();
  const asked = vi.mocked(issmAlertView).mockReset();
  const form = vi.mocked(issmNameView).mockReset();
  const enter = vi.fn();
  await IssmController.ins.checkShowIssm(enter);
  await vi.waitFor(() => expect(asked).toHaveBeenCalledOnce());
  // From here on the operator knows the player, as after a registration whose answer was lost.
  code = 1;
  loaderEvents.event(LoaderEvent.RealName, '陆远', '11010119900307001X');
  await vi.waitFor(() => expect(told.mock.lastCall?.[0]).toContain('无需重新认证'));
  // Closing the notice asks for the status again, and this time the answer lets the player in.
  told.mock.lastCall![1]!();
  await vi.waitFor(() => expect(enter).toHaveBeenCalledOnce());
  expect([asked.mock.calls.length, form.mock.calls.length]).toEqual([1, 0]);
});
