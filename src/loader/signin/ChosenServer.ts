/*
 * Holds the server list and the current choice, and passes each choice on to the parameters and
 * the asset address.
 */
import { Paramas } from '#core/run/Paramas';
import { setServerUrl } from '#loader/files/assetAddress';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import type { ServerAnswer, ServerEntry } from './ServerList';

/** The list that the loader got, and the server that the player chose from it. */
export class ChosenServer {
  static list: ServerAnswer = {};
  private static entry?: ServerEntry;

  static take(list: ServerAnswer): void {
    ChosenServer.list = list;
    // Goes through the setter, so the first server is applied and announced; an empty list leaves
    // none chosen.
    ChosenServer.selectData = list.data?.[0];
  }
  static get selectData(): ServerEntry | undefined {
    return ChosenServer.entry;
  }
  static set selectData(entry: ServerEntry | undefined) {
    ChosenServer.entry = entry;
    if (entry) {
      Paramas.setParam('server_name', entry.name);
      Paramas.setParam('server_id', entry.id);
      setServerUrl(entry.url ?? '');
      if (!Paramas.getParam('gameIsTest')) Paramas.setParam('loginIP', entry.loginIP);
    }
    // Comes last, so listeners find the new parameters. It is sent for no choice, too.
    loaderEvents.event(LoaderEvent.ServerChosen);
  }
  static get isFixing(): boolean {
    return Number(ChosenServer.entry?.state) === 4;
  }
}
