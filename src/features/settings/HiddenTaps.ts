import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { settings } from '#core/run/settings';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewManager } from '#ui/ViewManager';

const USUAL = [3, 3, 1, 1, 2, 2];

/**
 * Pressing three switches in the right order opens a developer tool: in debug runs, and for accounts to which the
 * server grants its commands. The switches themselves work as usual.
 */
export class HiddenTaps {
  private taps: number[] = [];
  private readonly switches: readonly string[];

  constructor(
    first: string,
    private readonly tool: ModuleType,
  ) {
    this.switches = [first, 'checkbox_fightConfirm', 'checkbox_chatRedTip'];
  }
  tap(name: string): void {
    const order = settings.toolTaps ?? USUAL;
    const value = this.switches.indexOf(name) + 1;
    this.taps = value ? [...this.taps, value] : [];
    if (this.taps.length < order.length) return;
    const isRight = this.taps.every((each, i) => each === order[i]);
    this.taps = [];
    if (isRight && (Framework.isDebug || Cache.role.testList.length)) ViewManager.showView(this.tool);
  }
}
