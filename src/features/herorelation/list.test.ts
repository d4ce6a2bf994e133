/*
 * Checks that an open story follows its bond when the list is sorted anew. The third bond is
 * opened, made active in the cache, and should then stand first as the open row.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { LayerManager } from '#ui/views/LayerManager';
import { openGame } from '../../../test/openWidgets';

test('a bond that becomes active rises in the list, and its story goes on there', async () => {
  await openGame(['HeroRelation']);
  await import('./screens');
  const { HeroRelationView } = await import('./views/HeroRelationView');
  vi.spyOn(GameProxy.heroRelation, 'isClickStory').mockReturnValue();
  const { heroRelation } = Cache;
  const third = heroRelation.getRelations()[2]!;
  const page = new HeroRelationView(PackNameEnum.HeroRelation);
  page.viewName = 'HeroRelationView';
  page.setParent(LayerManager.UI_Popup);
  page.show();
  const rows = (): { isOpen: boolean; showStory(isShown: boolean): void }[] =>
    page.view.list_relations.children as never[];
  rows()[2]!.showStory(true);
  // The cache is filled directly here, so the update event has to be sent by hand.
  heroRelation.relationInfo = { relationGroups: [third.id], wait_activateGroups: [] } as never;
  Dispatcher.event(LocalEventName.HeroRelationUpdated);
  // The view puts its refresh off, so the timer must move before the list is read.
  timer.advance(50);
  expect(page.view.list_relations.data![0]).toBe(third);
  expect(
    rows()
      .map(({ isOpen }) => isOpen)
      .indexOf(true),
  ).toBe(0);
  // indexOf finds just the first open row; this rules out a second one.
  expect(rows().filter(({ isOpen }) => isOpen)).toHaveLength(1);
});
