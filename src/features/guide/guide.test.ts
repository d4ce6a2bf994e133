/*
 * Plays lessons of the tutorial against a small bar of four buttons, with the clock and the finger
 * moved by hand. A lesson starts through MissionGuideUpdate or jumGuide, pass lets its tweens and
 * timers run, press taps the page, and the checks read which buttons were clicked and whether the
 * guide's view is shown. The bar from the first test and the list of clicks are shared by later
 * tests, so their order matters, and whoever moves or hides the bar has to put it back.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import '#engine/interface/library';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { guideTable } from '#core/tables/t_guide';
import { GGraph } from '#engine/interface/GGraph';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { fonts } from '#engine/stage/textLayout';
import { GameProxy } from '#net/GameProxy';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { PackageManager } from '#ui/packages/PackageManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { GButton } from '#ui/parts/GButton';
import { GComponent } from '#ui/parts/GComponent';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import { loadTables } from '../../../sandbox/game/loadTables';
import { GuideController } from './GuideController';
import './guide';
import './screens';
import { GuideManager } from './GuideManager';

const TOUR = { guideId: 100690, missionId: 10069 };
/**
 * Moves the clock in steps of 20 milliseconds, tweens before timers, so that waits which start
 * further waits get their turn. A remainder is rounded up: 30 takes two steps, which makes 40
 * milliseconds.
 */
const pass = (milliseconds: number): void => {
  for (let left = milliseconds; left > 0; left -= 20) {
    Tween.advance(20);
    timer.advance(20);
  }
};
/** Milliseconds that a finger stays on a button. */
const TOUCH = 120;
const pressed: string[] = [];
const completeGuide = vi.fn();

/** Has the class name by which guides name the bar. */
class NavbarModule extends BaseGUIView {
  /**
   * Button i covers x from 180 * i to 180 * i + 100 and y from 1000 to 1100. While the bar stands
   * at 0, taps at 50, 230, 410 and 590 therefore hit the middles of btn_dating, btn_other,
   * btn_zhandou and btn_yingxiong.
   */
  override initUI(): void {
    const bar = new GComponent();
    ['btn_dating', 'btn_other', 'btn_zhandou', 'btn_yingxiong'].forEach((name, i) => {
      const button = new GButton();
      button.name = name;
      button.setSize(100, 100);
      button.setXY(i * 180, 1000);
      button.clickDelay = -1;
      button.onClick(null, () => void pressed.push(name));
      bar.addChild(button);
    });
    this.view = this.addChild(bar) as never;
    super.initUI();
  }
}
/**
 * No time passes after the finger lifts, so what a tap sets going on a timer needs a pass before
 * it can be checked.
 */
const press = (x: number): void => {
  stage.pointer('down', x, 1050);
  pass(TOUCH);
  stage.pointer('up', x, 1050);
};
let bar: NavbarModule;
const isLit = (): boolean => ViewManager.isShow(ModuleType.Guide);

beforeAll(async () => {
  await loadTables();
  // Fonts and packages come from the build folder, relative to the working directory, so the
  // assets have to be built before these tests can run.
  Object.assign(fonts, JSON.parse(readFileSync('build/assets/fui/theme.json', 'utf8')).fonts);
  for (const name of ['Common', 'Guide']) UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(true);
  vi.spyOn(PackageScreens, 'missing').mockReturnValue([]);
  Object.assign(Cache, {
    mission: { getMissionById: () => ({ status: 1 }), isCompleteGuide: true, setTaught() {} },
    story: { isPlayGuide: true, isFree: true },
    role: { levelUps: 0 },
  });
  Object.assign(GameProxy, { mission: { completeGuide } });
  UIExtensionManager.init();
  LayerManager.init();
  ControllerManager.init();
});

test('only what is lit can be pressed; covered or outside the page it stays dark, and all else can be pressed', () => {
  bar = new NavbarModule(LayerManager.UI_Navbar);
  bar.show();
  GuideManager.registerGuide(bar);
  // a new level is told before
  Cache.role.levelUps = 1;
  Dispatcher.raise(LocalEventName.MissionGuideUpdate, TOUR);
  pass(1000);
  expect(isLit()).toBe(false);
  Cache.role.levelUps = 0;
  pass(1000);
  expect(isLit()).toBe(true);
  press(230);
  expect(pressed).toEqual([]);

  // At 720 by 1280 the graph lies over the bar's buttons, so the hit test at the middle of the lit
  // button finds the graph instead and isFree fails.
  const window = new GGraph();
  window.setSize(720, 1280);
  LayerManager.UI_Popup.addChild(window);
  pass(3000);
  expect(isLit()).toBe(false);
  window.removeFromParent();
  // Puts the middle of btn_dating 50 pixels beyond the right edge, which isFree turns down before
  // it looks for a hit.
  bar.x = stage.width;
  pass(3000);
  expect(isLit()).toBe(false);
  bar.x = 0;
  pass(1000);
  // at its edge
  press(1);
  pass(1000);
  // The second step lights btn_zhandou, so another tap on btn_dating must add nothing to the list.
  press(50);
  expect(completeGuide).not.toHaveBeenCalled();
  press(410);
  expect(pressed).toEqual(['btn_dating', 'btn_zhandou']);
  expect(completeGuide).toHaveBeenCalledWith(TOUR.guideId);
  pass(100);
  press(230);
  expect([isLit(), pressed.at(-1)]).toEqual([false, 'btn_other']);
});

test('who took the gift before the page was loaded anew is led on from there', () => {
  // A class without a name of its own takes that of its constant, and registerGuide files views
  // under the class name, so the constant must be spelled like the host in the guide table.
  const HomeModule = class extends BaseGUIView {
    /**
     * Null says that the step is no longer needed; undefined would make getTargetPoint look for
     * the step's target in the view.
     */
    override guideTarget = () => null;
  };
  const home = new HomeModule();
  Dispatcher.raise(LocalEventName.MissionGuideUpdate, { guideId: 300110, missionId: 30011 });
  pass(1000);
  press(50);
  home.show();
  GuideManager.registerGuide(home);
  pass(1000);
  expect(isLit()).toBe(true);
  press(590);
  expect(pressed.at(-1)).toBe('btn_yingxiong');
  home.hide();
});

test('a lesson that begins at the bar leaves a screen alone that the player has opened, and comes when he closes it', () => {
  const screen = new BaseGUIView(LayerManager.UI_Main);
  screen.show();
  GuideController.jumGuide(TOUR.guideId);
  pass(20_000);
  expect(isLit()).toBe(false);
  screen.hide();
  pass(1000);
  expect(isLit()).toBe(true);
  GuideController.jumGuide(0);
});

test('a question over a lesson can be answered, and stays until it is', () => {
  GuideController.jumGuide(TOUR.guideId);
  pass(3000);
  const question = Object.assign(new BaseGUIView(LayerManager.UI_Popup), { modal: true });
  const answer = question.addChild(new GGraph());
  for (const part of [question, answer]) part.setSize(100, 100);
  answer.on('click', null, () => question.hide());
  // The question now covers x from 500 to 600 and y from 1000 to 1100, and the answer fills it, so
  // the tap at 230 misses both and the one at 550 hits the answer.
  question.setXY(500, 1000);
  question.show();
  Dispatcher.raise(LocalEventName.ViewOpenComplete, 'BaseGUIView', question);
  pass(1000);
  press(230);
  expect(question.isShow).toBe(true);
  press(550);
  expect(question.isShow).toBe(false);
  GuideController.jumGuide(0);
});

test('a guide that a developer tries out is shown once and reported to nobody', () => {
  // The first test has used this mock, too, and the last check expects no calls whatsoever.
  completeGuide.mockClear();
  GuideController.jumGuide(TOUR.guideId);
  pass(1000);
  expect(isLit()).toBe(false);
  pass(2000);
  for (const x of [50, 410]) {
    press(x);
    pass(1000);
  }
  expect([isLit(), pressed.slice(-2)]).toEqual([false, ['btn_dating', 'btn_zhandou']]);
  pass(20_000);
  expect([isLit(), completeGuide.mock.calls]).toEqual([false, []]);
  GuideController.jumGuide(0);
});

test('what a lesson lights takes the next tap, however soon it comes at the same place', () => {
  pressed.length = 0;
  GuideController.jumGuide(TOUR.guideId);
  // Stops within 20 milliseconds of the view being shown, so that the finger comes down while
  // GuideView still locks the newly lit control, which it does for 200 milliseconds.
  while (!isLit()) pass(20);
  // comes down before the lesson lets its button go, and presses nothing
  stage.pointer('down', 50, 1050);
  // Outlasts the lock with the finger still down: a tap that began too early must not count, even
  // if it ends after the unlocking.
  pass(220);
  stage.pointer('up', 50, 1050);
  pass(200);
  press(50);
  // Brings btn_zhandou from 360 to 0, so that the second step is lit exactly where btn_dating was
  // and gets its tap at the same point.
  bar.x = -360;
  pass(1000);
  press(50);
  expect(pressed).toEqual(['btn_dating', 'btn_zhandou']);
  bar.x = 0;
  pass(1000);
  GuideController.jumGuide(0);
});

test('one press closes what covers a lesson, which goes on and ends once; a lesson without its view ends, too', () => {
  const ended = vi.fn();
  Dispatcher.on(LocalEventName.GuideEnd, ended, ended);
  GuideController.jumGuide(TOUR.guideId);
  pass(3000);
  const windows = [new BaseGUIView(LayerManager.UI_Popup), new BaseGUIView(LayerManager.UI_Popup)];
  for (const window of windows) {
    window.show();
    Dispatcher.raise(LocalEventName.ViewOpenComplete, 'BaseGUIView', window);
  }
  pass(20_000);
  // A tap away from the lit button lands on the shade, whose click calls closePauseViews; this one
  // tap has to close both windows.
  press(230);
  expect(windows.some(({ isShow }) => isShow)).toBe(false);
  for (const x of [50, 410]) {
    pass(1000);
    expect(ended).not.toHaveBeenCalled();
    press(x);
  }
  pass(1000);
  expect(ended).toHaveBeenCalledTimes(1);

  GuideController.jumGuide(TOUR.guideId);
  pass(3000);
  // With the bar hidden getTargetPoint gives undefined, and the lesson has to give up within the
  // next 20 seconds, which raises GuideEnd a second time.
  bar.hide();
  pass(20_000);
  expect([isLit(), ended.mock.calls.length]).toEqual([false, 2]);
  bar.show();
  Dispatcher.off(LocalEventName.GuideEnd, ended, ended);
  GuideController.jumGuide(0);
});

test('the next step waits for the screen that the last one has opened, however long that takes', () => {
  GuideController.jumGuide(TOUR.guideId);
  pass(3000);
  press(50);
  // While this answers true the second step has to stay dark, although its button is on the bar
  // the whole time.
  const going = vi.spyOn(ControllerManager, 'isGoing', 'get').mockReturnValue(true);
  pass(20_000);
  expect(isLit()).toBe(false);
  going.mockReturnValue(false);
  pass(1000);
  press(410);
  expect(pressed.slice(-2)).toEqual(['btn_dating', 'btn_zhandou']);
  pass(1000);
  expect(isLit()).toBe(false);
  GuideController.jumGuide(0);
});

test('the next step waits for a tab whose page is still on its way', () => {
  const button = (): GButton => Object.assign(new GButton(), { clickDelay: -1 });
  const PlayerModule = class extends BaseGUIView {
    readonly tab = button();
    override guideTarget = () => this.tab;
  };
  const RobotCorePanel = class extends BaseGUIView {
    readonly egg = button();
    override guideTarget = () => this.egg;
  };
  const screen = new PlayerModule(LayerManager.UI_Main);
  const panel = new RobotCorePanel(LayerManager.UI_Main);
  for (const [view, part] of [[screen, screen.tab] as const, [panel, panel.egg] as const]) {
    part.setSize(100, 100);
    view.addChild(part);
    view.setXY(0, 300);
    GuideManager.registerGuide(view);
  }
  GuideController.jumGuide(300080);
  pass(3000);
  press(590);
  screen.show();
  pass(1000);
  // The tab lies between y 300 and 400, where press can't reach it, since that taps at 1050.
  stage.pointer('down', 50, 350);
  pass(TOUCH);
  stage.pointer('up', 50, 350);
  pass(5000);
  // The panel is registered but not shown, so hostOf leaves it out and the step has no target yet.
  expect(isLit()).toBe(false);
  panel.show();
  pass(1000);
  expect(isLit()).toBe(true);
  for (const view of [panel, screen]) view.hide();
  GuideController.jumGuide(0);
});

test('who goes elsewhere while the screen of a lesson is on its way is led there once more when he is free', () => {
  const lesson = { guideId: 100140, missionId: 10014 };
  const taken = vi.fn();
  Dispatcher.on(LocalEventName.MissionTaken, taken, taken);
  const elsewhere = Object.assign(new BaseGUIView(LayerManager.UI_Main), { moduleType: ModuleType.Player });
  elsewhere.show();
  Dispatcher.raise(LocalEventName.MissionGuideUpdate, lesson);
  pass(30_000);
  expect(taken).not.toHaveBeenCalled();
  elsewhere.hide();
  pass(60_000);
  // Compares the whole list of calls, so being led there twice fails just like not being led at
  // all.
  expect(taken.mock.calls).toEqual([[lesson.missionId]]);
  Dispatcher.off(LocalEventName.MissionTaken, taken, taken);
});

test('who hurries from battle to battle during the opening is led back to it all the same', () => {
  const taken = vi.fn();
  Dispatcher.on(LocalEventName.MissionTaken, taken, taken);
  Object.assign(Cache.mission, { isCompleteGuide: false });
  Dispatcher.raise(LocalEventName.MissionGuideUpdate, { guideId: 100030, missionId: 10003 });
  // Eight rounds of 2 seconds free and 4 seconds busy: in these 48 seconds the player is never
  // free for more than 2 seconds at a stretch.
  for (let battles = 0; battles < 8; battles++) {
    pass(2000);
    Object.assign(Cache.story, { isFree: false });
    pass(4000);
    Object.assign(Cache.story, { isFree: true });
  }
  expect(taken.mock.calls).toContainEqual([10003]);
  Object.assign(Cache.mission, { isCompleteGuide: true });
  Dispatcher.off(LocalEventName.MissionTaken, taken, taken);
});

test('a step that leaves the choice to a view which makes none is reported', () => {
  const report = vi.spyOn(Framework, 'logError').mockReturnValue();
  const [row] = guideTable.where({ guideId: TOUR.guideId });
  // The new object inherits the other columns and puts its own child of -1 in front of the row's,
  // so the shared table stays as it is. The bar has to be registered and open here, or
  // getTargetPoint would return before it reports anything.
  expect(GuideManager.getTargetPoint(Object.create(row!, { child: { value: -1 } }))).toBeUndefined();
  expect(report.mock.lastCall?.[0]).toMatch(/^配置了自动筛选，没有去添加筛选条件.*guideId=100690,step=1$/);
});

test('guides name views that exist', () => {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((path) => path.endsWith('.ts'))
    .map((path) => readFileSync(`src/${path}`, 'utf8'));
  // Finds classes that are exported by name at the start of a line; a view declared in another way
  // would count as missing.
  const classes = new Set(
    sources.flatMap((text) => [...text.matchAll(/^export (?:abstract )?class (\w+)/gm)].map(([, name]) => name)),
  );
  expect(guideTable.all().filter(({ host }) => !classes.has(host))).toEqual([]);
});
