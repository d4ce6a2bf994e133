/*
 * A drag is played through the stage's pointer, from press to release, while the shared manager
 * carries a picture. The board and the drag agent report into one array, whose order shows that a
 * drop is told before the end. It isn't emptied between the three rounds, so each expectation
 * builds on the rounds before.
 */
import { expect, test } from 'vitest';
import { Drag } from '#engine/interface/Drag';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { DROP, DragDropManager } from './DragDropManager';
import { GComponent } from './GComponent';

function cell(x: number, parent = root as GComponent | typeof root): GComponent {
  const made = parent.addChild(new GComponent());
  made.setSize(100, 100);
  made.setXY(x, 0);
  made.opaque = true;
  return made;
}

test('what is dragged from a cell reaches the nearest object that takes drops', () => {
  const manager = DragDropManager.inst;
  const source = cell(0);
  const board = cell(200);
  // Covers the board from 200 to 300 without hearing drops, so the search from 250 climbs to its
  // parent.
  cell(0, board);
  const picture = new GComponent();
  const heard: unknown[] = [];
  Drag.enable(source);
  source.on('dragStart', source, () => {
    manager.startDrag(source, picture, 'hero');
    // a second drag at the same time is ignored
    manager.startDrag(board, new GComponent(), 'other');
  });
  board.on(DROP, board, (from, data, { stageX }) => heard.push(from === source, data, stageX));
  manager.dragAgent.on('dragEnd', heard, () => heard.push('over'));

  const drag = (toX: number): void => {
    stage.pointer('down', 50, 50);
    stage.pointer('move', 90, 60);
    expect([manager.dragging, manager.dragAgent.x, manager.dragAgent.y]).toEqual([true, 90, 60]);
    stage.pointer('move', toX, 50);
    expect([manager.dragAgent.x, source.x]).toEqual([toX, 0]);
    stage.pointer('up', toX, 50);
    expect([manager.dragging, picture.parent]).toEqual([false, null]);
  };
  drag(250);
  // Nobody listens at 600, so this round adds only 'over'.
  drag(600);
  expect(heard).toEqual([true, 'hero', 250, 'over', 'over']);

  stage.pointer('down', 50, 50);
  stage.pointer('move', 90, 60);
  manager.cancel();
  stage.pointer('up', 250, 50);
  // A cancelled drag adds neither a drop nor 'over'.
  expect(heard).toHaveLength(5);
});
