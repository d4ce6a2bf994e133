import { ModuleDef } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import type { Samples } from '#ui/samples';
import { ViewManager } from '#ui/ViewManager';
import { namesIn } from '../tools/files';
import { findPressables } from '../tools/show/pressables';
import { familyScreens } from '../tools/show/screens';

const FRAME = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView];
/** Parts of the frame, what needs the 3D scene or a browser, and screens that only open while their icon is there. */
const APART =
  /^(Home|Navbar|Handup|Copy|Login|CreateRole|Loading|ReConnect|Setting|Guide|Test|FightTest|Editor|Npc|OneRMBSnapped|OnlineDiamondReward)$/;
const LEAVES = /close|back|return|mask/i;

/** What screens are opened with that need data. */
export async function allSamples(): Promise<Samples> {
  const all: Samples = {};
  for (const family of namesIn('src/features')) {
    if (!namesIn(`src/features/${family}`).includes('samples.ts')) continue;
    const { default: samples } = (await import(`../src/features/${family}/samples.ts`)) as { default: Samples };
    Object.assign(all, samples);
  }
  return all;
}
/** All screens and tabs that open without data. */
export async function doors(): Promise<[ModuleType, PanelType | null][]> {
  const sampled = await allSamples();
  return [...familyScreens().values()].flat().flatMap(({ module, name }) => {
    if (module === null || name in sampled || APART.test(name)) return [];
    return (ModuleDef.moduleTabTypes[module] ?? [null]).map((tab): [ModuleType, PanelType | null] => [module, tab]);
  });
}

/** Who hears of a press there. */
export function hearerAt(x: number, y: number): GObject | null {
  let part = root.hit(x, y);
  while (part && !part.hasListener('click')) part = part.parent;
  return part;
}

const presses = new Map<string, number>();
/** Chooses what was pressed least so far; nothing when there is nothing to press. */
export function choose(roll: (limit: number) => number): { path: string; x: number; y: number } | undefined {
  const found = findPressables(FRAME.filter((key) => ViewManager.getView(key)));
  const worth = (path: string): number => (presses.get(path) ?? 0) + (LEAVES.test(path) ? 3 : 0);
  const able = found.filter(({ path }) => !/^\/?UI_\w+$/.test(path)).sort((a, b) => worth(a.path) - worth(b.path));
  const rarest = able.filter(({ path }) => worth(path) === worth(able[0]!.path));
  const next = rarest[roll(rarest.length)];
  if (!next) return undefined;
  presses.set(next.path, (presses.get(next.path) ?? 0) + 1);
  return { path: next.path, ...stage.fromPage(next.x, next.y) };
}
export function tap(x: number, y: number): void {
  stage.pointer('down', x, y);
  stage.pointer('up', x, y);
}
