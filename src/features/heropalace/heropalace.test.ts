import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { LayerManager } from '#ui/views/LayerManager';
import { openGame, press } from '../../../test/openWidgets';
import { HeroDecomposOkWindow } from './views/decomposeWindows';
import { HeroDecomposPanel } from './views/HeroDecomposPanel';

beforeAll(() => openGame(['HeroPalace']));

test('whoever takes heroes apart hears how many, also of those whom the list hides', () => {
  const question = new HeroDecomposOkWindow();
  const roles = [1, 2, 3].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101, star: 3, level: 1 }));
  question.show({ roles, unseen: 2 });
  expect(question.view.txt_note.text).toMatch(/3名英雄（含其他种族2名）/);
});

test('清空 is only there while it has somebody to let go of', () => {
  Cache.player.roles = [record(TPlayerRole, { roleId: 1, heroId: 10101, star: 3, level: 1 })];
  const page = new HeroDecomposPanel(PackNameEnum.HeroPalace);
  page.viewName = 'HeroDecomposPanel';
  page.setParent(LayerManager.UI_Popup);
  page.show();
  const { btn_speed, btn_noSpeed, phyleIconList } = page.view;
  press(btn_speed);
  const isThere = [0, 2, 1].map((race) => {
    phyleIconList.selectedIndex = race;
    return btn_noSpeed.visible;
  });
  expect(isThere).toEqual([true, false, true]);
});
