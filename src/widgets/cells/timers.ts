import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Seconds } from '#core/time/units';
import type { SActiveTemplateInfo } from '#protocol/activity';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { countDown, stopCount } from '#ui/parts/countDown';
import { GButton } from '#ui/parts/GButton';

/** A button that can be pressed again after a while. */
export class TimerButton extends GButton {
  private label?: string;
  private end = 0;

  start(seconds: number): void {
    this.label ??= this.title;
    this.end = ClockManager.inst.nowMillisecond + seconds * 1000;
    this.run();
  }
  set isYellow(yellow: boolean) {
    this.getController('c_yellow')!.selectedIndex = yellow ? 1 : 0;
  }
  private run(): void {
    countDown(this, this.end, (left) => {
      this.enabled = !left;
      this.getController('c_timer')!.selectedIndex = left ? 1 : 0;
      if (!left) this.title = this.label!;
      else if (left <= Seconds.minute) this.title = String(left);
      else this.title = left < Seconds.hour ? DateUtil.formatTime6(left) : DateUtil.formatTime(left);
    });
  }
  /** When the screen is opened again, it shows the present time. */
  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (entered && this.end) this.run();
  }
}

/** Counts the time down. */
export class TimerText extends BaseComponent {
  /** Called every second with the time left after the next one; -1 at the end. It may set its own title. */
  handler?: (left: number) => void;
  completeHandler?: () => void;
  private end = 0;
  private words: [before: string, after: string] = ['', ''];

  /** Seconds, or with `isEndTime` the moment at which they are over. */
  start(value: number, prefix = '', suffix = '', isEndTime = false): void {
    this.end = isEndTime ? value : ClockManager.inst.nowMillisecond + value * 1000;
    this.words = [Lang.get(prefix), Lang.get(suffix)];
    this.run();
  }
  stop(): void {
    this.handler = undefined;
    this.end = 0;
    stopCount(this);
    this.title = '00:00:00';
  }
  private run(): void {
    const [before, after] = this.words;
    countDown(this, this.end, (left) => {
      this.title = before + DateUtil.formatTime(left, false, false) + after;
      if (!left) {
        this.end = 0;
        this.completeHandler?.();
      }
      this.handler?.(left - 1);
    });
  }
  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (entered && this.end) this.run();
  }
}

type Format = (seconds: number) => string;

/**
 * Shows in the head of an activity's page how long it runs, and nothing for one without an end: zeros would say that it
 * is over. `gone` is called when it is, or not running.
 */
export function showRunLeft(
  text: TimerText,
  run: SActiveTemplateInfo | undefined,
  gone?: () => void,
  format: Format = DateUtil.formatTime7,
): void {
  text.stop();
  text.visible = run?.endDt !== 0;
  if (!run) gone?.();
  if (!run?.endDt) return;
  text.handler = (left) => {
    text.title = format(left + 1);
  };
  text.completeHandler = gone;
  text.start(run.endDt, '', '', true);
}
/** The same by the activity's type. */
export function showTimeLeft(text: TimerText, activeType: number, gone?: () => void, format?: Format): void {
  showRunLeft(text, Cache.activeTemplate.getActivityInfoByType(activeType), gone, format);
}
