/*
 * Holds the chosen server for the whole page. Each choice, also the first one made through
 * `phpData`, passes the `selectData` setter, which copies the entry into the page parameters
 * before it announces `ServerChosen`.
 */
import { Paramas } from '#core/run/Paramas';
import { setServerUrl } from '#loader/files/assetAddress';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { LoginProxy } from './LoginProxy';
import type { ServerAnswer, ServerEntry } from './ServerList';

/** The server that the player chose; at first the first of the list. */
export class LoginCache {
  private static entry?: ServerEntry;

  static set phpData(list: ServerAnswer) {
    LoginCache.selectData = list.data?.[0];
  }
  static get selectData(): ServerEntry | undefined {
    return LoginCache.entry;
  }
  static set selectData(entry: ServerEntry | undefined) {
    LoginCache.entry = entry;
    // An empty choice leaves the former parameters in place, yet is announced all the same.
    if (entry) {
      Paramas.setParam('server_name', entry.name);
      Paramas.setParam('server_id', entry.id);
      setServerUrl(entry.url ?? '');
      if (!Paramas.getParam('gameIsTest')) Paramas.setParam('loginIP', entry.loginIP);
    }
    loaderEvents.event(LoaderEvent.ServerChosen);
  }
  static get isFixing(): boolean {
    // The state may be a number or a string; a missing one becomes NaN and does not count as
    // maintenance.
    return Number(LoginCache.entry?.state) === 4;
  }
  /** Does nothing while the server is under maintenance. */
  static loginGame(succeed: () => void, fail: () => void): void {
    const { entry } = LoginCache;
    // Neither callback runs here, so callers must check `isFixing` before they lock their button.
    if (!entry || LoginCache.isFixing) return;
    LoginProxy.instance.login(entry.loginIP, Number(entry.loginPort), entry.flag, succeed, fail);
  }
}
