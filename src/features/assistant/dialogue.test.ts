import { expect, test } from 'vitest';
import { assistantMissionTable } from '#core/tables/t_assistant_mission';
import { loadTables } from '../../../sandbox/game/loadTables';
import { readTalk, type Talk } from './dialogue';

test('answers lead on, level by level, or end the talk', () => {
  const talk = readTalk('Hello#More#Other#Bye-1&More it is#Thanks-1&Other it is#Really?#No-1&Yes#Oh-1');
  expect(talk.answers.map(({ text, next }) => [text, next?.line])).toEqual([
    ['More', 'More it is'],
    ['Other', 'Other it is'],
    ['Bye', undefined],
  ]);
  expect(talk.answers[1]!.next!.answers[0]!.next!.line).toBe('Yes');
});

test('every talk of the game can be led to its end', async () => {
  await loadTables();
  const count = ({ answers }: Talk): number => 1 + answers.reduce((sum, { next }) => sum + (next ? count(next) : 0), 0);
  for (const { dialogue } of assistantMissionTable.all().filter(({ kind }) => kind === 2))
    expect([dialogue, count(readTalk(dialogue))]).toEqual([dialogue, dialogue.split('&').length]);
});
