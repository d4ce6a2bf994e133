import { ModuleDef } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GButton } from '#engine/interface/GButton';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { ListRenderer } from '#ui/parts/ListRenderer';
import type { Samples } from '#ui/samples';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { namesIn } from '../tools/files';
import { findPressables } from '../tools/show/pressables';
import { familyScreens } from '../tools/show/screens';
import { goodsIn, shownIn } from './openWidgets';

const FRAME = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView];
/** Parts of the frame, what needs the 3D scene or a browser, and screens that only open while their icon is there. */
export const APART =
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

/** What a press there offers. Numbers count on. */
export interface Offer {
  /** Where it stands, what it is called, and which question it answers. */
  button: string;
  /** Words and goods of the row that it belongs to. */
  row: string;
}
const wordsIn = (part: GObject): string =>
  shownIn(part)
    .map((each) => ('text' in each ? each.text : ''))
    .join(' ');
const timeless = (words: string): string => words.replace(/\d+/g, '');
export function offerAt(x: number, y: number): Offer {
  const hearer = hearerAt(x, y);
  const path: string[] = [];
  let row: GObject | undefined;
  let question = '';
  for (let part = hearer; part && part !== root; part = part.parent) {
    path.unshift(part.name || (part as GComponent).packageItem?.name || '');
    if (part instanceof ListRenderer) row ??= part;
    if (part instanceof Alert) question = wordsIn(part.view.txt_tip);
  }
  const title = hearer instanceof GButton ? hearer.title : '';
  const isOn = hearer instanceof GButton && hearer.mode === 'check' && hearer.selected ? 'on' : '';
  const goods = row ? goodsIn(row).map(({ itemData }) => itemData!.itemId) : [];
  return {
    button: timeless(`${path.join('/')} ${title} ${isOn}${question}`),
    row: row ? `${timeless(wordsIn(row))} ${goods}` : '',
  };
}

const presses = new Map<string, number>();
/** Chooses what was pressed least so far; nothing when there is nothing to press. */
export function choose(
  roll: (limit: number) => number,
  besides: readonly ViewKey[] = FRAME,
): { path: string; x: number; y: number } | undefined {
  const found = findPressables(besides.filter((key) => ViewManager.getView(key)));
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
