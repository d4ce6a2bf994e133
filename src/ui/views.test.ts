/*
 * Exercises the windows, dialogs, clips and screen controllers on the real layers and built GUI
 * packages, with taps sent through `stage` and time moved by hand. A test usually opens views,
 * lets `pass` carry tweens and timers forward, taps at a point or fires an event, and then
 * compares what is still open. `ViewManager`, `ControllerManager`, `LayerManager` and the single
 * `Alert.instance` are shared by the whole run, so a test has to close its views and put back the
 * mocks, controllers and manners it changed. Downloads are replaced by mocks: the package check
 * answers "loaded" unless a test changes it, and real promises are awaited only where a load is
 * played through.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { GButton } from '#engine/interface/GButton';
import { root } from '#engine/interface/GRoot';
import '#engine/interface/library';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { fonts } from '#engine/stage/textLayout';
import { press, useSession, whenAnswered } from '#net/calls';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { NetProxy } from '#protocol/NetProxy';
import { TPlayerRole } from '#protocol/playerrows';
import { BaseController } from './controllers/BaseController';
import { ControllerManager } from './controllers/ControllerManager';
import type { WindowFrame } from './fields/Common';
import { PackageManager } from './packages/PackageManager';
import { PackageScreens } from './packages/PackageScreens';
import { REST } from './parts/secondTap';
import { UIExtensionManager } from './parts/UIExtensionManager';
import { UIMovieClip, UIMovieManager } from './parts/UIMovieClip';
import { ViewManager } from './ViewManager';
import { Alert, AlertType } from './views/Alert';
import { ask } from './views/ask';
import { BaseGUIView } from './views/BaseGUIView';
import { BaseTabView } from './views/BaseTabView';
import { BaseWindow } from './views/BaseWindow';
import { LayerManager } from './views/LayerManager';
import { ModuleRegManager } from './views/ModuleRegManager';
import { offerManners } from './views/manners';
import { ViewDelayManager } from './views/ViewDelayManager';
import { end, forget, setOut } from './way';

/**
 * Moves tweens and timers on together in steps of 20 ms, so that what a timer starts midway still
 * gets the rest of the time. The time is rounded up to whole steps: `pass(250)` runs 13 steps,
 * which is 260 ms, and `pass(0)` runs none.
 */
const pass = (milliseconds: number): void => {
  for (let left = milliseconds; left > 0; left -= 20) {
    Tween.advance(20);
    timer.advance(20);
  }
};

beforeAll(() => {
  // Fonts and packages are read from the build output, so the assets have to be built before these
  // tests can run.
  Object.assign(fonts, JSON.parse(readFileSync('build/assets/fui/theme.json', 'utf8')).fonts);
  for (const name of ['Common', 'Num']) UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  // This one mock serves the whole run. Tests that turn it to false set it back to true instead of
  // restoring it, because restoring would bring the real check back for the tests that follow.
  vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(true);
  UIExtensionManager.init();
  LayerManager.init();
});
beforeEach(() => ViewManager.closeAll(0, 3));

test('a dialog waits as long as it says, and the next one does not inherit that', () => {
  const answers: AlertType[] = [];
  const callBack = (type: AlertType): void => void answers.push(type);
  const { view } = Alert.show({ alertStr: 'risky', lefttime: 3 }, { callBack })!;
  // After 300 ms the countdown still shows its first number; the next 1000 ms make 1300 in all,
  // past the first second, so 3 becomes 2.
  pass(300);
  expect([view.btn_2.title, view.btn_2.enabled]).toEqual(['确定(3)', false]);
  pass(1000);
  expect(view.btn_2.title).toBe('确定(2)');
  // Shown while the first dialog is still counting. Both use the same `view`, so the old countdown
  // has to stop and the button has to be freed.
  Alert.show('harmless', { callBack });
  pass(300);
  expect([view.btn_2.title, view.btn_2.enabled]).toEqual(['确定', true]);
  stage.click(view.btn_2);
  // The second click follows with no time in between and must not answer again: `answers` holds
  // one YES, not two.
  stage.click(view.btn_2);
  expect(answers).toEqual([AlertType.YES]);
});

test('a question ends with the answer that was pressed, under the usual words or its own', () => {
  const answers: string[] = [];
  const [yes, no] = ['yes', 'no'].map((answer) => () => answers.push(answer));
  // Reads through `Alert.instance` on each call, in the order refusal, consent: `btn_1` carries
  // the no and `btn_2` the yes.
  const titles = (): string[] => [Alert.instance!.view.btn_1.title, Alert.instance!.view.btn_2.title];
  ask('go on?', yes!, { no });
  // the previous test has just pressed it
  pass(REST);
  // Lifts the button's own pause between presses; otherwise the click below could be swallowed.
  Alert.instance!.view.btn_2.clickDelay = -1;
  expect(titles()).toEqual(['取消', '确定']);
  stage.click(Alert.instance!.view.btn_2);
  // Also checks that labels belong to one question: the first had the usual words, this one brings
  // its own for the same two buttons.
  ask('alone?', yes!, { yesLabel: 'together', noLabel: 'alone', no });
  pass(300);
  expect(titles()).toEqual(['alone', 'together']);
  stage.click(Alert.instance!.view.btn_1);
  expect(answers).toEqual(['yes', 'no']);
});

// Both questions go through the one dialog. The second takes the place of the first, so the
// `until` of the first must no longer count when its event comes.
test('a question that ends with a battle leaves the next one open', () => {
  const until = LocalEventName.CopyViewHided;
  ask('leave the fight?', vi.fn(), { until });
  ask('buy it?', vi.fn());
  Dispatcher.event(until);
  expect(Alert.instance!.isShow).toBe(true);
  Alert.instance!.hide();
});

test('a question that somebody has silenced for today is still put to others on this device', () => {
  // Replaces the signed-in role. The two identities differ only in their last number, which has to
  // be enough to keep their silenced questions apart.
  const signIn = (id: number): unknown => Object.assign(Cache, { role: { entityId: new Identity(1, 1, 1, id) } });
  // `Alert.show` returns nothing for a silenced question. If it is not silenced, this call leaves
  // the dialog open, which is why the test hides it at the end.
  const isAsked = (): boolean => !!Alert.show('sell it?', { noAlertType: 'sale' });
  // Ticks the box and answers with the given button. The `!` makes this a check as well: had an
  // earlier round silenced the question, there would be no `view` to take and the test would fail
  // here.
  const silence = (button: 'btn_1' | 'btn_2'): void => {
    const { view } = Alert.show('sell it?', { noAlertType: 'sale' })!;
    pass(300);
    view.check_box.selected = true;
    view[button].clickDelay = -1;
    stage.click(view[button]);
    pass(300);
  };
  signIn(1);
  // nothing would keep it
  silence('btn_2');
  const stored = new Map<string, string>();
  const getItem = (key: string): string | null => stored.get(key) ?? null;
  // Storage is stubbed only now, after the first round. Of the three rounds, the one without
  // storage and the one that ends in a refusal leave the question alive; only the last, a yes with
  // storage, silences it.
  vi.stubGlobal('localStorage', { getItem, setItem: (key: string, value: string) => stored.set(key, value) });
  // whoever refuses is asked again all the same
  silence('btn_1');
  silence('btn_2');
  expect(isAsked()).toBe(false);
  // The stored entry is still there, so being asked again shows that it counts for role 1 alone.
  signIn(2);
  expect(isAsked()).toBe(true);
  Alert.instance!.hide();
  vi.unstubAllGlobals();
});

test('only a dialog that says so closes on a press beside it', () => {
  // Presses and releases at (5, 5), outside the dialog. The wait before it lets the opening
  // finish, so that a press which closes nothing is not merely one that came too early.
  const beside = (): void => {
    pass(400);
    stage.pointer('down', 5, 5);
    stage.pointer('up', 5, 5);
  };
  Alert.show('a way out', { isPopup: true });
  pass(400);
  // Replaces the dialog that could be closed from beside. Its `isPopup` must not carry over to
  // this one.
  Alert.show('an answer is needed');
  beside();
  expect(Alert.instance!.isShow).toBe(true);
  // The same dialog moves to another layer. The last check of this test makes sure that its click
  // listener does not stay behind on that layer after closing.
  Alert.show('on another layer', { isPopup: true, parent: LayerManager.UI_Lock });
  beside();
  expect(Alert.instance!.isShow).toBe(false);
  expect(LayerManager.UI_Lock.hasListener('click')).toBe(false);
});

test('a press beside a question that needs an answer leaves the window under it open, too', () => {
  const [window, question] = [0, 1].map(() => new BaseWindow(PackNameEnum.Common, 'HeroAlert')) as [
    BaseWindow,
    BaseWindow,
  ];
  // Set before `show`; the other window keeps the default, by which a press beside it closes it,
  // as the second `beside` proves.
  question.isPopup = false;
  window.show();
  pass(400);
  question.show();
  const beside = (): boolean[] => {
    pass(400);
    stage.pointer('down', 5, 5);
    stage.pointer('up', 5, 5);
    return [window.isShow, question.isShow];
  };
  expect(beside()).toEqual([true, true]);
  // With the question gone, the very same press closes the window. So it was the question on top
  // that had kept it open, not a wrong place or time of the press.
  question.hide();
  expect(beside()).toEqual([false, false]);
});

test('a window that needs an answer only since it is open stays, too', () => {
  const window = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  window.show();
  const seen = [false, true].map((isPopup) => {
    pass(400);
    // Changed while the window is already open, so the value has to be looked up when the press
    // comes and not once on opening. With false the window stays, with true it closes.
    window.isPopup = isPopup;
    stage.pointer('down', 5, 5);
    stage.pointer('up', 5, 5);
    return window.isShow;
  });
  expect(seen).toEqual([true, false]);
});

test('a swipe that begins in a window and ends beside it leaves it open, a press beside it closes it', () => {
  const window = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  window.show();
  const { x, y } = window.localToGlobal(window.width / 2, window.height / 2);
  // Both rounds release at (5, 5); only the start differs, first the centre of the window and then
  // beside it. Where the finger went down decides whether the window closes.
  const seen = [x, 5].map((from) => {
    pass(400);
    stage.pointer('down', from, from === x ? y : 5);
    stage.pointer('up', 5, 5);
    return window.isShow;
  });
  expect(seen).toEqual([true, false]);
});

test('a window that closes between its parts stays for whoever taps before he has seen it, or slides off a button', () => {
  class Result extends BaseWindow {
    override initOptUI(): void {
      this.closeBetweenParts();
    }
  }
  const window = new Result(PackNameEnum.Common, 'HeroAlert');
  window.show();
  pass(300);
  // The cast only lends the type of the dialog's view, so that `btn_2` of the same layout can be
  // reached.
  const { btn_2 } = window.view as unknown as Alert['view'];
  // Both points are taken in stage coordinates while the window is open: one on the button, one
  // near the corner of the view.
  const [button, ground] = [btn_2.localToGlobal(20, 20), window.view.localToGlobal(3, 3)];
  // Each round first waits 250 ms, run as 260. The first tap comes 560 ms after `show` and is too
  // early, the second goes down on the button and slides off to the ground, and the third, at 1080
  // ms, is a plain tap on the ground and closes.
  const seen = [ground, button, ground].map(({ x, y }) => {
    pass(250);
    stage.pointer('down', x, y);
    stage.pointer('up', ground.x, ground.y);
    return window.isShow;
  });
  expect(seen).toEqual([true, true, false]);
});

test.each([true, false])('a window that closes by itself stays for whoever reads over its shade: %s', (modal) => {
  class Result extends BaseWindow {
    override updateAll(): void {
      // Starts the countdown each time the window is filled, so the second round of the loop
      // begins with a fresh three seconds.
      this.closeIn(3);
    }
  }
  const window = new Result(PackNameEnum.Common, 'HeroAlert');
  window.modal = modal;
  for (const isRead of [false, true]) {
    window.show();
    pass(1500);
    // Opens 1.5 s after the window and stays for 2 s, so the three seconds run out while the
    // dialog lies on top.
    if (isRead) Alert.show('what the player reads');
    pass(2000);
    Alert.instance!.hide();
    // Long after the dialog has gone, a modal window that was read over is still open: its
    // countdown has been given up, not just put off. One that is not modal closes in either round.
    pass(9000);
    expect(window.isShow).toBe(isRead && modal);
  }
  window.hide();
});

test('questions close with the screens that they lie over; only what ends the session stays', () => {
  // `UI_Lock` goes last because its question outlives `closeAll` and has to be hidden by hand
  // afterwards.
  for (const parent of [LayerManager.UI_Tips, LayerManager.UI_Lock]) {
    Alert.show('go on?', { parent });
    ViewManager.closeAll();
    expect(Alert.instance!.isShow).toBe(parent === LayerManager.UI_Lock);
  }
  Alert.instance!.hide();
});

test('a window that closes by its own button leaves the smaller one under it open', () => {
  const [small, tall] = ['HeroAlert', 'ItemGetWindow'].map((name) => new BaseWindow(PackNameEnum.Common, name));
  for (const each of [small!, tall!]) {
    each.show();
    pass(400);
  }
  // A press beside the smaller window would normally close it. This one belongs to the window
  // above and must not count as such.
  stage.click((tall!.view as unknown as { frame: WindowFrame }).frame.btn_close);
  expect([small!.isShow, tall!.isShow]).toEqual([true, false]);
  small!.hide();
});

/** Taps after these pauses where a question is answered, which may be open already. */
function tapAfter(pauses: readonly number[], isAsked: boolean, seen: () => number): number[] {
  // Shows the question only to learn where its button lies. If the question is to come later, it
  // is hidden again, and the taps then fall on the same spot of whatever is there.
  const { btn_2 } = Alert.show('sell it?')!.view;
  pass(REST);
  // the previous tests may just have pressed it
  btn_2.clickDelay = -1;
  // Measured while the dialog is laid out; the point stays in use after the dialog has closed.
  const { x, y } = btn_2.localToGlobal(btn_2.width / 2, btn_2.height / 2);
  if (!isAsked) Alert.instance!.hide();
  // `seen` is read directly after each tap, so the result tells which tap had the effect and not
  // just how many did.
  return pauses.map((pause) => {
    pass(pause);
    stage.pointer('down', x, y);
    stage.pointer('up', x, y);
    return seen();
  });
}

test('the second tap on a button that closes its window reaches nothing behind it, a later one does', () => {
  const below = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  below.show();
  let presses = 0;
  below.on('click', null, () => presses++);
  // The first tap answers and closes the question, the second follows 140 ms later and must not
  // fall through to `below`, and the third comes after a full `REST` and does reach it: 0, 0, 1.
  expect(tapAfter([0, 140, REST], true, () => presses)).toEqual([0, 0, 1]);
  below.hide();
  pass(400);
});

test('a tap on a button whose question comes late is no answer when that has just opened, a later one is', () => {
  const caller = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  const answers: AlertType[] = [];
  caller.show();
  const question = (): unknown => Alert.show('sell it?', { callBack: (answer) => answers.push(answer) });
  // The question appears 100 ms after the tap, as it would when its answer has to come from
  // elsewhere.
  caller.on('click', null, () => timer.once(100, caller, question));
  // The first tap hits the caller. The second comes 280 ms later, when the question has been open
  // for about 180 ms, too short to have been read. The third, after another `REST`, is taken as
  // the answer.
  expect(tapAfter([REST, 280, REST], false, () => answers.length)).toEqual([0, 0, 1]);
  caller.hide();
  pass(400);
});

test('a window lies over the one from which the player calls it, if that stays open', () => {
  // The two windows have different layers of their own, so the parent of `called` shows whether it
  // was lifted to the layer of its caller.
  const [caller, called] = [LayerManager.UI_Tips, LayerManager.UI_Popup].map(
    (own) => new BaseWindow(PackNameEnum.Common, 'HeroAlert', null, own),
  );
  let isClosed = false;
  // Opens `called` from `caller` and returns the layer on which it ends up. `closes` lets the
  // caller go away at once, and without `presses` no tap connects the two.
  const layerAfter = (closes: boolean, presses = true): unknown => {
    caller!.show();
    pass(400);
    if (presses) stage.click(caller!);
    called!.show();
    // Hidden only after `called` has been shown. The layer therefore cannot be settled for good
    // inside `show`; it depends on whether the caller is still open shortly afterwards.
    if (closes) caller!.hide();
    // a slow frame
    timer.advance(200);
    pass(400);
    // Kept before the windows are hidden, since a window that has left the screen has no layer to
    // report.
    const layer = called!.parent;
    // beside it
    stage.pointer('down', 5, 5);
    stage.pointer('up', 5, 5);
    isClosed = !called!.isShow;
    for (const each of [called!, caller!]) each.hide();
    pass(400);
    return layer;
  };
  expect(layerAfter(false)).toBe(LayerManager.UI_Tips);
  // Has to stand before the next `layerAfter`, which overwrites `isClosed`. A lifted window must
  // still close on a press beside it.
  expect(isClosed).toBe(true);
  expect(layerAfter(true)).toBe(LayerManager.UI_Popup);
  // Without a tap on it the open window is not the caller, so `called` stays on its own layer
  // although `caller` remains open.
  expect(layerAfter(false, false)).toBe(LayerManager.UI_Popup);
});

test('a screen that rises over the window from which it is called stays below the windows that it opens itself', () => {
  const [caller, window] = [0, 1].map(() => new BaseWindow(PackNameEnum.Common, 'HeroAlert'));
  // Belongs to `UI_Main`, below both windows, and opens one of them while it is being filled. When
  // it rises over its caller, that window has to end up above it all the same.
  const screen = new (class extends BaseWindow {
    override updateAll(): void {
      window!.show();
    }
  })(PackNameEnum.Common, 'HeroAlert', null, LayerManager.UI_Main);
  caller!.show();
  pass(400);
  stage.click(caller!);
  screen.show();
  pass(400);
  const layer = LayerManager.UI_Popup;
  // Read before anything is hidden, in the expected order from back to front.
  const places = [caller!, screen, window!].map((each) => layer.getChildIndex(each));
  for (const each of [window!, screen, caller!]) each.hide();
  pass(400);
  expect(places).toEqual(places.toSorted((a, b) => a - b));
  // Together with the sorted order this means that none of the three has a negative index, so all
  // of them really lie on this layer.
  expect(places[0]).toBeGreaterThanOrEqual(0);
});

test('a window that closes while a screen below it rises leaves no shade behind', () => {
  const [caller, window] = [0, 1].map(() => new BaseWindow(PackNameEnum.Common, 'HeroAlert'));
  const screen = new BaseWindow(PackNameEnum.Common, 'HeroAlert', null, LayerManager.UI_Main);
  caller!.show();
  pass(400);
  stage.click(caller!);
  screen.show();
  window!.show();
  // Shown and hidden in the same moment, while the screen is still about to change its layer. The
  // shade must follow the windows that are left, and after the last one there must be none.
  window!.hide();
  pass(400);
  for (const each of [screen, caller!]) each.hide();
  pass(400);
  expect([stage.isShaded, LayerManager.UI_Popup.numChildren]).toEqual([false, 0]);
});

test('the page of a tab has its final size when it is filled', () => {
  const sizes: number[] = [];
  const page = new (class extends BaseTabView {
    override updateAll(): void {
      sizes.push(this.height);
    }
  })();
  page.setParent(LayerManager.UI_Main);
  page.show();
  page.hide();
  // One entry means that the page was filled once, and its value that it already had the full
  // height at that time, not the size it was built with.
  expect(sizes).toEqual([root.height]);
});

test('a window counts as open until it has left the screen', () => {
  const window = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  window.show();
  pass(400);
  window.hide();
  // The closing takes some time: 100 ms after `hide` the window still counts, and 220 ms after it
  // no longer does.
  const seen = [100, 120].map((time) => {
    pass(time);
    return ViewManager.getSecondViewNum();
  });
  expect(seen).toEqual([1, 0]);
});

test('nothing takes the place of the last words of a session', () => {
  Alert.show('the line is cut for good', { isFinal: true });
  // Is ignored as long as the final message is open. That message therefore has to be hidden
  // explicitly, or later tests would get no dialog.
  Alert.show('take your rewards');
  expect(Alert.instance!.view.txt_tip.text).toBe('the line is cut for good');
  Alert.instance!.hide();
});

test('a clip whose pictures were freed while it was idle asks for them again', () => {
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(true);
  const clip = UIMovieManager.get(PackNameEnum.MCItem);
  UIMovieManager.push(clip);
  expect(load).not.toHaveBeenCalled();
  // Holds for the next check only, so it has to stand right before the clip is taken again. To
  // that clip its package looks freed, while others still find theirs loaded.
  vi.mocked(PackageManager.isPackageLoaded).mockReturnValueOnce(false);
  root.addChild(UIMovieManager.get(PackNameEnum.MCItem));
  expect(load).toHaveBeenCalledExactlyOnceWith(PackNameEnum.MCItem);
  clip.removeFromParent();
});

test('a clip that was given back plays again for whoever wants the same one, and its mirrored copy comes and goes', () => {
  UIPackage.addPackage(readFileSync('build/assets/fui/mc/MCItem.bin', 'utf8'));
  const take = (name: string): UIMovieClip => UIMovieManager.get(PackNameEnum.MCItem, 5, 6, 1, 1, name);
  const [clip, other] = [take('MCItem5'), take('MCItem5_1')];
  // Moves the clip off its first frame, so that the check below can tell a restarted clip from one
  // that was merely handed out again.
  clip.frame = 3;
  for (const each of [clip, other]) UIMovieManager.push(each);
  // Two clips lie idle at this point, and the name has to pick the right one. It is the same
  // object, back at frame 0 and playing.
  expect(take('MCItem5')).toBe(clip);
  expect(clip).toMatchObject({ frame: 0, playing: true, x: 5, y: 6 });
  const copies = [true, false, true].map((isDouble) => {
    clip.setDouble(isDouble, 10);
    // The first child is the clip's own picture and is left out; what remains is the mirrored
    // copy. It has a `scaleX` of -1 and stands at the width of the clip plus the 10 that was
    // passed.
    return clip.children.slice(1).map(({ scaleX, x }) => [scaleX, x - clip.width]);
  });
  expect(copies).toEqual([[[-1, 10]], [], [[-1, 10]]]);
  // `other` was given back and not taken again, so it is still idle and gets disposed here.
  UIMovieManager.clearAll();
  expect(other.isDisposed).toBe(true);
});

test('a clip whose own load has failed appears when somebody else brings its package', () => {
  vi.spyOn(PackageManager, 'load').mockResolvedValueOnce(false);
  vi.mocked(PackageManager.isPackageLoaded).mockReturnValueOnce(false);
  const clip = new UIMovieClip(PackNameEnum.MCItem, 'MCItem5');
  // The news of a foreign package comes first and must change nothing; only that of its own
  // package gives the clip its picture, hence 0 and then 1.
  const seen = [PackNameEnum.MCGift, PackNameEnum.MCItem].map((pkg) => {
    Dispatcher.raise(LocalEventName.PackageLoaded, pkg);
    return clip.numChildren;
  });
  expect(seen).toEqual([0, 1]);
  clip.dispose();
});

test('a window that no family offers leaves its module closed', () => {
  const show = vi.fn();
  const module = class extends BaseController {
    override initView = () => new BaseGUIView();
    override show = show;
  };
  const roll = vi.spyOn(notices, 'roll').mockImplementation(() => {});
  ControllerManager.offer({ Hero: module });
  ControllerManager.init();
  ModuleRegManager.init();
  ViewManager.showView(ModuleType.Hero, PanelType.HeroCommentWindow);
  // The module has a controller, but nobody offers this window. The player gets the notice, and
  // the module is not opened in its stead.
  expect([show.mock.calls.length, roll.mock.calls]).toEqual([0, [['功能未开启']]]);
  ViewManager.showView(ModuleType.Hero, PanelType.HeroStar);
  expect(show.mock.calls.map(([data]) => data)).toEqual([{ tabType: PanelType.HeroStar }]);
  // Data that the caller brings is handed on as the same object, with `tabType` written into it.
  // Whoever reuses such an object will find that entry there.
  const own = { tabIndex: 1 };
  ViewManager.showView(ModuleType.Hero, PanelType.HeroStar, own as never);
  expect(show.mock.lastCall![0]).toBe(own);
  expect(own).toEqual({ tabIndex: 1, tabType: PanelType.HeroStar });
  // nobody stands behind this module, so there is nothing to say
  ViewManager.showView(ModuleType.Toplist);
  expect(roll).toHaveBeenCalledTimes(1);
});

test('what an opening view closes', () => {
  const names = ['bar', 'old', 'window', 'stubborn', 'next'] as const;
  // One level for each name: `bar` is Zero, `old` One, `window` Two, `stubborn` Three and `next`
  // One again.
  const levels = [ViewIndex.Zero, ViewIndex.One, ViewIndex.Two, ViewIndex.Three, ViewIndex.One];
  const open = (): string[] => names.filter((_, i) => ViewManager.isShow(9000 + i));
  names.forEach((_, i) => ViewManager.register(9000 + i, class extends BaseGUIView {}, levels[i]));
  // Opened with rising levels, so that none of them closes another.
  for (const key of [9000, 9001, 9002, 9003]) ViewManager.show(key);
  expect(open()).toEqual(['bar', 'old', 'window', 'stubborn']);
  const heard: number[] = [];
  Dispatcher.on(LocalEventName.ModuleHided, heard, (key: number) => heard.push(key));
  Dispatcher.on(LocalEventName.ModuleShowed, heard, (key: number) => heard.push(key));
  ViewManager.show(9004);
  Dispatcher.off(LocalEventName.ModuleHided, heard);
  Dispatcher.off(LocalEventName.ModuleShowed, heard);
  // A view of level One closes what is open from its own level upwards, newest first, and is
  // announced only after that. `bar` on level Zero is not touched.
  expect(heard).toEqual([9003, 9002, 9001, 9004]);
  expect(open()).toEqual(['bar', 'next']);
  ViewManager.show(9003);
  ViewManager.closeAll();
  // Without arguments `closeAll` spares levels Zero and Three, unlike the opening of `next`, which
  // did close `stubborn`.
  expect(open()).toEqual(['bar', 'stubborn']);
  expect(root.children.length).toBeGreaterThan(0);
});

test('a panel of a module closes by its own button and leaves the module open', () => {
  const closed: unknown[] = [];
  Dispatcher.on(LocalEventName.ModuleHide, closed, (...what: unknown[]) => closed.push(what));
  ViewManager.register(
    9005,
    class extends BaseWindow {
      constructor() {
        super(PackNameEnum.Common, 'HeroAlert', ModuleType.Hero);
      }
    },
    ViewIndex.Two,
  );
  ViewManager.show(9005);
  (ViewManager.getView(9005) as BaseWindow).close();
  Dispatcher.off(LocalEventName.ModuleHide, closed);
  // The event carries null in place of the module and the key of the panel itself. If it named the
  // Hero module, that would be asked to close as well.
  expect(closed).toEqual([[null, 9005]]);
  ViewManager.hide(9005);
});

test.each([
  ['', (show: () => void) => show()],
  [', also when it comes late', (show: () => void) => whenAnswered(show, () => {}, 1)],
])('a window that finds nothing to show is gone at once%s', (_, run) => {
  const window = new (class extends BaseWindow {
    /**
     * Closes the window in the middle of its own `show`. What would normally follow, such as
     * adding listeners, must then not happen, and the opening must not put the window back on the
     * screen.
     */
    override updateAll = (): void => this.close();
    override addListenerOnShow = vi.fn();
  })(PackNameEnum.Common, 'HeroAlert');
  for (let later = 0; later < 2; later++) press(() => {});
  run(() => window.show());
  pass(400);
  expect([window.isShow, window.parent]).toEqual([false, null]);
  expect(window.addListenerOnShow).not.toHaveBeenCalled();
});

test('a window that was opened anew stays when what was asked in it before is answered', () => {
  const replies: ((code: number, body: null) => void)[] = [];
  // Keeps the replies instead of giving them, so that the test can answer a request long after it
  // was sent.
  useSession({ send: (_m, _a, reply) => void replies.push(reply), showErrorMsg: () => {} });
  const window = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  const buy = (): void => NetProxy.pack.async_use(null, () => window.close(), null, 1, 1, 1, 0);
  press(() => window.show());
  press(buy);
  press(() => window.close());
  press(() => window.show());
  // Answers the purchase from the first opening. Its callback would close the window, but the
  // window has since been closed and opened anew, so that close must have no effect.
  replies[0]!(0, null);
  expect(window.isShow).toBe(true);
  press(buy);
  // This purchase was asked for in the present opening, so here the same callback does close it.
  replies[1]!(0, null);
  expect(window.isShow).toBe(false);
});

test('a window about a hero closes when that hero has gone', () => {
  const owned = new Set([7]);
  Object.assign(Cache, { player: { getRole: (id: number) => owned.has(id) || undefined } });
  // The first window is about a hero who is owned, the second about one who never was, the third
  // about none. Only the loss of a hero closes a window, so the last two stay open to the end.
  const windows = [7, 8, undefined].map((roleId) => {
    const window = new BaseWindow(PackNameEnum.Common, 'WindowFrame');
    window['role'] = roleId ? record(TPlayerRole, { roleId }) : undefined;
    window.show();
    return window;
  });
  const open = (): boolean[] => {
    Dispatcher.event(LocalEventName.PlayerHerosUpdated);
    return windows.map(({ isShow }) => isShow);
  };
  expect(open()).toEqual([true, true, true]);
  owned.clear();
  expect(open()).toEqual([false, true, true]);
});

test('a view that is asked for again hears each event once', () => {
  let heard = 0;
  const view = new (class extends BaseGUIView {
    override addListenerOnShow(): void {
      this.addAutoLocalEvent(LocalEventName.Test, this, () => heard++);
    }
  })();
  // The second `show` finds the view already open and must not add its listeners again, or one
  // event would count twice.
  view.show();
  view.show();
  Dispatcher.raise(LocalEventName.Test, 1);
  expect(heard).toBe(1);
  view.hide();
});

test('a view that is asked for twice while its pictures come back opens once', async () => {
  const view = new BaseWindow(PackNameEnum.Common, 'HeroAlert');
  // Opened and closed once while the package is there, so that the view is already built when its
  // pictures are missing later.
  view.show();
  view.hide();
  const loaded = vi.mocked(PackageManager.isPackageLoaded).mockReturnValue(false);
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(true);
  let heard = 0;
  // Set after the first visit, so that `heard` counts only the openings that waited for the load.
  view.addListenerOnShow = () => view.addAutoLocalEvent(LocalEventName.Test, view, () => heard++);
  view.show();
  view.show();
  expect(view.isLoading).toBe(true);
  await vi.waitFor(() => expect(view.isShow).toBe(true));
  // Gives pending promise callbacks a turn. A second opening by the other `show` would happen here
  // and be seen in `heard`.
  await new Promise((go) => setTimeout(go));
  Dispatcher.raise(LocalEventName.Test, 1);
  expect([view.isLoading, heard]).toEqual([false, 1]);
  loaded.mockReturnValue(true);
  load.mockRestore();
  view.hide();
});

test.each([
  ['script', 'the hero who was pressed last', [6]],
  ['pictures', 'the hero who was pressed last', [6]],
  // they are larger
  ['script and later the pictures', 'the hero who was pressed last', [6]],
  ['script', 'all news', [5, 6]],
  ['pictures', 'all news', [5, 6]],
])('a screen that waits for its %s shows %s', async (late, what, shown) => {
  let [hasScript, hasPictures] = [late === 'pictures', false];
  // When only the script is late, the package counts as loaded from the start. In the other cases
  // it is missing until both flags are set at the end.
  const loaded = vi.mocked(PackageManager.isPackageLoaded).mockImplementation(() => hasPictures || late === 'script');
  const missing = vi
    .spyOn(PackageScreens, 'missing')
    .mockImplementation(() => (hasScript ? [] : [PackNameEnum.Common]));
  let arrive = (_came: boolean): void => {};
  // Each `load` gets this one promise, which stays open until `arrive` is called. All presses
  // below therefore fall into the waiting time.
  const load = vi.spyOn(PackageManager, 'load').mockReturnValue(new Promise((done) => (arrive = done)));
  const heroes: unknown[] = [];
  // The kind of module decides what happens to several requests: `TodayNotice` is given `tellsAll`
  // and shows each of them, `Guild` only the last.
  const module = what === 'all news' ? ModuleType.TodayNotice : ModuleType.Guild;
  const view = Object.assign(new BaseGUIView(), {
    moduleType: module,
    packageName: PackNameEnum.Common,
    viewName: 'HeroAlert',
    onShow: ({ role }: { role: number }) => heroes.push(role),
  });
  offerManners({ TodayNotice: { tellsAll: true } });
  const controller = new (class extends BaseController {
    override initView = (): BaseGUIView => view;
  })(module);
  ControllerManager['controllers'].set(module, controller);
  const press = (role?: number): void => ControllerManager.show(module, null, role ? ({ role } as never) : null);
  press(4);
  // turned back from, it is no longer meant
  ControllerManager.hide(module);
  press(5);
  // In the mixed case the script arrives between presses 5 and 6, so one press waits for the
  // script and the next for the pictures. They still have to end in a single opening, with 6.
  hasScript ||= late !== 'script';
  press(6);
  // A press without data must neither replace the hero asked for before nor add an entry of its
  // own.
  press();
  [hasScript, hasPictures] = [true, true];
  arrive(true);
  await vi.waitFor(() => expect(controller.isShow).toBe(true));
  await new Promise((go) => setTimeout(go));
  // Press 4 is missing in every case because the screen was hidden after it. Of 5 and 6 either
  // both are shown in order or only 6.
  expect(heroes).toEqual(shown);
  controller.hide();
  ControllerManager['controllers'].clear();
  loaded.mockReturnValue(true);
  for (const mock of [load, missing]) mock.mockRestore();
});

test('a screen whose script was on its way opens once, at the tab that was pressed last', async () => {
  const missing = vi.spyOn(PackageScreens, 'missing').mockReturnValue([PackNameEnum.Common]);
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(true);
  const show = vi.fn();
  ControllerManager['controllers'].set(ModuleType.Hero, { leadsOn: true, show } as never);
  // The last request names no tab and must not wipe out the one before it, so `HeroEquip` is
  // expected.
  for (const tab of [PanelType.HeroStar, PanelType.HeroEquip, null]) ControllerManager.show(ModuleType.Hero, tab);
  // The load goes on only once this synchronous part has ended, and by then the script has to
  // count as present.
  missing.mockReturnValue([]);
  await new Promise((go) => setTimeout(go));
  expect(show.mock.calls.map(([data]) => data)).toEqual([{ tabType: PanelType.HeroEquip }]);
  ControllerManager['controllers'].clear();
  for (const mock of [load, missing]) mock.mockRestore();
});

test('whoever toggles a window before its code is there opens it, and leaves its screen alone', () => {
  const known = vi.spyOn(ModuleRegManager, 'isRegistered').mockReturnValue(true);
  const show = vi.spyOn(ControllerManager, 'show').mockReturnValue();
  const hide = vi.fn();
  // The screen of the module is open, and that must not be taken for the window being open.
  // Otherwise the toggle would hide the screen.
  ControllerManager['controllers'].set(ModuleType.Hero, { isShow: true, hide } as never);
  ControllerManager.toogle(ModuleType.Hero, PanelType.HeroUpgradeWindow, { tabIndex: 1 });
  expect(show.mock.calls).toEqual([[ModuleType.Hero, PanelType.HeroUpgradeWindow]]);
  expect(hide).not.toHaveBeenCalled();
  ControllerManager['controllers'].clear();
  for (const mock of [known, show]) mock.mockRestore();
});

test('a window whose download failed can be opened again', async () => {
  const loaded = vi.mocked(PackageManager.isPackageLoaded).mockReturnValue(false);
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(false);
  ViewManager.register(
    9006,
    class extends BaseWindow {
      constructor() {
        super(PackNameEnum.Common, 'HeroAlert');
      }
    },
  );
  ViewManager.show(9006);
  // A window counts as open for `ViewManager` from the moment it is asked for, even while it is
  // loading. Only the failed load takes it back.
  expect(ViewManager.isShow(9006)).toBe(true);
  await vi.waitFor(() => expect(ViewManager.isShow(9006)).toBe(false));
  load.mockResolvedValue(true);
  ViewManager.show(9006);
  // Asks the window itself, because `ViewManager.isShow` is already true during the load. That it
  // opens shows that the failure was not remembered.
  await vi.waitFor(() => expect((ViewManager.getView(9006) as BaseWindow).isShow).toBe(true));
  loaded.mockReturnValue(true);
  ViewManager.hide(9006);
});

test.each([
  ['pictures were freed', false],
  ['script is still on its way', true],
])('a screen whose %s comes below the windows that were asked for after it', async (_, lacksScript) => {
  const [old, early, late] = [9008, 9009, 9010] as const;
  for (const key of [old, early, late])
    ViewManager.register(key, class extends BaseGUIView {}, key === old ? ViewIndex.One : ViewIndex.Two);
  const controller = new (class extends BaseController {
    override initView = (): BaseGUIView =>
      Object.assign(new BaseGUIView(), { packageName: PackNameEnum.Common, viewName: 'HeroAlert' });
  })(ModuleType.Guild);
  ViewManager.show(old);
  // Open before the screen is asked for, so the screen closes it on arrival. `late` is asked for
  // after the screen and has to survive.
  ViewManager.show(early);
  const loaded = vi.mocked(PackageManager.isPackageLoaded).mockReturnValue(false);
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(true);
  const missing = vi.spyOn(PackageScreens, 'missing').mockReturnValue(lacksScript ? [PackNameEnum.Common] : []);
  ControllerManager['controllers'].set(ModuleType.Guild, controller);
  ControllerManager.show(ModuleType.Guild);
  ViewManager.show(late);
  // Lets the script count as present before the pending load goes on. `late` was shown while it
  // was still missing.
  missing.mockReturnValue([]);
  // the package comes with the script
  if (lacksScript) loaded.mockReturnValue(true);
  await vi.waitFor(() => expect(controller.isShow).toBe(true));
  // `isShow` is handed over without its object, here and in the filters further down, so it must
  // not depend on `this`.
  expect([old, early, late].map(ViewManager.isShow)).toEqual([false, false, true]);
  expect(LayerManager.UI_Main.children.at(-1)).toBe(ViewManager.getView(late));
  loaded.mockReturnValue(true);
  for (const mock of [load, missing]) mock.mockRestore();
  controller.hide();
  ControllerManager['controllers'].clear();
  ViewManager.hide(late);
});

test('a window that is left while its package is loading has no parts to tidy up', () => {
  const loaded = vi.mocked(PackageManager.isPackageLoaded).mockReturnValue(false);
  // This promise never settles, so the window remains in its loading state until it is hidden.
  const load = vi.spyOn(PackageManager, 'load').mockReturnValue(new Promise(() => {}));
  ViewManager.register(
    9007,
    class extends BaseWindow<{ btn_ok: GButton }> {
      constructor() {
        super(PackNameEnum.Common, 'HeroAlert');
      }
      override onHide(): void {
        // There is no view yet, so this line would throw if `onHide` were run for a window that
        // had only been loading.
        this.view.btn_ok.title = '';
        super.onHide();
      }
    },
  );
  ViewManager.show(9007);
  ViewManager.hide(9007);
  expect(ViewManager.isShow(9007)).toBe(false);
  loaded.mockReturnValue(true);
  load.mockRestore();
});

test('a way out of a window closes all that would hide the screen it leads to, and leaves what lies beneath', () => {
  const screen = class extends BaseGUIView {};
  const window = class extends BaseWindow {
    constructor() {
      super(PackNameEnum.Common, 'HeroAlert');
    }
  };
  const [ground, shop, hero, first, second] = [9010, 9011, 9012, 9013, 9014];
  const open = (): number[] => [ground, shop, hero, first, second].filter(ViewManager.isShow);
  ViewManager.register(ground, screen, ViewIndex.One);
  for (const key of [shop, hero]) ViewManager.register(key, class extends screen {}, ViewIndex.Two);
  for (const key of [first, second]) ViewManager.register(key, class extends window {}, ViewIndex.Two);
  for (const key of [ground, hero, first, second]) ViewManager.show(key);
  // Closes both windows, which would cover the shop. `hero` stays because it is a screen that the
  // shop will simply lie over.
  ViewManager.closeWindows(shop);
  ViewManager.show(shop);
  expect(open()).toEqual([ground, shop, hero]);
  ViewManager.show(first);
  const part = PanelType.HandupTop;
  offerManners({ HandupTop: { partOf: hero } });
  ViewManager.register(part, class extends screen {}, ViewIndex.Two);
  ViewManager.show(part);
  // `shop` was opened after `hero` and covers it, so this time it goes together with `first`. The
  // part stays open because its manners count it as belonging to `hero`.
  ViewManager.closeWindows(hero);
  expect(open()).toEqual([ground, hero]);
  expect(ViewManager.isShow(part)).toBe(true);
  ViewManager.hide(part);
});

test('several level-ups behind a result are told in one once it closes, over other windows but no battle', () => {
  const [result, gains, battle, news] = [9015, 9016, 9017, PanelType.PlayerLevelUpWindow] as const;
  for (const key of [result, gains, battle])
    ViewManager.register(key, class extends BaseGUIView {}, key === battle ? ViewIndex.One : ViewIndex.Two);
  offerManners({
    PlayerLevelUpWindow: {
      waitsFor: [result, gains, battle] as number[],
      join: ({ preLevel }, { level }) => ({ preLevel, level }),
    },
  });
  // Only counts what is told. The news never really opens, and a part of this test relies on that.
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const levelUp = (level: number): void =>
    ViewDelayManager.instance.showView(ModuleType.Player, news, { preLevel: level - 1, level });
  // The battle comes first, since opening a view of level One closes those above it.
  for (const key of [battle, result, gains]) ViewManager.show(key);
  for (const level of [5, 6]) levelUp(level);
  const toldAfter = (key: number): number => {
    ViewManager.hide(key);
    pass(20);
    return show.mock.calls.length;
  };
  // Closing the result is not enough while the battle is open. Once that has closed too, the news
  // comes, although `gains` is still open.
  expect([result, battle].map(toldAfter)).toEqual([0, 1]);
  // The two level-ups, 4 to 5 and 5 to 6, are joined into one that takes its start from the
  // earlier and its end from the later.
  expect(show.mock.lastCall?.slice(1)).toEqual([news, { preLevel: 4, level: 6 }]);
  levelUp(7);
  expect(toldAfter(gains)).toBe(2);
  // one that a lesson refuses holds up nothing that has waited with it
  offerManners({ HandupDropChangeView: { waitsFor: [gains, news] as number[] } });
  ViewManager.show(gains);
  levelUp(8);
  ViewDelayManager.instance.showView(ModuleType.Handup, PanelType.HandupDropChangeView, null);
  // Closing `gains` tells only the level-up. The other news also waits for the level-up window,
  // which the mock never opens.
  expect(toldAfter(gains)).toBe(3);
  // Long enough for the second news to stop waiting for that window; it then makes the fourth
  // call.
  pass(3000);
  expect(ViewDelayManager.instance.isWaiting).toBe(false);
  expect(show).toHaveBeenCalledTimes(4);
  // Manners outlast a test, so the ones set here are cleared again.
  offerManners({ HandupDropChangeView: { waitsFor: undefined } });
  show.mockRestore();
  offerManners({ PlayerLevelUpWindow: { waitsFor: undefined } });
});

test('a level-up behind the line-up is told after its battle, which would close it', () => {
  const [battle, news] = [9019, PanelType.PlayerLevelUpWindow] as const;
  const lineUp = class extends BaseGUIView {
    override moduleType = ModuleType.Formation;
  };
  ViewManager.register(ModuleType.Formation, lineUp, ViewIndex.Two);
  ViewManager.register(battle, class extends BaseGUIView {}, ViewIndex.One);
  offerManners({ PlayerLevelUpWindow: { waitsFor: [ModuleType.Formation, battle] as number[] } });
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  ViewManager.show(ModuleType.Formation);
  ViewDelayManager.instance.showView(ModuleType.Player, news, { preLevel: 6, level: 7 });
  // After the line-up has closed, 20 ms pass without the news, which leaves the battle time to
  // open. The news then waits for it and comes when it closes: 0, then 1.
  const told = [ModuleType.Formation, battle].map((key) => {
    ViewManager.hide(key);
    pass(20);
    ViewManager.show(battle);
    return show.mock.calls.length;
  });
  expect(told).toEqual([0, 1]);
  ViewManager.hide(battle);
  // who has only looked at his party reads of it there
  ViewManager.show(ModuleType.Formation);
  ViewDelayManager.instance.showView(ModuleType.Player, news, { preLevel: 7, level: 8 });
  ViewManager.hide(ModuleType.Formation);
  // No battle follows this time, so the news must come by itself after a while.
  pass(3000);
  expect(show).toHaveBeenCalledTimes(2);
  show.mockRestore();
  offerManners({ PlayerLevelUpWindow: { waitsFor: undefined } });
});

test('news that closes by itself waits for a story whose code is still on its way, and comes if that never arrives', () => {
  const [story, news] = [9018, PanelType.HandupDropChangeView] as const;
  ViewManager.register(story, class extends BaseGUIView {}, ViewIndex.Two);
  offerManners({ HandupDropChangeView: { waitsFor: [story] as number[] } });
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // Opens the story when its code arrives. From then on the news waits for an open view and no
  // longer for a download.
  const way = { arrive: () => ViewManager.show(story) };
  const toldWhen = (happens: () => void): number => {
    happens();
    pass(20);
    return show.mock.calls.length;
  };
  const tell = (): void => {
    setOut(story, way);
    ViewDelayManager.instance.showView(ModuleType.Handup, news, { changes: [] });
  };
  // The news is held back while the code is on its way and while the story is open, and comes when
  // the story closes.
  expect([tell, () => end(story, way, true), () => ViewManager.hide(story)].map(toldWhen)).toEqual([0, 0, 1]);
  // The count starts at the 1 from before. Here the story is given up without ever opening, and
  // this alone has to release the news.
  expect([tell, () => forget(story)].map(toldWhen)).toEqual([1, 2]);
  show.mockRestore();
  offerManners({ HandupDropChangeView: { waitsFor: undefined } });
});

test('of many closed views the oldest are built anew when they are next shown, unless they remember something', () => {
  // Has to come before the first view is hidden, so that `runAllTimers` in `visit` can run at once
  // whatever a closing puts off.
  vi.useFakeTimers();
  // One panel, one view that wants to be kept, and 21 others whose closing pushes the oldest ones
  // out.
  const [panel, keeper, ...others] = Array.from({ length: 23 }, (_, i) => 9100 + i) as [number, number, ...number[]];
  for (const key of [panel, ...others]) ViewManager.register(key, class extends BaseGUIView {}, ViewIndex.Two);
  ViewManager.register(
    keeper,
    class extends BaseGUIView {
      /**
       * Exempts the view from being thrown away, for example because it holds something the player
       * would miss.
       */
      override readonly isKept = true;
    },
    ViewIndex.Two,
  );
  const controller = new (class extends BaseController {
    override initView = (): BaseGUIView => Object.assign(new BaseGUIView(), { moduleType: this.moduleType });
  })(ModuleType.Hero);
  const visit = (key: number): BaseGUIView => {
    ViewManager.show(key);
    const view = ViewManager.getView(key) as BaseGUIView;
    ViewManager.hide(key);
    vi.runAllTimers();
    return view;
  };
  controller.show();
  const module = controller.getView()!;
  controller.hide();
  vi.runAllTimers();
  const [closed, kept] = [visit(panel), visit(keeper)];
  for (const key of others) visit(key);
  vi.useRealTimers();
  // The screen of the controller and the panel were closed first and are disposed. `keeper` is
  // nearly as old, but stays because of `isKept`.
  expect([module, closed, kept].map(({ isDisposed }) => isDisposed)).toEqual([true, true, false]);
  controller.show();
  ViewManager.show(panel);
  // Fetched again, since the earlier objects are disposed. Both the controller and `ViewManager`
  // have to build a new view and not show the dead one.
  const again = [controller.getView(), ViewManager.getView(panel)] as BaseGUIView[];
  expect(again.map(({ isShow }) => isShow)).toEqual([true, true]);
  ViewManager.hide(panel);
  controller.hide();
});
