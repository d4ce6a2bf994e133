/** Which screens there are, by family, and what they are opened with. */
import { existsSync, readFileSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { buildSync } from 'esbuild';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { Samples } from '#ui/samples';
import { filesIn, namesIn } from '../files';

export interface Screen {
  /** `Mail`, `MailDetail` or `Pack#PackEquip`. */
  name: string;
  module: ModuleType | null;
  panel: PanelType | null;
}

const FAMILIES = 'src/features';
const PLACES = [...namesIn(FAMILIES).map((name) => `${FAMILIES}/${name}`), 'src/widgets', 'src/battle'];
const CONTRIBUTED = /\b(?:controllers|modules|views): \{([^}]*)\}/g;

const idOf = <T>(ids: object, name: string): T | null => ((ids as Record<string, T>)[name] as T | undefined) ?? null;

/** A module, a panel, or a tab of a module. */
export function screenOf(name: string): Screen {
  const [first = '', tab] = name.split('#');
  const module = idOf<ModuleType>(ModuleType, first);
  const panel = idOf<PanelType>(PanelType, tab ?? first);
  if (module === null && panel === null) throw new Error(`There is no module or panel ${name}.`);
  if (tab && panel === null) throw new Error(`There is no panel ${tab}.`);
  return { name, module, panel: tab || module === null ? panel : null };
}

/** The screens that each family contributes; some have none. */
export function familyScreens(): Map<string, Screen[]> {
  const families = new Map<string, Screen[]>();
  for (const place of PLACES) {
    const names = new Set<string>();
    for (const file of filesIn(place)) {
      if (!file.endsWith('.ts') || file.endsWith('.test.ts')) continue;
      const text = readFileSync(`${place}/${file}`, 'utf8');
      if (!text.includes('contribute({')) continue;
      for (const [, entries] of text.matchAll(CONTRIBUTED))
        for (const [, name] of entries!.matchAll(/(?:^|,)\s*(\w+)/g)) names.add(name!);
    }
    families.set(place.split('/').at(-1)!, [...names].map(screenOf));
  }
  return families;
}

/** What every screen with a sample is opened with, as the page works it out. */
export async function readSamples(): Promise<Record<string, string>> {
  const all: Record<string, string> = {};
  for (const place of PLACES) {
    if (!existsSync(`${place}/samples.ts`)) continue;
    const file = (await import(pathToFileURL(`${place}/samples.ts`).href)) as { default: Samples };
    // bundled, since samples may import shared code
    const options = { bundle: true, write: false, format: 'iife', globalName: 'samples', target: 'es2022' } as const;
    const code = buildSync({ ...options, entryPoints: [`${place}/samples.ts`] }).outputFiles[0]!.text;
    for (const name of Object.keys(file.default))
      all[name] = `(() => { ${code} return samples.default.${name}(globalThis); })()`;
  }
  return all;
}
