import { NetProxy } from '#protocol/NetProxy';
import { TEMPLES } from '#rules/copies/temples';

export class ElementTempleProxy {
  challenge(race: number, floor: number): void {
    NetProxy.elementPalace.async_challengePalaceCopy(this, null, null, TEMPLES, race, floor);
  }
  quickFight(race: number, floor: number): void {
    NetProxy.elementPalace.async_sweepPalaceCopy(this, null, null, TEMPLES, race, floor);
  }
  buyChallenge(bought: () => void): void {
    NetProxy.elementPalace.async_buyChallenge(this, bought, null, 1);
  }
}
