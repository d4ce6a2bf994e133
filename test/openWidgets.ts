import { readFileSync } from 'node:fs';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import '#engine/interface/library';
import { UIPackage } from '#engine/interface/UIPackage';
import { SPlayerItem } from '#protocol/bag';
import { SkillCache } from '#rules/heroes/SkillCache';
import { ItemData } from '#rules/items/ItemData';
import { PackCache } from '#rules/items/PackCache';
import { PlayerCache } from '#rules/player/PlayerCache';
import { RoleCache } from '#rules/player/RoleCache';
import { PackageManager } from '#ui/packages/PackageManager';
import { ComponentClasses } from '#ui/parts/ComponentClasses';
import { LayerManager } from '#ui/views/LayerManager';
import { loadTables } from '../sandbox/game/loadTables';

/** The shared widgets with the game's panels, tables and caches, without a screen. */
export async function openWidgets(): Promise<void> {
  await loadTables();
  // classes read tables while they are defined
  await import('#widgets/widgets');
  ComponentClasses.init();
  LayerManager.init();
  Cache.offer({ pack: PackCache, role: RoleCache, player: PlayerCache, skill: SkillCache });
  Cache.init();
  for (const name of ['Common', 'Num']) {
    const { buffer, byteOffset, byteLength } = readFileSync(`build/assets/fui/ui/${name}.bin`);
    UIPackage.addPackage(buffer.slice(byteOffset, byteOffset + byteLength) as ArrayBuffer);
  }
  PackageManager.isPackageLoaded = () => true;
}

/** Something that the player has, by its id. */
export function owned(itemId: number, itemNum = 1, more: Partial<SPlayerItem> = {}): ItemData {
  return new ItemData(record(SPlayerItem, { itemUid: itemId, itemId, itemNum, bagType: 1, ...more }));
}
