import { Cache } from '#core/cache/Cache';
import { NxModule } from '#core/run/NxModule';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { ControllerManager } from './controllers/ControllerManager';
import { moduleViews } from './controllers/moduleViews';
import { PackageScreens, type Screens } from './packages/PackageScreens';
import { ComponentClasses } from './parts/ComponentClasses';
import { foreignTabs } from './views/foreignTabs';
import { ViewTable } from './views/ViewTable';

/** What is special about a screen. */
export interface Manners {
  /** Dropped while the tutorial runs. */
  inTutorial?: false;
  /** A level-one view that opens doesn't close it. */
  staysOpen?: true;
  /** Opens only when these are closed. */
  waitsFor?: readonly (ModuleType | PanelType)[];
}
type Screen = keyof typeof ModuleType | keyof typeof PanelType;

interface Contribution {
  manners?: Partial<Record<Screen, Manners>>;
  caches?: Parameters<typeof Cache.offer>[0];
  proxies?: Parameters<typeof GameProxy.offer>[0];
  /** Controllers by the module they run. */
  controllers?: Parameters<typeof ControllerManager.offer>[0];
  /** The file that contributes the views of these controllers, by the package that loads with it. */
  screens?: Screens;
  /** Full-screen views by their module. */
  modules?: Parameters<typeof moduleViews.offer>[0];
  /** Tabs in modules of other families. */
  tabs?: Parameters<typeof foreignTabs.offer>[0];
  screenless?: Parameters<typeof ControllerManager.offerScreenless>[0];
  /** Views of stand-alone panels. */
  views?: Parameters<typeof ViewTable.offer>[0];
  /** Classes of interface components, by package; each bears the name of its component. */
  components?: Parameters<typeof ComponentClasses.offer>[0];
}

/** How a family joins the game. What nobody contributes is absent. */
export function contribute({
  caches,
  proxies,
  controllers,
  screens,
  modules,
  tabs,
  screenless,
  views,
  components,
}: Contribution): void {
  if (caches) Cache.offer(caches);
  if (proxies) GameProxy.offer(proxies);
  if (controllers) ControllerManager.offer(controllers);
  if (screens) PackageScreens.offer(Object.keys(controllers ?? {}), screens);
  if (modules) moduleViews.offer(modules);
  if (tabs) foreignTabs.offer(tabs);
  if (screenless) ControllerManager.offerScreenless(screenless);
  if (views) ViewTable.offer(views);
  if (components) ComponentClasses.offer(components);
  const classes = [caches, proxies, controllers, modules, screenless, views].flatMap(
    (part) => Object.values(part ?? {}) as object[],
  );
  NxModule.offer([...new Set([...classes, ...Object.values(components ?? {}).flat()])]);
}
