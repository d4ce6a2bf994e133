/*
 * Buys an entry through `buyCopyNum` with the notices, the dialogue and the session stubbed, and
 * checks what the player reads and whether a request follows. The stubs write into the one list
 * `told`, so the order between them is checked too. The server's reply waits in `answer` until the
 * test calls it, which separates what comes before it from what comes after.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { useSession } from '#net/calls';
import { record } from '#net/records';
import { TPlayerCopyData } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { Alert, AlertType } from '#ui/views/Alert';
import { openWidgets } from '../../../test/openWidgets';
import { CopyCache } from './CopyCache';
import { CopyProxy } from './CopyProxy';

vi.mock('#widgets/toRecharge', () => ({ toRecharge: vi.fn() }));
/** All texts shown to the player and all requests, in order. */
let told: string[];
/**
 * Not cleared between cases, so the row that sends has to stay last: a silent row after it would
 * run the old reply.
 */
let answer: (() => void) | undefined;

beforeAll(async () => {
  await openWidgets();
  vi.spyOn(notices, 'roll').mockImplementation((text) => void told.push(text));
  vi.spyOn(notices, 'short').mockImplementation((id) => void told.push(`short of ${id}`));
  vi.spyOn(Alert, 'show').mockImplementation((question, { callBack } = {}) => {
    told.push(question as string);
    callBack!(AlertType.YES);
    return undefined;
  });
  const send = (_method: number, _args: unknown, reply: (code: number, data: null) => void): void => {
    told.push('sent');
    answer = () => reply(0, null);
  };
  useSession({ send, showErrorMsg: vi.fn() });
});
beforeEach(() => {
  told = [];
});

// With 49 diamonds the price isn't covered, so recharging is offered. After one entry at VIP 0 the
// refusal comes first, whether there are 0 diamonds or 50. VIP 3 may still buy, and only then is
// something sent.
test.each([
  { vip: 0, diamonds: 49, bought: 0, reads: ['您的钻石不足，是否前往充值？'] },
  { vip: 0, diamonds: 0, bought: 1, reads: ['今日可购次数已用完，请明日再来'] },
  { vip: 0, diamonds: 50, bought: 1, reads: ['今日可购次数已用完，请明日再来'] },
  {
    vip: 3,
    diamonds: 50,
    bought: 1,
    reads: [expect.stringMatching(/^是否消耗50<img .*钻石.*购买1次？<br>（今日有效）\n剩余可购买次数：1$/), 'sent'],
  },
])('VIP $vip with $diamonds diamonds, after $bought entries', ({ vip, diamonds, bought, reads }) => {
  const copy = CopyConfig.getCfgByCopyType(CopyType.TianJie)!;
  // A new cache, so that entries bought in the row before don't count.
  Object.assign(Cache, { copy: new CopyCache() });
  Cache.copy.setPlayerCopyData(record(TPlayerCopyData, { copyGroup: copy.group, payNum: bought }));
  vi.spyOn(Cache.role, 'vipLevel', 'get').mockReturnValue(vip);
  vi.spyOn(Cache.role.money, 'getMoney').mockReturnValue(diamonds);
  new CopyProxy().buyCopyNum(copy, 1);
  expect(told).toEqual(reads);
  answer?.();
  expect(told.slice(reads.length)).toEqual(answer ? ['购买次数成功'] : []);
});
