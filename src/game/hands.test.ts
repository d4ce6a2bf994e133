/*
 * Tests touches with more than one finger, from the pointer events of the page down to what the
 * game does with them. While the screen sets up its listeners in beforeAll, these are caught in
 * hearers, and finger later calls them with events made by hand. All tests share one world and one
 * signed-in player, and open clears the screens before it shows the next. Calls that would change
 * the shared state or lead to another screen are mocked where only the attempt matters.
 */
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { itemTable } from '#core/tables/t_item';
import type { GObject } from '#engine/interface/GObject';
import { screen } from '#engine/screen';
import { stage } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { MoneyId } from '#rules/player/MoneyId';
import { guide } from '#ui/hooks/guide';
import { ViewManager } from '#ui/ViewManager';
import { give } from '../../sandbox/game/goods/bag';
import { presentHeroes } from '../../sandbox/game/people/heroes';
import { DAY, HOUR, weekOf } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { openWorld } from '../../test/arrivals';
import { closeAll, loadPage, pass, signIn } from '../../test/page';
import type { PackGetItemsWindow } from '../features/bag/views/PackGetItemsWindow';
import type { EvocationMainView } from '../features/evocation/views/EvocationMainView';
import type { LimitGamePlayView } from '../features/home/views/LimitGamePlayView';
import type { TrialTowerModule } from '../features/trialtower/views/TrialTowerModule';

/**
 * Ids of the two pointers. They have to differ, as that is how the events of one finger are told
 * from those of the other.
 */
const [PLAYING, RESTING] = [1, 2];
/** Until a screen is open and moves no more. */
const OPENING = 3000;

/** What the page does when it hears of a finger. */
const hearers = new Map<string, ((event: object) => void)[]>();
/**
 * Adds to the list instead of replacing it, so several listeners of one type are called in the
 * order in which they came.
 */
const addEventListener = (type: string, hearer: (event: object) => void): void => {
  hearers.set(type, [...(hearers.get(type) ?? []), hearer]);
};
function finger(type: 'down' | 'move' | 'up', x: number, y: number, pointerId = PLAYING, isPrimary = true): void {
  // Turns units of the stage into those of the page. At a scale of 0.5 and a left edge of 10, x =
  // 100 becomes 60.
  const [pageX, pageY] = [x * stage.scale + stage.left, y * stage.scale + stage.top];
  const event = { type: `pointer${type}`, pointerId, pageX, pageY, isPrimary, pointerType: 'touch' };
  for (const hear of hearers.get(event.type) ?? []) hear(event);
}
const middleOf = (object: GObject): { x: number; y: number } =>
  object.localToGlobal(object.width / 2, object.height / 2);

/** Opens a screen anew. */
async function open<T>(module: ModuleType, panel?: PanelType, data?: object): Promise<T> {
  closeAll();
  ViewManager.showView(module, panel, data as never);
  await pass(OPENING);
  return ViewManager.getView(panel ?? module) as T;
}
/** Taps while the thumb that holds the phone rests somewhere. */
async function tapBeside(thumb: { x: number; y: number }, object: GObject): Promise<void> {
  // The thumb comes first and is therefore the primary pointer. It slips by 30 units and stays
  // down until the other finger is up again, so the whole tap happens beside it.
  finger('down', thumb.x, thumb.y, RESTING);
  finger('move', thumb.x + 30, thumb.y, RESTING);
  await pass(600);
  const { x, y } = middleOf(object);
  // Not primary, as a browser reports a second finger while the first still rests.
  finger('down', x, y, PLAYING, false);
  await pass(80);
  finger('up', x, y, PLAYING, false);
  finger('up', thumb.x, thumb.y, RESTING);
  await pass(OPENING);
}

let place: TestWorld;
let hugo: Caller;
beforeAll(async () => {
  await loadPage();
  vi.stubGlobal('document', Object.assign({ addEventListener: () => {} }, globalThis.document));
  // Replaced only while the screen registers, so that listeners on the window end up in hearers
  // together with those on the canvas.
  const page = vi.spyOn(globalThis, 'addEventListener').mockImplementation(addEventListener as never);
  screen['listen']({ addEventListener, style: {} } as unknown as HTMLCanvasElement);
  page.mockRestore();
  // Counted from the week and not from now, so that the tests run at the same weekday and hour
  // whenever they are started.
  place = await testWorld(weekOf(Date.now()) + 12 * DAY + 20 * HOUR);
  hugo = place.grown('hugo', 80);
  place.world.live(1);
  const tickets = itemTable.all().filter(({ name }) => name.includes('召唤'));
  place.world.act(() =>
    give(
      hugo.session,
      tickets.map(({ id }) => ({ id, count: 50 })),
      true,
    ),
  );
  await signIn(hugo, openWorld);
  vi.spyOn(guide, 'isRunning').mockReturnValue(false);
  await pass(2 * OPENING);
});

test('the thumb that holds the phone chooses nothing when another finger draws heroes', async () => {
  // Replaced without an answer, so no tickets are spent and the screen stays as it is for the next
  // of the three taps.
  const draws = vi.spyOn(GameProxy.evocation, 'lottery').mockReturnValue();
  onTestFinished(() => draws.mockRestore());
  const view = await open<EvocationMainView>(ModuleType.EvocationMainView);
  // Noted before the first tap. If the thumb turned the page, the draws after it would carry
  // another id.
  const { id } = view['pool']!;
  // both sides turn to another pool when they are pressed, the middle opens a hero
  for (const x of [130, 300, 600]) await tapBeside({ x, y: 600 }, view.view.ten_btn);
  expect(draws.mock.calls.map(([pool]) => pool)).toEqual([id, id, id]);
});

test('neither a swipe that ends beside a menu nor the thumb that holds the phone closes it before a choice', async () => {
  const menu = await open<LimitGamePlayView>(ModuleType.Home, PanelType.LimitGamePlayView, { x: 100, y: 250 });
  // The swipe starts on the menu and ends 400 units below its middle, so only the lifting of the
  // finger happens beside it.
  const { x, y } = middleOf(menu);
  for (const [type, at] of [
    ['down', y],
    ['move', y + 400],
    ['up', y + 400],
  ] as const)
    finger(type, x, at);
  expect(menu.isShow).toBe(true);
  // Mocked only after the menu is open, since open needs the real one.
  const chosen = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  onTestFinished(() => chosen.mockRestore());
  await tapBeside({ x: 700, y: 900 }, menu.view.list_runningPlays.getItemByIndex(0)!);
  expect(chosen).toHaveBeenCalled();
});

test.each([
  [12, true],
  [60, false],
])('a finger that slips by %i units enters a floor of the tower: %s', async (way, enters) => {
  // 12 units still count as a tap and 60 as a swipe, so the limit has to stay between them. Down
  // and up lie apart by the same way as the move.
  const tower = await open<TrialTowerModule>(ModuleType.TrialTower);
  const { x, y } = middleOf(tower.view.scrollView.getEnterItem()!.view.btn_enter2);
  finger('down', x, y);
  finger('move', x, y + way);
  finger('up', x, y + way);
  await pass(OPENING);
  expect(ViewManager.isShow(PanelType.TrialTowerChallengeWindow)).toBe(enters);
});

test('a hero and the gold of the same present are told at once, so that a second tap hides neither', async () => {
  await open(ModuleType.Home);
  // Hero and coins are given in one act, so they belong to the same change of the world.
  place.world.act(() => {
    presentHeroes(hugo.session, 1, () => heroTable.all()[0]!.id);
    give(hugo.session, [{ id: MoneyId.coin, count: 30_000 }]);
  });
  const isOpen = (): boolean => ViewManager.isShow(PanelType.PackGetItemsWindow);
  // Looks every 50 ms, to read the window as soon as it opens. By then the list must already hold
  // both, as entries that came later could be missed by a quick tap.
  for (let time = 0; time < OPENING && !isOpen(); time += 50) await pass(50);
  const { view } = ViewManager.getView(PanelType.PackGetItemsWindow) as PackGetItemsWindow;
  expect(view.list_item.data).toHaveLength(2);
});
