import { PackNameEnum as Packages, type PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { bring } from '#ui/packages/bring';
import type { TabPage } from './TabPages';

type Offer = keyof typeof PackNameEnum | TabPage;
const offered = new Map<PanelType, Offer>();

/** Tabs that families bring into modules of others: first the package that holds them, then their pages. */
export const foreignTabs = {
  offer(tabs: Partial<Record<keyof typeof PanelType, Offer>>): void {
    for (const [name, tab] of Object.entries(tabs)) offered.set(PanelType[name as keyof typeof PanelType], tab);
  },
  /** The page of a tab; undefined until its package has loaded. Then `done` hears whether it is there. */
  find(type: PanelType, tabs: object, done: (isThere: boolean) => void): TabPage | undefined {
    const tab = offered.get(type);
    if (typeof tab !== 'string') return tab;
    const arrive = (): void => done(typeof offered.get(type) !== 'string');
    bring(tabs, [Packages[tab]], { arrive, fail: () => done(false) });
    return undefined;
  },
  has: (type: PanelType): boolean => offered.has(type),
};
