/*
 * Checks the rules of the form and the choice of a status page as plain functions, without a view.
 * An empty string as the expected problem means that the question may be sent.
 */
import { expect, test } from 'vitest';
import { checkQuestion, convertStatusToIndex } from './feedback';

test.each([
  ['  ', '', '', '问题描述填写不正确'],
  ['好', '', '', ''],
  ['好', '13912345678', 'captain.lu@mail.starship.space', ''],
  ['好', '12912345678', '', '手机号填写不正确'],
  ['好', '1391234567', '', '手机号填写不正确'],
  ['好', '', 'captain@ship', '邮箱地址填写不正确'],
  ['好', '', 'a@b@c.de', '邮箱地址填写不正确'],
])('question "%s", phone "%s", e-mail "%s": %s', (content, phone, email, problem) => {
  expect(checkQuestion(content, phone, email)).toBe(problem);
});

test('every status has its page', () => {
  // 6 is above the most stars and -5 below the lowest status, so both fall back to page 0, as 0
  // itself does.
  expect([-1, -2, -3, -4, 1, 5, 0, 6, -5].map(convertStatusToIndex)).toEqual([0, 1, 2, 3, 4, 4, 0, 0, 0]);
});
