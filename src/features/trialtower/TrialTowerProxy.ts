/*
 * Sends the tower's requests to the server through NetProxy and passes the answers back through
 * callbacks. Most requests carry a floor, and some also the group or code of the tower's copy,
 * read from the cache at the moment of the call. Only a bought entry changes the cache here; the
 * other methods store nothing themselves.
 */
import { Cache } from '#core/cache/Cache';
import { NetProxy } from '#protocol/NetProxy';
import type { SPassCopyLayerInfo, STowerTopList } from '#protocol/tower';

/** Recorded fights for a floor: the fastest, the one with the lowest power, and the player's own. */
export interface Passes {
  fastPass: SPassCopyLayerInfo;
  minCom: SPassCopyLayerInfo;
  self: SPassCopyLayerInfo;
}

export class TrialTowerProxy {
  enterCopy(floor: number, done: (passes: Passes) => void): void {
    // The answer arrives as three separate arguments, packed here into one object that can be
    // handed to a window whole.
    const told = (fastPass: SPassCopyLayerInfo, minCom: SPassCopyLayerInfo, self: SPassCopyLayerInfo): void =>
      done({ fastPass, minCom, self });
    NetProxy.trialTower.async_enterCopy(this, told, null, Cache.trailTower.copy.group, floor);
  }
  /** Tries to pass the floor without a battle; `done` gets whether that worked. */
  tryChallengeTowerCopy(floor: number, done: (isSettled: boolean) => void): void {
    NetProxy.trialTower.async_tryChallengeTowerCopy(this, done, null, Cache.trailTower.copy.code, floor);
  }
  challengeCopy(code: number, floor: number): void {
    NetProxy.trialTower.async_challengeTowerCopy(this, null, null, code, floor);
  }
  sweepCopy(floor: number, done: () => void): void {
    NetProxy.trialTower.async_sweepTowerCopy(this, done, null, Cache.trailTower.copy.group, floor);
  }
  buyChallenge(bought: () => void): void {
    const told = (challenge: number, challBuy: number): void => {
      // The counts are written before the callback runs, so it already sees the new entry. Without
      // base info they go into a throwaway object and are dropped.
      Object.assign(Cache.trailTower.baseInfo ?? {}, { challenge, challBuy });
      bought();
    };
    NetProxy.trialTower.async_buyChallenge(this, told, null, 1);
  }
  getTargetReward(floor: number): void {
    NetProxy.trialTower.async_getTargetReward(this, null, null, floor);
  }
  getTowerTop3(done: (top: STowerTopList) => void): void {
    NetProxy.trialTower.async_getTowerTop3(this, done, null);
  }
}
