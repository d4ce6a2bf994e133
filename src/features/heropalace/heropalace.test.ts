import { expect, test } from 'vitest';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { openGame } from '../../../test/openWidgets';
import { HeroDecomposOkWindow } from './views/decomposeWindows';

test('whoever takes heroes apart hears how many, also of those whom the list hides', async () => {
  await openGame(['HeroPalace']);
  const question = new HeroDecomposOkWindow();
  const roles = [1, 2, 3].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101, star: 3, level: 1 }));
  question.show({ roles, unseen: 2 });
  const { txt_note, itemList } = question.view;
  expect(txt_note.text).toMatch(/3名英雄（含其他种族2名）/);
  question.show({ roles: Array(120).fill(roles[0]), unseen: 110 });
  expect(txt_note.y + txt_note.height).toBeLessThanOrEqual(itemList.y);
});
