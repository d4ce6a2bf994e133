/*
 * Covers the choice of a tool-tip's kind from an item's numbers, and the rule that one tool-tip is
 * open at a time. The manager is given fake windows that record their creation and what they
 * showed, and that can be made to load slowly. The manager keeps its windows between tests, so the
 * last test relies on the one before it.
 */
import { expect, test } from 'vitest';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil, ToolTipTypeEnum as T } from '#rules/items/ItemUtil';
import type { ToolTipBase } from './ToolTipBase';
import { type ToolTipData, ToolTipManager } from './ToolTipManager';

// The columns are group, type, subtype and expected kind. A robot and its egg differ only in the
// subtype, 2 against 1.
test.each([
  ['rune', 3, 2, 5, T.Rune],
  ['warship', 0, 12, 1, T.ZhanJian],
  ['MoNeng weapon', 1, 2, 7, T.MoNengEquip],
  ['robot', 0, 8, 2, T.Robot],
  ['egg of a robot', 0, 8, 1, T.Item],
  ['god equipment', 4, 6, 1, T.GodEquip],
  ['equipment', 1, 2, 1, T.Equip],
  ['prop', 0, 3, 1, T.Item],
])('a %s has a tool-tip of its kind', (_, group, type, subtype, kind) => {
  expect(ItemUtil.getToolTipType({ group, type, subtype } as ItemData)).toBe(kind);
});

/** A window that needs some time to load. */
class Window {
  static readonly made: Window[] = [];
  static isSlow = false;
  toolTipData?: ToolTipData;
  isShow = false;
  shown: unknown;
  private wanted = false;

  constructor() {
    Window.made.push(this);
  }
  show(): void {
    this.wanted = true;
    if (!Window.isSlow) this.arrive();
  }
  /**
   * Plays the end of loading. It reads the data now, not when show was called, and does nothing if
   * the call was cancelled meanwhile.
   */
  arrive(): void {
    if (!this.wanted) return;
    this.isShow = true;
    this.shown = this.toolTipData?.data;
  }
  hide(): void {
    this.isShow = false;
  }
  killShowCall(): void {
    this.wanted = false;
  }
}
class Other extends Window {}
const kinds = { [T.Item]: Window, [T.Skill]: Other } as unknown as Partial<Record<T, new () => ToolTipBase>>;
const open = (): unknown[] => Window.made.filter((each) => each.isShow).map((each) => each.shown);

test('one tool-tip at a time, and one window for each kind', () => {
  ToolTipManager.offer(kinds);
  for (const [type, data] of [
    [T.Item, 'coin'],
    [T.Item, 'key'],
    [T.Skill, 'slash'],
    [T.Item, 'ticket'],
  ] as const) {
    ToolTipManager.show({ type, data });
    expect(open()).toEqual([data]);
  }
  // Four requests of two kinds make two windows, because the manager reuses the one it has for a
  // kind.
  expect(Window.made).toHaveLength(2);
  expect(ToolTipManager.show(null)).toBeUndefined();
  expect(open()).toEqual([]);
});

test('a window that was still being built shows what was asked for last', () => {
  Window.isSlow = true;
  ToolTipManager.show({ type: T.Item, data: 'first' });
  ToolTipManager.show({ type: T.Item, data: 'second' });
  // This is the item window built in the previous test. The second request found it current, so it
  // replaced the data without cancelling the pending show.
  Window.made[0]!.arrive();
  expect(open()).toEqual(['second']);
});
