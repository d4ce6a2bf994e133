import { RPC_Valhalla_Proxy } from '#protocol/valhalla';

export class SpiritGodTempleProxy {
  /** Fights for a floor: the first attempt, or the repetition of a lost one. */
  challengeCopy(floor: number, kind: number): void {
    RPC_Valhalla_Proxy.async_challengeCopy(this, null, null, floor, kind);
  }
  buyChallenge(bought: () => void): void {
    RPC_Valhalla_Proxy.async_buyChallenge(this, bought, null, 1);
  }
}
