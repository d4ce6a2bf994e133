/** Ends the session: after a kick, a logout or a change of account the page starts anew. */
export class CommonUtil {
  static reloadJS(): void {
    location.reload();
  }
}
