/*
 * Opens the expression picker over another window and presses first its cross, then a point beside
 * it. Either press must close the picker and leave the window below open.
 */
import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openWidgets } from '../../../test/openWidgets';
import { ChatExtView } from './expressions';

beforeAll(openWidgets);

function pass(milliseconds: number): void {
  // Time moves in steps of 20, tweens before timers: 700 takes 35 steps, and an amount that is no
  // multiple of 20 is rounded up.
  for (let left = milliseconds; left > 0; left -= 20) {
    Tween.advance(20);
    timer.advance(20);
  }
}

test('whoever wants no expression closes their picker by its cross, or with a press beside it', () => {
  const board = new BaseWindow(PackNameEnum.Common, 'HeroGodEquipChooseWindow');
  const picker = new ChatExtView();
  board.show();
  pass(700);
  const beside = board.localToGlobal(board.width / 2, 20);
  picker.show({ x: 0, y: 500 });
  const { btn_close } = picker.view.frame;
  const cross = btn_close.localToGlobal(btn_close.width / 2, btn_close.height / 2);
  for (const { x, y } of [cross, beside]) {
    // The press of the round before closed the picker, so each round has to show it again.
    picker.show({ x: 0, y: 500 });
    pass(700);
    stage.pointer('down', x, y);
    stage.pointer('up', x, y);
    expect([picker.isShow, board.isShow]).toEqual([false, true]);
  }
});
