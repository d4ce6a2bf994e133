/*
 * Checks what the game derives from its tables: whether a feature is open, constants, translated
 * texts and error tips. Before each test three tables are written with their real columns but the
 * rows given here, next to a small language file, and the player stands at level 30 and checkpoint
 * 101. Spies are undone after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { writeClientConfig, writeTables } from '../../../tools/tables/dataFiles';
import { type RowData, readTables } from '../../../tools/tables/schema';
import { notices } from '../device/notices';
import { Paramas } from '../run/Paramas';
import { ClockManager } from '../time/ClockManager';
import { ConfigParse } from './ConfigParse';
import { ConstConfig } from './ConstConfig';
import { ErrorCodeConfig } from './ErrorCodeConfig';
import { Lang } from './Lang';
import { Language } from './Language';
import { OpenConfig } from './OpenConfig';

const sources = readTables();
/**
 * Parts joined by & must hold together, and condition2 is a second way in. At level 30 and
 * checkpoint 101, 1#30 and 2#100 are met and 1#99 isn't, so Either opens by condition2. Free has
 * an empty condition and opens without regard to its second.
 */
const features: RowData[] = [
  { openKey: 'Both', condition: '1#30&2#100' },
  { openKey: 'Either', condition: '1#99', condition2: '2#100' },
  { openKey: 'Free', condition: '', condition2: '1#99' },
  { openKey: 'Shown', condition: '1#99', closedStyle: 3, closedText: '99级开放' },
  { openKey: 'Hidden', condition: '1#99', closedStyle: 1, closedText: '还没到' },
];
const errors: RowData[] = [{ code: 31, name: 'BagFull', text: '背包已满', template: '背包已满：{1}' }];
const constants: RowData[] = [{ name: 'StarTrek', map: '1#5&2#9', value: 7 }];

beforeEach(() => {
  const table = (name: string, rows: RowData[]) => ({ ...sources.find((source) => source.name === name)!, rows });
  ConfigParse.open(
    'preloadData',
    writeTables([table('t_open', features), table('t_const', constants), table('t_error_code', errors)]),
  );
  ConfigParse.open('clientCfg', writeClientConfig({ language: { 再见: 'Bye {0}', 名单: 'a,b' } }));
  // The first test overwrites checkpoint on this shared object, and this puts it back.
  Object.assign(OpenConfig.progress, { level: () => 30, checkpoint: () => 101 });
});
afterEach(() => void vi.restoreAllMocks());

test('features open by level, checkpoint and their second condition', () => {
  const roll = vi.spyOn(notices, 'roll');
  const open = (): boolean[] => ['Both', 'Either', 'Free', 'Unknown'].map((key) => OpenConfig.isOpen(key));
  expect(open()).toEqual([true, true, true, true]);
  OpenConfig.progress.checkpoint = () => 100;
  expect(OpenConfig.isOpen('Both', false)).toBe(false);
  expect(roll).not.toHaveBeenCalled();
  // Level 99 is out of reach for both, yet closedStyle 3 answers true and rolls nothing, while
  // closedStyle 1 answers false and rolls its text.
  expect([OpenConfig.isOpen('Shown', true, true), OpenConfig.isOpen('Hidden', true, true)]).toEqual([true, false]);
  expect(roll).toHaveBeenCalledExactlyOnceWith('还没到');
});

// Months count from zero, so these days are 1 and 2 February 2026.
test.each([
  ['5#65', new Date(2026, 1, 1, 12), true], // a Sunday
  ['5#65', new Date(2026, 1, 2, 12), false],
  ['5#0', new Date(2026, 1, 1, 12), false],
  ['99#5', new Date(2026, 1, 1, 12), true],
])('the condition %s on %s', (condition, day, met) => {
  vi.spyOn(ClockManager.inst, 'nowDate', 'get').mockReturnValue(day);
  expect(OpenConfig.checkOpenByCondition(condition)).toBe(met);
});

test('constants, and what the table lacks', () => {
  expect([1, 2, 3].map((key) => ConstConfig.getMapValue('StarTrek', key))).toEqual([5, 9, 0]);
  expect(ConstConfig.getValue('StarTrek')).toBe(7);
  expect([ConstConfig.getValue('Team'), ConstConfig.getStr('Team'), ConstConfig.getMapValue('Team', 0)]).toEqual([
    0,
    '',
    0,
  ]);
});

test('texts are translated and filled in one pass', () => {
  expect([Lang.get('{0}分{1}秒', 3, 5), Lang.get('{0}分{1}秒', [3, 5])]).toEqual(['3分5秒', '3分5秒']);
  // {0} becomes the text {1}, which isn't filled again, and {2} stays because it has no value.
  expect(Lang.get('{0}和{1}、{2}', '{1}', 'x')).toBe('{1}和x、{2}');
  expect(Lang.get('再见', '陆远')).toBe('Bye 陆远');
  Paramas.setParam('platform', '默认');
  expect(Lang.get('再见')).toBe('再见');
  Paramas.setParam('platform', undefined);
  // Here the whole array fills {0}, joined by a comma, whereas Lang.get above spreads it.
  expect([Language.getStringByParam('再见', ['a', 'b']), Language.getArray('名单')]).toEqual(['Bye a,b', ['a', 'b']]);
});

test('errors of the server as tips', () => {
  // A detail that comes along fills {1} of the template; without one the plain text is the tip.
  expect([ErrorCodeConfig.getTip(31), ErrorCodeConfig.getTip(31, '差3格'), ErrorCodeConfig.getTip(99)]).toEqual([
    '背包已满',
    '背包已满：差3格',
    '',
  ]);
  expect([ErrorCodeConfig.getErrorId('BagFull'), ErrorCodeConfig.getString(99)]).toEqual([31, '没有错误信息:99']);
});
