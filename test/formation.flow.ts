import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Place {
  roleId: number;
  copyType: number;
  team: number;
  pos: number;
}

/**
 * A line-up is put together by presses, dragging and one button, refuses what its rules forbid, and is the same after
 * saving; so are three teams.
 */
export default async function formation(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=tactician&stage=60`);
  const sandbox = new Sandbox(address);
  const saved = async (copyType: number): Promise<Place[]> => {
    const [role] = await sandbox.roles('tactician');
    const { arranges } = role!.families.heroes as { arranges: Place[] };
    return arranges.filter((place) => place.copyType === copyType).sort((a, b) => a.team - b.team || a.pos - b.pos);
  };
  const open = (): Promise<void> => player.open(ModuleType.Formation);
  await player.enter();
  await player.seesHome();
  const before = await saved(2);

  await open();
  await player.press('item_5');
  await player.drag('item_4', 'item_5');
  await player.press('btn_ok');
  await player.reads('保存编队成功');
  const after = await saved(2);
  assert.deepEqual(
    after.map(({ pos }) => pos),
    [1, 2, 3, 5],
  );
  assert.equal(after[3]!.roleId, before[3]!.roleId);
  await player.page.reload();
  await player.enter();
  await player.seesHome();
  await open();
  await player.drag('item_1', 'item_4');
  await player.reads('坦克只能放在第1排');
  await player.press('btn_onekey');
  await player.press('btn_ok');
  await player.reads('保存编队成功');
  assert.equal((await saved(2)).length, 5);

  const openTeams = (): Promise<void> =>
    player.open(ModuleType.Formation, PanelType.FormationTeamView, { copyType: 23 });
  // the message of an earlier save may still be visible, but the window only closes after the answer
  const saveTeams = async (): Promise<void> => {
    await player.press('btn_save');
    await player.until((panel) => !ViewManager.isShow(panel), PanelType.FormationTeamView);
  };
  const team = async (number: number): Promise<number[]> =>
    (await saved(23)).filter((place) => place.team === number).map(({ roleId }) => roleId);
  await openTeams();
  await saveTeams();
  const [second, third] = [await team(1), await team(2)];
  await openTeams();
  // the last two heroes change places
  await player.press('btn_cut');
  await saveTeams();
  assert.deepEqual([await team(1), await team(2)], [third, second]);
}
