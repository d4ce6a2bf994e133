import { CacheBase } from './CacheBase';

/** The state of the connection to the game server. */
export class LoginCache extends CacheBase {
  /** Reason of the last kick; -1 none. */
  killCode = -1;
  /** The client itself has stopped the network for good. */
  hasStopNetwork = false;
  /** The login of the present connection has succeeded. */
  loginSucc = false;
}
