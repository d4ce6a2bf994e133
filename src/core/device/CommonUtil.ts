/** What ends a session: every kick, logout and change of account starts the page anew. */
export class CommonUtil {
  static reloadJS(): void {
    location.reload();
  }
}
