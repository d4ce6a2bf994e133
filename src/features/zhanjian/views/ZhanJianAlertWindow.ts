/*
 * Asks for consent to reset a ship and holds the button back while a pause is running. Opening
 * copies the seconds left from the Cache, and a timer counts the copy down on the button. A reset
 * that is answered starts the next pause, tells the listeners and closes the window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { ZhanJianAlertWindow as Fields } from '#ui/fields/ZhanJian';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Seconds between two resets. */
const PAUSE = 5;

/** Asks before a ship is reset. */
export class ZhanJianAlertWindow extends BaseWindow<Fields> {
  private ship = 0;
  private wait = 0;

  constructor() {
    super(PackNameEnum.ZhanJian, 'ZhanJianAlertWindow');
  }
  override initOptUI(): void {
    this.view.btn_no.onClick(this, this.close);
    this.view.btn_ok.onClick(this, this.reset);
  }
  override updateAll(ship?: number): void {
    // Without a ship there is nothing to reset, so text, button and timer stay as they are.
    if (!ship) return;
    this.ship = ship;
    this.view.txt_tip.text = Lang.get('战舰重铸后将回到初始状态，返还除金币外所有资源，是否重铸？');
    this.wait = Cache.zhanjian.coolTime;
    this.showButton();
    if (this.wait > 0) timer.loop(1000, this, this.coolDown);
  }
  override onHide(data?: unknown): void {
    // The window may be closed before the wait is over, and the loop would go on ticking.
    timer.clear(this, this.coolDown);
    super.onHide(data);
  }
  private coolDown(): void {
    this.wait--;
    if (this.wait <= 0) timer.clear(this, this.coolDown);
    this.showButton();
  }
  private showButton(): void {
    const { btn_ok } = this.view;
    const { wait } = this;
    btn_ok.enabled = wait <= 0;
    // A wait of 3 reads 确定(3); at 0 the number goes and the button works.
    btn_ok.title = Lang.get('确定') + (wait > 0 ? `(${wait})` : '');
  }
  private reset(): void {
    GameProxy.zhanjian.resetZhanJian(this.ship, () => {
      Cache.zhanjian.coolTime = PAUSE;
      Dispatcher.raise(NetEventName.ZhanJianReset);
      this.close();
    });
  }
}
