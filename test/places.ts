import { Cache } from '#core/cache/Cache';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { stage } from '#engine/stage/Stage';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { Samples } from '#ui/samples';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { Caller } from '../sandbox/testWorld';
import type { FormationModule } from '../src/features/formation/views/FormationModule';
import { familyScreens } from '../tools/show/screens';
import { KINDS } from './battles';
import { press } from './openWidgets';
import { pass } from './page';
import { APART, allSamples, doors } from './presses';

/** Until the map of a battle is there. */
const PATIENCE = 5000;

/** Where a player can be. */
export interface Place {
  name: string;
  open(): void | Promise<void>;
  /** Nothing lies below it: the bar of the home screen belongs to it. */
  isGround?: boolean;
  /** Most presses lead away from it. */
  isHall?: boolean;
}

/** All screens, tabs and windows that are open to the player, with the data that some need. */
export async function screens(): Promise<Place[]> {
  const samples = await allSamples();
  const sampled = [...familyScreens().values()].flat().flatMap(({ module, panel, name }): Place[] => {
    const sample = samples[name as keyof Samples];
    if (!sample || APART.test(name)) return [];
    return [{ name, open: () => ViewManager.showView(module, panel, sample({ Cache, ConfigMgr }) as never) }];
  });
  const others = (await doors()).flatMap(([module, tab]): Place[] => {
    if (!ModuleUtil.isModuleOpen(module, tab, false)) return [];
    const name = [ModuleType[module], tab === null ? [] : PanelType[tab]].flat().join('#');
    return [{ name, open: () => ViewManager.showView(module, tab, null as never) }];
  });
  return [...others, ...sampled];
}

/** The home screen with its halls, and the march. */
export function halls(): Place[] {
  const home =
    (panel?: PanelType, data: unknown = null) =>
    (): void => {
      for (const module of [ModuleType.Navbar, ModuleType.Home]) ViewManager.showView(module);
      if (panel) ViewManager.showView(ModuleType.Home, panel, data as never);
    };
  const march = (): void => stage.within(() => Dispatcher.raise(LocalEventName.EnterHandUp));
  const ways: [name: string, open: () => void][] = [
    ['Home', home()],
    ['Handup', march],
    ['Home#Explore', home(PanelType.HomeExploreEntranceModule)],
    ['Home#Temple', home(PanelType.HomeTempleEntranceModule)],
    ['Home#LimitGamePlay', home(PanelType.LimitGamePlayView, { x: 0, y: 0 })],
  ];
  return ways.map(([name, open]) => ({ name, open, isGround: true, isHall: true }));
}

/** Battles of each kind, from their first moment to their results. */
export function battles(player: Caller): Place[] {
  return KINDS.flatMap(([kind, before]): Place[] => {
    const copy = CopyConfig.getCfgByCopyType(kind)!;
    let params: unknown;
    try {
      params = before(player);
    } catch {
      // not everything is open to this player on this day
      return [];
    }
    const open = async (): Promise<void> => {
      stage.within(() => Cache.copy.enterCopy(copy.id, copy.mapId, params, { showFormat: true }));
      await pass(PATIENCE / 5);
      const formation = ViewManager.getView(ModuleType.Formation) as FormationModule | undefined;
      if (formation?.isShow) stage.within(() => press(formation.view.btn_ok));
      for (let time = 0; ViewManager.ground !== ModuleType.Copy && time < PATIENCE; time += 500) await pass(500);
    };
    return [{ name: CopyType[kind]!, open, isGround: true }];
  });
}
