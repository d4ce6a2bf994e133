/*
 * Checks the texts about time played against a small table of constants written for the purpose,
 * so that the expected numbers don't depend on the game's real data.
 */
import { beforeAll, expect, test } from 'vitest';
import { ConfigParse } from '#core/config/ConfigParse';
import { writeTables } from '../../../tools/tables/dataFiles';
import { readTables } from '../../../tools/tables/schema';
import { incomeText, usedUpText } from './playTime';

beforeAll(() => {
  const constants = readTables().find(({ name }) => name === 't_const')!;
  const rows = [
    { name: 'AddictionLimit', map: '180#50&300#100', value: 300 },
    { name: 'MoreAddictionLimit', value: 180, value2: 90 },
  ];
  ConfigParse.open('preloadData', writeTables([{ ...constants, rows }]));
});

// Seconds are rounded up to minutes: 61 become 2, and 179 * 60 + 1 reach 180, where the cut of 50
// begins. At 300 the cut is 100, and the 5 hours are the constant's value of 300 divided by 60.
test.each([
  [61, '您累计在线时间已满2分钟，请合理安排游戏时间。'],
  [3599, '您累计在线时间已满1小时，请合理安排游戏时间。'],
  [179 * 60, '您累计在线时间已满2小时59分钟，请合理安排游戏时间。'],
  [179 * 60 + 1, '您已累计在线3小时，当前收益变成正常的50%，请合理安排游戏时间。'],
  [300 * 60, '您已进入不健康游戏时间，当前收益降为零，直到您的累计下线时间满5小时后，才能恢复正常'],
])('%i seconds of play: %s', (seconds, text) => {
  expect(incomeText(seconds)).toBe(text);
});

test('a minor whose day is over hears both limits', () => {
  const limits = '工作日每天游戏时长最多为1小时30分钟，法定节假日每天游戏时长最多为3小时';
  expect(usedUpText(false)).toBe(`你今日的在线时间已满1小时30分钟。（未成年用户${limits}）`);
  expect(usedUpText(true)).toBe(`你今日的在线时间已满3小时。（未成年用户${limits}）`);
});
