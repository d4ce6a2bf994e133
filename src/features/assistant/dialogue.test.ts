/*
 * Checks how a dialogue's text is parsed into nodes and where its answers lead, first on small
 * samples and then on the talks in the game's tables.
 */
import { expect, test } from 'vitest';
import { assistantMissionTable } from '#core/tables/t_assistant_mission';
import { loadTables } from '../../../sandbox/game/loadTables';
import { AssistantChatData } from './dialogue';

// Each case gives a text and the goal of each answer to its first line. In the first, "Goodbye-1"
// holds the one sign, so one node follows: "Tell me more" leads to it, and "Goodbye-1" ends with
// 1. In the second, "Well-met" and "Bye-x" claim two nodes, and "x" is no number.
test.each([
  ['Hello#Tell me more#Goodbye-1&Here is more#Thanks-1', ['Here is more', 1]],
  // a line with the sign takes a node, too
  ['Well-met#Go on#And you?#Bye-x&One#A-1&Two#B-1&Three#C-1', ['One', 'Two', Number.NaN]],
  // without an ending there is none to lead to
  ['Hello#Go on&One#A-1', [undefined]],
])('the answers of %s lead to %j', (text, ends) => {
  const talk = AssistantChatData.parseChat(text);
  const led = talk.getChats().map((_, i) => talk.selectIndex(i));
  // Nodes are compared by their line alone; numbers and undefined stay as they are.
  expect(led.map((end) => (end instanceof AssistantChatData ? end.line : end))).toEqual(ends);
});

test('every talk of the game can be led to its end', async () => {
  await loadTables();
  // Follows each answer down to its end. Any number counts as an end, while undefined means that
  // an answer leads nowhere.
  const leadsOn = (talk: AssistantChatData): boolean =>
    talk.getChats().every((_, i) => {
      const next = talk.selectIndex(i);
      return next instanceof AssistantChatData ? leadsOn(next) : next !== undefined;
    });
  for (const { dialogue } of assistantMissionTable.all().filter(({ kind }) => kind === 2))
    expect([dialogue, leadsOn(AssistantChatData.parseChat(dialogue))]).toEqual([dialogue, true]);
});
