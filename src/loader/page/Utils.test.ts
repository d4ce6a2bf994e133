import { beforeEach, expect, test, vi } from 'vitest';
import { Framework } from '#core/device/Framework';
import { page } from '#core/run/globals';
import { PhpPoint } from '#core/run/PhpPoint';
import { askToReload } from './recover';
import { Utils } from './Utils';

vi.mock('./recover', () => ({ askToReload: vi.fn() }));
let sent: string[];

beforeEach(() => {
  page.params = { gameVersion: 'v7' };
  sent = [];
  vi.spyOn(PhpPoint, 'send').mockImplementation((_type, info) => void sent.push(info!));
});

test("the operator gets the page's first errors; one in the game itself offers to start it anew", () => {
  const fail = (message: string, stack: string): void => Utils.onError(message, Object.assign(new Error(), { stack }));
  for (let i = 0; i < 4; i++) {
    Utils.onError('Script error.');
    fail(`error ${i}`, 'at chunks/other.js');
  }
  expect(askToReload).not.toHaveBeenCalled();
  for (let i = 4; i < 9; i++) fail(`error ${i}`, 'at https://host/js/Game.js?v=1:2:3');
  expect(askToReload).toHaveBeenCalledOnce();
  expect(sent).toHaveLength(5);
  expect(sent[0]).toBe('fileVersion:v7,error 0\nat chunks/other.js');
});

test('of the errors that the game collects, two are sent and the rest is dropped', () => {
  Framework.reports.push('a', 'b', 'c', 'd');
  for (let i = 0; i < 3; i++) Utils.sendPhpError();
  expect(sent).toEqual(['fileVersion:v7,a', 'fileVersion:v7,b']);
  expect(Framework.reports).toEqual([]);
});
