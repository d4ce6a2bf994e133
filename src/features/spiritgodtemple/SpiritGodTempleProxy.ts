import { requestFail } from '#net/requestFail';
import { RPC_Valhalla_Proxy } from '#protocol/valhalla';

export class SpiritGodTempleProxy {
  /** Fights for a floor: the first attempt, or the repetition of a lost one. */
  challengeCopy(floor: number, kind: number): void {
    RPC_Valhalla_Proxy.async_challengeCopy(this, null, requestFail, floor, kind);
  }
  /** After a lost fight: fights again, or accepts the result. */
  reChallenge(floor: number, fightsAgain: boolean, done: () => void): void {
    RPC_Valhalla_Proxy.async_reChallenge(this, done, requestFail, floor, fightsAgain);
  }
  buyChallenge(bought: () => void): void {
    RPC_Valhalla_Proxy.async_buyChallenge(this, bought, requestFail, 1);
  }
}
