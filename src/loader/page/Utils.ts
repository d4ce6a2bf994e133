import { Framework } from '#core/device/Framework';
import { isPageOld } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { wasContained } from '#engine/stage/contain';
import { showReloadView, UPDATED } from './recover';

/** Errors of the browser, its extensions and host pages, which we can't fix. */
const FOREIGN = ['v.src', 'Script error', 'vel_on_pause', 'vel_on_resume', 'system.onmessage', 'ResizeObserver'];
/** Errors in the game's main script, which operators call `shoal`, or its connection: the game can't go on reliably. */
const VITAL = /chunks\/game-|shoal|network/i;
/** Errors in any script of ours. Before the first screen has opened, they may prevent it. */
const OWN = /\/(chunks|libs|js)\//;
const MOST_ERRORS = 5;
const MOST_REPORTS = 2;

/** Reports errors of release runs to the operator, and offers a restart after serious ones. */
export class Utils {
  /** The first screen has opened. */
  static isPlaying = false;
  private static erralert = 0;
  private static sendErrorNum = 0;

  static registErrorCatch(): void {
    window.onerror = (message, _source, _line, _column, error) => Utils.onError(String(message), error);
    window.onunhandledrejection = ({ reason }) =>
      Utils.onError(String((reason as Error | undefined)?.message ?? reason), reason as Error | undefined);
  }

  static onError(message: string, error?: Error): void {
    if (FOREIGN.some((text) => message.includes(text)) || ++Utils.erralert > MOST_ERRORS) return;
    const text = `${message}\n${error?.stack ?? error ?? ''}`;
    if (Paramas.isDebug) {
      alert(text);
      return;
    }
    Utils.report(text);
    if (!wasContained(error) && (VITAL.test(text) || (!Utils.isPlaying && OWN.test(text)))) showReloadView();
    void Utils.lookForUpdate();
  }
  /**
   * An open page may meet panels that an update has brought since, and shows them empty: then nothing is broken but the
   * page is old.
   */
  private static async lookForUpdate(): Promise<void> {
    if (await isPageOld()) showReloadView(UPDATED);
  }

  /** Reports one of the errors that the game has collected. */
  static sendPhpError(): void {
    const text = Framework.reports.shift();
    if (text === undefined) return;
    if (Paramas.isDebug) {
      console.error(text);
      alert(`出错了:\n${text}`);
    } else if (++Utils.sendErrorNum <= MOST_REPORTS) Utils.report(text);
    else Framework.reports.length = 0;
  }
  private static report(text: string): void {
    PhpPoint.send(Point.sendError, `fileVersion:${Paramas.text('gameVersion')},${text}`);
  }
}
