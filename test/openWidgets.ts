import { readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import '#engine/interface/library';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { SPlayerItem } from '#protocol/bag';
import type { Calls } from '#protocol/servercalls';
import { SkillCache } from '#rules/heroes/SkillCache';
import { ItemData } from '#rules/items/ItemData';
import { PackCache } from '#rules/items/PackCache';
import { PlayerCache } from '#rules/player/PlayerCache';
import { RoleCache } from '#rules/player/RoleCache';
import { PackageManager } from '#ui/packages/PackageManager';
import type { GButton } from '#ui/parts/GButton';
import { GList } from '#ui/parts/GList';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { LayerManager } from '#ui/views/LayerManager';
import { BaseItem } from '#widgets/cells/BaseItem';
import { loadTables } from '../sandbox/game/loadTables';
import type { Caller } from '../sandbox/testWorld';

/** Loads the shared widgets with the game's panels, tables and caches, without a browser. */
export async function openWidgets(): Promise<void> {
  await loadTables();
  // some classes read tables while they are being defined
  await import('#widgets/widgets');
  UIExtensionManager.init();
  LayerManager.init();
  Cache.offer({ pack: PackCache, role: RoleCache, player: PlayerCache, skill: SkillCache });
  Cache.init();
  for (const name of ['Common', 'Num']) {
    const { buffer, byteOffset, byteLength } = readFileSync(`build/assets/fui/ui/${name}.bin`);
    UIPackage.addPackage(buffer.slice(byteOffset, byteOffset + byteLength) as ArrayBuffer);
  }
  PackageManager.isPackageLoaded = () => true;
}

/** The same with all families and the panels of some packages. `begin` may still touch the page. */
export async function openGame(packages: readonly string[] = [], begin?: () => void): Promise<void> {
  vi.stubGlobal('document', { addEventListener() {} });
  await openWidgets();
  await Promise.all([import('#battle/battle'), import('../src/game/families')]);
  Cache.init();
  begin?.();
  vi.unstubAllGlobals();
  for (const name of packages) UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
}

/** An item as if the player had it, by its id. */
export function owned(itemId: number, itemNum = 1, more: Partial<SPlayerItem> = {}): ItemData {
  return new ItemData(record(SPlayerItem, { itemUid: itemId, itemId, itemNum, bagType: 1, ...more }));
}

/** Fills the bag. */
export const carry = (...items: readonly ItemData[]): void =>
  Cache.pack.itemPack.setbag(items.map(({ data }) => data as never));

/** Presses a button without the pause that the game demands between two presses. */
export function press(button: GButton): void {
  button.clickDelay = -1;
  button.event('click', {});
}

/** Taps on it as a finger does that pressed the same place before. */
export function tapAfter(pause: number, button: GButton): void {
  timer.advance(pause);
  stage.within(() => press(button), { hearer: button, x: 0, y: 0 });
}

function* partsOf(thing: GObject): Generator<GObject> {
  if (!thing.visible || !thing.internalVisible) return;
  if (thing instanceof GList) thing.layoutNow();
  yield thing;
  for (const child of (thing as GComponent).children ?? []) yield* partsOf(child);
}
/** All that can be seen of a thing. */
export const shownIn = (thing: GObject): GObject[] => [...partsOf(thing)];
/** The items that it shows. */
export const goodsIn = (thing: GObject): BaseItem[] =>
  shownIn(thing).filter((part): part is BaseItem => part instanceof BaseItem && !!part.itemData);

type Service = { name: string } & Record<string, (...args: unknown[]) => void>;

/** Lets the sandbox's rules answer the page's requests to these services; `told` passes on what they push. */
export function answerBy(player: Caller, services: readonly object[], told = (): void => {}): void {
  for (const service of services as Service[])
    for (const name of Object.getOwnPropertyNames(service).filter((each) => each.startsWith('async_')))
      vi.spyOn(service, name).mockImplementation((self, done, _failed, ...args) => {
        const results = player.call(`${service.name}.${name}` as keyof Calls, ...(args as never)) as unknown[];
        told();
        (done as ((...results: unknown[]) => void) | null)?.apply(self, results);
      });
}
