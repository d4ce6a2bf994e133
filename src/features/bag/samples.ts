/*
 * Gives for each window of the bag a function that picks sample data from a game, in the form in
 * which that window is opened. Most picks need a bag that already holds an item of the right kind.
 */
import type { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import type { SampleGame, Samples } from '#ui/samples';

const items = ({ Cache }: SampleGame, type: number) => Cache.pack.itemPack.getItemsByType(type);

export default {
  PackSellWindow: (game) => items(game, ItemType.Equipment)[0]!,
  PackEquipSellConfirmWindow: (game) => items(game, ItemType.Equipment).filter(({ sellMoneyNum }) => sellMoneyNum > 0),
  PackDecomposeConfirmWindow: (game) => ({ itemData: items(game, ItemType.Fragment)[0]!, amount: 2 }),
  // The uids of the pieces come first, then the two amounts that the window shows as their yield.
  MechComposeTips: (game) => [items(game, ItemType.GodEquipment).map(({ uid }) => uid), 120, 3500],
  PackGetItemsWindow: ({ Cache }) => Cache.pack.itemPack.itemDatas.slice(0, 3),
  PackUseWindow: ({ Cache }) => ({ item: Cache.pack.itemPack.itemDatas[0]! }),
  PackCompoundWindow: ({ Cache }) => ({ item: Cache.pack.itemPack.itemDatas.find(({ effectEx }) => effectEx > 1)! }),
  // 补给自选箱
  PackOptionalGiftWindow: () => ({ item: { id: 504003 } as ItemData }),
} satisfies Samples;
