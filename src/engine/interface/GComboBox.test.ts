/*
 * Plays a combo box through from opening to choosing to dismissing, with real presses on the
 * stage. A small package supplies the row and the popup, and the shared root shows whether the
 * popup is open: it is then the last child beside the combo.
 */
import { expect, test } from 'vitest';
import { stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { GComboBox } from './GComboBox';
import type { GComponent } from './GComponent';
import type { GList } from './GList';
import { root } from './GRoot';
import { testPackage } from './testPackage';

const title = { k: 'text', n: 'title', b: [0, 0, 100, 20] as [number, number, number, number], p: { text: '' } };
testPackage('Combos', {
  Row: { k: 'button', h: 40, kids: [title] },
  Popup: { h: 120, kids: [{ k: 'list', n: 'list', b: [0, 0, 100, 100], r: [0, 1, 0, 1], u: 'ui://Combos/Row' }] },
});

test('drops its items, takes the one that is pressed, and closes on a press elsewhere', () => {
  const combo = root.addChild(new GComboBox());
  combo.setSize(100, 30);
  combo.popup = 'ui://Combos/Popup';
  combo.items = ['none', 'all'];
  combo.values = ['-1', '0'];
  combo.value = '-1';
  const changes: string[] = [];
  combo.on('changed', changes, () => changes.push(combo.value));
  const open = (): GList | null => {
    stage.click(combo);
    // Lets the delayed listener for presses elsewhere be set; without it the last press of the
    // test would close nothing.
    timer.advance(16);
    return (root.children.at(-1) as GComponent).getChild<GList>('list');
  };

  // Row 1 stands for the value '0', and choosing it raises one change.
  stage.click(open()!.itemAt(1)!);
  expect([combo.value, changes]).toEqual(['0', ['0']]);
  expect(root.children).toEqual([combo]);

  expect(open()).not.toBeNull();
  // The point lies beyond both the combo, 100 by 30, and its popup.
  stage.pointer('down', 600, 900);
  expect(root.children).toEqual([combo]);
  // The root is shared, so the combo must not stay behind in it.
  combo.dispose();
});
