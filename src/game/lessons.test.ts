/*
 * Plays each lesson in the mission table with a player of its own: it presses whatever the guide
 * lights up until no steps are left, then signs in again to see whether the guide comes back.
 * Guide ids that fail are gathered in two lists and compared at the end, so one run names every
 * lesson that goes wrong instead of stopping at the first.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { missionTable } from '#core/tables/t_mission';
import { stage } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { getCompleteCondition, readConditions } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { isCovered } from '#widgets/isCovered';
import { mission, statusOf } from '../../sandbox/game/rules/mission';
import { testWorld } from '../../sandbox/testWorld';
import { loadPage, pass, signIn } from '../../test/page';
import { GuideController } from '../features/guide/GuideController';

const [LOOK, TOUCH] = [300, 120];
/** After so many looks a lesson leads nowhere. */
const PATIENCE = 200;
/** After so many a window that covers it is closed. */
const READ = 10;
/** Until the page has told what was gone through, and until a new one has led players somewhere. */
const [SAVED, LED] = [2000, 5000];

beforeAll(async () => {
  await loadPage();
  globalThis.isUndisturbed = true;
});

async function press(x: number, y: number): Promise<void> {
  stage.pointer('down', x, y);
  await pass(TOUCH);
  stage.pointer('up', x, y);
}

test('whoever presses what is lit comes to the end of each lesson, and is led there again only if he has missed it', async () => {
  const place = await testWorld();
  const endless: number[] = [];
  const mistaken: number[] = [];
  for (const { id, guideId, requestConditions } of missionTable.all().filter((row) => row.guideId)) {
    const needed = readConditions(requestConditions).find(({ type }) => type === Deed.NeedsLevel);
    // One level above what the mission asks for, and at least 6: no level condition gives max(5,
    // 0) + 1 = 6, a needed level of 30 gives 31.
    const player = place.grown(`${id}`, Math.max(5, needed?.num ?? 0) + 1);
    place.world.act(() => {
      const { missions } = player.session.of(mission);
      missions.find((task) => task.id === id)!.status = MissionStatus.Taken;
    });
    await signIn(player);
    const report = vi.spyOn(GameProxy.mission, 'completeGuide').mockReturnValue();
    // A guide that is no longer in the list counts as having no steps left, which ends the loop
    // below.
    const left = (): number =>
      GuideController.ins!['guides'].find((guide) => guide.guideId === guideId)?.steps.length ?? 0;
    let [idle, presses] = [0, 0];
    for (let looks = 0; left() && looks < PATIENCE; looks++) {
      await pass(LOOK);
      const object = GuideController.ins!['lit']?.object;
      // Nothing is lit, or the guide is hidden. Only the 10th, 20th and so on of such looks in a
      // row closes the topmost popup, since idle starts again at 0 after each press.
      if (!object || !ViewManager.isShow(ModuleType.Guide)) {
        // gains and the like are looked at first
        if (++idle % READ === 0) BaseGUIView.popupList.at(-1)?.dismiss();
        continue;
      }
      idle = 0;
      const { x, y } = object.localToGlobal(object.width / 2, object.height / 2);
      await press(x, y);
      presses++;
    }
    if (left()) endless.push(guideId);
    report.mockRestore();
    // some missions ask for more than their lesson shows
    if (place.world.act(() => statusOf(player.session, id)) !== MissionStatus.Taken) continue;
    await pass(SAVED);
    await signIn(player);
    await pass(LED);
    // A lesson counts as missed if nothing was ever pressed, or if the mission's first condition
    // is the guide itself.
    const isMissed = !presses || getCompleteCondition(id)[0]?.type === Deed.Guide;
    // This catches both mistakes: a guide that returns although the lesson was done, and one that
    // stays away although it was missed.
    if ((isCovered() || left() > 0) !== isMissed) mistaken.push(guideId);
  }
  expect([endless, mistaken]).toEqual([[], []]);
});
