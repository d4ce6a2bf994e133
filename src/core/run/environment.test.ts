/*
 * Checks how the surroundings change what the client does: whether purchases are closed, how a
 * session ends, which device model is named. Hosts are imitated by stubbing the globals that
 * `findEnvironment` reads, after which the shared `environment` is chosen anew. The assertions
 * then go through `Paramas`, `CommonUtil` and `environment` as callers would.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { CommonUtil } from '#core/device/CommonUtil';
import { environment, findEnvironment } from './environment';
import { page } from './globals';
import { Paramas } from './Paramas';
import { reportToPublisher } from './publisher';

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)';
/**
 * The model is what stands between the last semicolon and `Build`, here `SM-G9750`.
 */
const ANDROID = 'Mozilla/5.0 (Linux; Android 10; SM-G9750 Build/QP1A)';

/** The client in one of its places, on a device. */
function openIn(place: 'browser' | 'miniGame' | 'nativeShell', offers: object = {}, userAgent = ANDROID): void {
  // The place's name is also the global's name that `findEnvironment` looks for; a browser is the
  // absence of both.
  if (place !== 'browser') vi.stubGlobal(place, offers);
  vi.stubGlobal('navigator', { userAgent });
  findEnvironment();
}
// The stubs must go first: choosing the environment before that would carry the last test's host
// into the next one.
afterEach(() => {
  vi.unstubAllGlobals();
  findEnvironment();
});

// Rows differ in one condition where possible. With type 1, an iPhone mini-game is closed at
// career level 3 and open at 4, unless `IOSOpenRechargeCareerLevel` 5 raises the bar. The type
// counts as text too, and audit version '2' matches the number 2.
test.each([
  // place, device, parameters, whether the publisher lets pay; then: purchases closed, currency hidden
  ['browser', IPHONE, {}, true, false, false],
  ['browser', IPHONE, { kolt_style: 'qnqd' }, true, true, false],
  ['browser', ANDROID, { closecz: true }, true, true, false],
  ['browser', ANDROID, { closeRechargeType: 2 }, false, false, false],
  ['browser', ANDROID, { auditCloseRecharge: true }, true, false, false],
  ['miniGame', IPHONE, { kolt_style: 'qnqd' }, true, false, false],
  ['miniGame', ANDROID, { auditCloseRecharge: true }, true, true, false],
  ['miniGame', ANDROID, { auditCloseRecharge: true, auditVersion: '2', cdnAuditVersion: 1 }, true, false, false],
  ['miniGame', ANDROID, { auditCloseRecharge: true, auditVersion: '2', cdnAuditVersion: 2 }, true, true, false],
  ['miniGame', IPHONE, { closeRechargeType: 1, careerLevel: 3 }, true, true, false],
  ['miniGame', IPHONE, { closeRechargeType: '1', careerLevel: 4 }, true, false, false],
  ['miniGame', IPHONE, { closeRechargeType: 1, careerLevel: 4, IOSOpenRechargeCareerLevel: 5 }, true, true, false],
  ['miniGame', ANDROID, { closeRechargeType: 1, careerLevel: 3 }, true, false, false],
  ['miniGame', ANDROID, { closeRechargeType: 2, closecz: true }, true, false, false],
  ['miniGame', ANDROID, { closeRechargeType: 2 }, false, true, true],
  ['miniGame', ANDROID, { closeRechargeType: 3, wx_recharge: 3 }, true, true, false],
  ['miniGame', ANDROID, { closeRechargeType: 3, wx_recharge: 1 }, true, false, false],
  ['miniGame', IPHONE, { closeRechargeType: 3, wx_recharge: 1 }, true, true, false],
] as const)('%s, %s, %o, may pay: %s', (place, device, parameters, can_pay, isClosed, isHidden) => {
  openIn(place, {}, device);
  vi.stubGlobal('VelInterRuntime', { check_h5_pay: () => ({ can_pay }) });
  // A copy, so that nothing written to the parameters reaches the table's row. It replaces the
  // whole object, since unstubbing doesn't restore `params`.
  page.params = { ...parameters };
  expect([Paramas.closeRecharge, Paramas.closeYuanBaoRelated]).toEqual([isClosed, isHidden]);
});

test('each place ends a session and names the device in its own way', () => {
  const done: string[] = [];
  const told = (place: Parameters<typeof openIn>[0], offers?: object): unknown[] => {
    openIn(place, offers);
    vi.stubGlobal('location', { protocol: 'http:', reload: () => done.push('page') });
    CommonUtil.reloadJS();
    CommonUtil.leave();
    // `splice` hands over the log and empties it, so the next place starts with no entries.
    return [environment.model, environment.isSecure, ...done.splice(0)];
  };
  // A browser has no way out of its own: `exit` falls back to `restart`, hence two reloads of the
  // page.
  expect(told('browser')).toEqual(['SM-G9750', false, 'page', 'page']);
  const container = { systemInfo: () => ({ model: 'M1' }), exitMiniProgram: () => done.push('exit') };
  expect(told('miniGame', container)).toEqual(['M1', true, 'page', 'exit']);
  const shell = { deviceInfo: () => '{"phonemodel":"N1"}', reloadScripts: (all: boolean) => done.push(`shell ${all}`) };
  vi.unstubAllGlobals();
  // The shell overrides only `restart`, yet leaving reaches `reloadScripts(true)` as well, because
  // the inherited `exit` calls it.
  expect(told('nativeShell', shell)).toEqual(['N1', false, 'shell true', 'shell true']);
});

test('a container that offers nothing is asked for nothing', () => {
  const complain = vi.spyOn(console, 'error').mockImplementation(() => {});
  openIn('miniGame');
  CommonUtil.leave();
  reportToPublisher({ action: 'loginEvent', base_data: {}, extend_data: {} });
  expect([environment.model, environment.channel]).toEqual([undefined, '']);
  // The single complaint comes from reading `model`, where the missing `systemInfo` throws and is
  // caught. Leaving and reporting must therefore have passed without an error message.
  expect(complain).toHaveBeenCalledExactlyOnceWith('获取机型失败！');
});
