/*
 * Registers one button for each of four modules and raises the player's level through the same
 * event the game sends, so registration, event wiring and the drawing of the closed state are
 * checked together.
 */
import { beforeAll, expect, test } from 'vitest';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { GButton } from '#ui/parts/GButton';
import { loadTables } from '../../../sandbox/game/loadTables';
import { ModuleButtonManager } from './ModuleButtonManager';

beforeAll(loadTables);

test.each([ModuleType.Friend, ModuleType.Forge, ModuleType.TreasuresSeeking, ModuleType.CrossBattle])(
  'the button of %i opens while the player grows',
  (module) => {
    const button = new GButton();
    const isOpen = (): boolean => button.visible && !button.grayed && !button.getChild('txt_open')?.visible;
    const grow = (level: number): boolean => {
      // The level must change before the event is raised, because the handler takes nothing from
      // the event and judges each button anew.
      OpenConfig.progress.level = () => level;
      Dispatcher.raise(NetEventName.PlayerLevelUpdate, 1, level);
      return isOpen();
    };
    ModuleButtonManager.init();
    OpenConfig.progress.level = () => 1;
    ModuleButtonManager.reg(button, module, null, false);
    // Elements run from left to right, so the button is seen at levels 1, 2 and 60 in turn.
    expect([isOpen(), grow(2), grow(60)]).toEqual([false, false, true]);
  },
);
