import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { Network } from '#net/Network';
import type { Broadcas } from '#ui/fields/Chat';
import { readMarkup } from '#ui/parts/richMarkup';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { clearOfWindow } from '#ui/views/clearOfWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { MOMENTS } from '#ui/views/manners';
import { parseLinkShouldDO } from '#widgets/chat/links';

enum Kind {
  Scrolls = 1,
  Fades,
  Horn,
}
interface Item {
  text: string;
  type: Kind;
  priority: number;
  /** When it arrived: a page that was hidden hears later what has come meanwhile. */
  arrived: number;
}
/** Screens with prices, limits and times that end: nothing may run over them. */
const SHOPS = [
  ...[ModuleType.Recharge, ModuleType.Welfare, ModuleType.SuperFund, ModuleType.NewServerExclusive],
  ...[ModuleType.LimitActivitie, ModuleType.Festival, ModuleType.ShopMarket, ModuleType.Shop],
];
/** More don't wait until a fight or a purchase is over: they would be old news. */
const MOST = 5;
/** Milliseconds after which news are old, however many there are: longer than a fight takes. */
const OLD = 180_000;
/** Distance from the top, so that a screen's title and close button stay free. */
const TOP = 168;
/** Here stands the round of a cup, and how long it takes. */
const CUPS = [ModuleType.Champion, ModuleType.WeekChampion, ModuleType.PeakChampion];
const ROUND = 56;
/** Between them and a window a rise of the combat power has room. */
const RISE = 100;
const STAY = 2000;
const ALONE = 4500;
const FADE = 500;
/** Pixels a second. */
const SPEED = 120;
const EDGE = 50;
/** Right of the megaphone, which would cover the first words. */
const START = 76;

/** Announcements that run over the screen, one after another, the most important first. */
export class ChatBroadcastView extends BaseWindow<Broadcas> {
  private waiting: Item[] = [];
  private isRuning = false;

  constructor() {
    super(PackNameEnum.Chat, 'Broadcas', null, LayerManager.UI_Tips);
    this.modal = false;
    this.isCenter = false;
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    this.view.notice.on('link', this, parseLinkShouldDO);
  }
  override updateAll(data?: { text: string; type?: Kind; param?: number }): void {
    if (data) {
      const arrived = performance.now() - Network.waited;
      this.waiting.push({ text: data.text, type: data.type || Kind.Scrolls, priority: data.param ?? 0, arrived });
    }
    this.waiting.sort((a, b) => b.priority - a.priority);
    if (!this.isRuning) this.checkNext();
  }
  override onShow(data?: unknown): void {
    super.onShow(data);
    this.x = ((this.parent?.width ?? 0) - this.width) / 2;
  }

  override addListenerOnShow(): void {
    for (const event of [LocalEventName.ViewOpenComplete, LocalEventName.ViewCloseComplete] as const)
      this.addAutoLocalEvent(event, this, this.choosePlace);
  }
  private choosePlace(): void {
    this.y = clearOfWindow(CUPS.some(ViewManager.isShow) ? TOP + ROUND : TOP, this.height, RISE);
  }

  /**
   * While heroes are being summoned nothing is announced: it would name them before they appear. Line-ups and fights
   * have no room for it either.
   */
  private checkNext(): void {
    const mustWait = !Cache.evocation.canTouch || [...SHOPS, ...MOMENTS].some(ViewManager.isShow);
    this.view.visible = !mustWait;
    this.isRuning = mustWait;
    if (mustWait) {
      this.waiting.splice(MOST);
      timer.once(STAY, this, this.checkNext);
      return;
    }
    this.waiting = this.waiting.filter(({ arrived }) => performance.now() - arrived < OLD);
    const next = this.waiting.shift();
    if (next) this.showMsg(next);
    else this.dismiss();
  }
  private showMsg({ text, type }: Item): void {
    this.isRuning = true;
    this.choosePlace();
    const { notice, infomation, horn, c_type } = this.view;
    // the first link is shown in a brighter colour
    const shown = text.replace("color:#25703c' href=", "color:#2eeb23' href=");
    c_type.selectedIndex = type - 1;
    const plain = readMarkup(text)
      .map((run) => (run.kind === 'text' ? run.text : ''))
      .join('');
    const next = (wait: number): void => timer.once(wait, this, this.checkNext);
    if (type === Kind.Scrolls) {
      notice.text = shown;
      notice.x = this.width;
      const { textWidth } = notice;
      const room = this.width - textWidth;
      const end = Math.min(Math.max(START, room / 2), room - EDGE);
      const duration = ((this.width - end) / SPEED) * 1000;
      Tween.to(notice as { x: number }, { x: end }, duration, 'linear', () => next(STAY));
    } else if (type === Kind.Fades) {
      infomation.text = plain;
      infomation.alpha = 1;
      timer.once(STAY, this, () => {
        if (this.waiting.length)
          Tween.to(infomation as { alpha: number }, { alpha: 0 }, FADE, 'linear', () => this.checkNext());
        else next(FADE);
      });
    } else {
      horn.text = plain;
      next(this.waiting.length ? STAY : ALONE);
    }
  }
  override onHide(): void {
    timer.clearAll(this);
    // otherwise the end of the old animation would stop the new one
    Tween.clearAll(this.view.notice);
    Tween.clearAll(this.view.infomation);
    this.isRuning = false;
    super.onHide();
  }
}
