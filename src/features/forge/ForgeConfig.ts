/*
 * Looks up recipes in the compound table by output or by input, and lists the outputs that pass a
 * test. The output items are built on first use and then shared by later calls.
 */
import { type CompoundRow, compoundTable } from '#core/tables/t_compound';
import { ItemData } from '#rules/items/ItemData';
import { readRewards } from '#rules/items/rewardText';

/** The recipes of the forge. */
export class ForgeConfig {
  private static outputs?: ItemData[];

  static getById(id: number): CompoundRow | undefined {
    return compoundTable.get(id);
  }
  static inputOf({ input }: CompoundRow): { id: number; count: number } {
    // Only the first item of the text counts. The count of 1 for an empty text keeps divisions by
    // it from hitting zero.
    return readRewards(input)[0] ?? { id: 0, count: 1 };
  }
  static getByInputItem(id: number): CompoundRow | undefined {
    return compoundTable.all().find((row) => ForgeConfig.inputOf(row).id === id);
  }
  static getAll(): readonly CompoundRow[] {
    return compoundTable.all();
  }
  /** The outputs that match, the one of lowest quality first. */
  static getItemsByFun(
    caller: unknown,
    fits: (item: ItemData, ...params: number[]) => boolean,
    param: number | readonly number[],
  ): ItemData[] {
    ForgeConfig.outputs ??= compoundTable.all().map(({ output }) => new ItemData(output));
    const params = typeof param === 'number' ? [param] : param;
    // The filter makes a new array, so sorting leaves the shared outputs alone.
    return ForgeConfig.outputs
      .filter((item) => fits.call(caller, item, ...params))
      .sort((a, b) => a.color - b.color || a.itemLevel - b.itemLevel);
  }
}
