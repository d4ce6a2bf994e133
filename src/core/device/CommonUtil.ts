import { environment } from '#core/run/environment';

/** Ends the session: after a kick, a logout or a change of account the game starts anew. */
export class CommonUtil {
  static reloadJS(): void {
    environment.restart();
  }
  /** For players whom the law sends away. */
  static leave(): void {
    environment.exit();
  }
}
