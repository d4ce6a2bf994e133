import { Framework } from '#core/device/Framework';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';

/** Errors of the browser, of its plug-ins and of hosts, on which we have no hold. */
const FOREIGN = ['v.src', 'Script error', 'vel_on_pause', 'vel_on_resume', 'system.onmessage', 'ResizeObserver'];
const MOST_ERRORS = 5;
const MOST_REPORTS = 2;

/** Errors of release runs go to the operator; one that breaks the game offers to start it anew. */
export class Utils {
  private static erralert = 0;
  private static sendErrorNum = 0;
  private static hasShowErrorAlert = false;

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
    if (/js\/Game|network/i.test(text)) Utils.showReloadView();
  }

  /** Takes one of the errors that the game has collected. */
  static sendPhpError(): void {
    const text = Framework.reports.shift();
    if (text === undefined) return;
    if (++Utils.sendErrorNum <= MOST_REPORTS) Utils.report(text);
    else Framework.reports.length = 0;
  }
  private static report(text: string): void {
    PhpPoint.send(Point.sendError, `fileVersion:${Paramas.text('gameVersion')},${text}`);
  }

  /** Stands on the page itself: the game's own drawing may be what broke. */
  static showReloadView(): void {
    if (Utils.hasShowErrorAlert) return;
    Utils.hasShowErrorAlert = true;
    const box = document.createElement('div');
    box.id = 'reloadView';
    box.style.cssText =
      'position:fixed;left:50%;top:50%;width:310px;height:232px;transform:translate(-50%,-50%);z-index:10001;border-radius:14px;' +
      'background:#14203a;border:1px solid #4c6ea8;box-shadow:0 12px 48px #000c;color:#dbe7ff;font:15px/1.7 sans-serif;text-align:center';
    const text = document.createElement('p');
    text.style.cssText = 'margin:48px 34px 26px;white-space:pre-line';
    text.textContent = '很抱歉出错了,点击确定重启游戏\n如无法解决，您可通过客服反馈，我们将第一时间解决!';
    const button = document.createElement('button');
    button.textContent = '确定';
    button.style.cssText =
      'width:120px;height:38px;border:0;border-radius:19px;background:linear-gradient(#ffe39a,#e9a93c);color:#4a2a06;font:bold 16px sans-serif';
    button.onclick = () => location.reload();
    box.append(text, button);
    document.body.appendChild(box);
    page.removeLoading?.();
  }
}
