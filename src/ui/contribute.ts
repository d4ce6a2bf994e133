import { Cache } from '#core/cache/Cache';
import { NxModule } from '#core/run/NxModule';
import { GameProxy } from '#net/GameProxy';
import { offerGates } from '#rules/gates';
import { ControllerManager } from './controllers/ControllerManager';
import { moduleViews } from './controllers/moduleViews';
import { PackageScreens, type Screens } from './packages/PackageScreens';
import { UIExtensionManager } from './parts/UIExtensionManager';
import { foreignTabs } from './views/foreignTabs';
import { ModuleRegManager } from './views/ModuleRegManager';
import { offerManners } from './views/manners';

interface Contribution {
  /** What is special about single screens. */
  manners?: Parameters<typeof offerManners>[0];
  /** What must be so for a screen, tab or window to be open, beside its row in `t_open`. */
  gates?: Parameters<typeof offerGates>[0];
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
  views?: Parameters<typeof ModuleRegManager.offer>[0];
  /** Classes of interface components, by package; each bears the name of its component. */
  components?: Parameters<typeof UIExtensionManager.offer>[0];
}

/** Adds the parts of a family to the game. */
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
  manners,
  gates,
}: Contribution): void {
  if (manners) offerManners(manners);
  if (gates) offerGates(gates);
  if (caches) Cache.offer(caches);
  if (proxies) GameProxy.offer(proxies);
  if (controllers) ControllerManager.offer(controllers);
  if (screens) PackageScreens.offer(Object.keys(controllers ?? {}), screens);
  if (modules) moduleViews.offer(modules);
  if (tabs) foreignTabs.offer(tabs);
  if (screenless) ControllerManager.offerScreenless(screenless);
  if (views) ModuleRegManager.offer(views);
  if (components) UIExtensionManager.offer(components);
  const classes = [caches, proxies, controllers, modules, screenless, views].flatMap(
    (part) => Object.values(part ?? {}) as object[],
  );
  NxModule.offer([...new Set([...classes, ...Object.values(components ?? {}).flat()])]);
}
