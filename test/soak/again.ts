import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { familyScreens, readSamples } from '../../tools/show/screens';
import { Player } from '../Player';
import { withGame } from '../withGame';
import type { Trial } from './trial';

/** Screens that stay open, or show something new each time. */
const OTHERS = [
  ModuleType.CreateRole,
  ModuleType.Home,
  ModuleType.Navbar,
  PanelType.HomeBgView,
  PanelType.EvocationNewHeroShowView,
  PanelType.MailDetail,
  PanelType.AddFriend,
  PanelType.TrailSkillSelectWindow,
];
const LONGEST = 5000;
/** A new random choice in each run: all of them take an hour. */
const SAMPLE = 30;

const nameOf = (key: number): string => ModuleType[key] ?? PanelType[key]!;
const samples = await readSamples();

/** Opens a screen, waits until nothing in it moves, and closes it; returns its parts with their places and words. */
const look = (page: Page, key: number, longest = LONGEST): Promise<string[]> => {
  const isModule = key in ModuleType;
  const names = `${isModule ? key : null}, ${isModule ? null : key}`;
  return page.evaluate<string[]>(`(async () => {
    const pause = (time) => new Promise((done) => setTimeout(() => requestAnimationFrame(done), time));
    const partsOf = (thing, path) => {
      if (!thing.visible || !thing.internalVisible || thing.alpha === 0) return [];
      const words = String(thing.text ?? '').replace(/\\d+/g, '0');
      const name = path + '/' + thing.name;
      const own = name + ' ' + Math.round(thing.x) + ',' + Math.round(thing.y) + ' ' + words;
      return [own, ...(thing.children ?? []).flatMap((child) => partsOf(child, name))];
    };
    ViewManager.showView(${names}, ${samples[nameOf(key)] ?? null});
    const end = performance.now() + ${longest};
    let parts = [];
    let still = 0;
    while (performance.now() < end && still < 3) {
      await pause(100);
      // one that fails without its data still counts as shown if its package came late
      const shown = ViewManager.isShow(${key}) && ViewManager.getView(${key});
      const now = shown?.isShow && shown.view ? partsOf(shown.view, '') : [];
      still = now.length && now.join() === parts.join() ? still + 1 : 0;
      parts = now;
    }
    if (${isModule}) ViewManager.showView(${ModuleType.Home});
    ViewManager.hideView(${names});
    await pause(100);
    return still < 3 ? [] : parts;
  })()`);
};

/** A screen looks the same each time, even if it was left before it had come in. */
export const again: Trial = (lose) =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, `${address}&stage=45`);
    const { page } = player;
    await player.enter();
    await player.seesHome();
    const all = [...familyScreens().values()].flat().map(({ module, panel }) => panel ?? module!);
    const left = all.filter((key) => !OTHERS.includes(key));
    let tried = 0;
    while (tried < SAMPLE && left.length) {
      const [key] = left.splice(Math.floor(Math.random() * left.length), 1) as [number];
      // what is new the first time is seen by then
      await look(page, key).catch((): string[] => []);
      const first = await look(page, key).catch((): string[] => []);
      if (!first.length) continue;
      tried++;
      await look(page, key, 100);
      const second = await look(page, key);
      const gone = first.filter((part) => !second.includes(part));
      const come = second.filter((part) => !first.includes(part));
      if (gone.length || come.length)
        lose(`${nameOf(key)}: first ${gone.slice(0, 3).join(' | ')}; then ${come.slice(0, 3).join(' | ')}`);
    }
    return tried;
  });
