import { FightLogic } from '#battle/FightLogic';
import { Fights } from '#battle/Fights';
import { whenAnswered } from '#net/calls';
import { NetProxy } from '#protocol/NetProxy';
import type { SShenJieExploreRankNodeMsg } from '#protocol/shenjie';
import { CopyType } from '#rules/copies/CopyType';

/** Requests about the run. The server pushes the new state before it answers. */
export class ShenJieExploreProxy {
  /** Asks for the result of a battle that runs in the background. One that is coming to the screen stays. */
  settleFight(): void {
    const fight = Fights.ins.of(CopyType.ShenJie);
    if (fight && fight !== FightLogic.ins.fight) Fights.ins.over?.(fight);
  }
  challengeBoss(roleId: number, pos: number): void {
    NetProxy.shenjieExplore.async_challengeShenJieExplore(this, null, null, roleId, pos);
  }
  setContinuousFightFlag(isOn: boolean): void {
    NetProxy.shenjieExplore.async_setContinuousFightFlag(this, null, null, isOn);
  }
  useLifeElixir(roleId: number, used: () => void): void {
    this.settleFight();
    NetProxy.shenjieExplore.async_useLifeElixir(this, used, null, roleId);
  }
  useSoulsElixir(pos: number, used: () => void): void {
    this.settleFight();
    NetProxy.shenjieExplore.async_useSoulsElixir(this, used, null, pos);
  }
  /** Calls a merchant; `came` gets the goods. */
  useSummonMerchant(came: (id: number) => void): void {
    NetProxy.shenjieExplore.async_useSummonMerchant(this, came, null);
  }
  /** `choice` counts from 1; 0 where there is nothing to choose. `failed` also runs if the answer got lost. */
  useOpenedGridEvent(
    pos: number,
    id: number,
    choice: number,
    done: (pos: number, outcome: number) => void,
    failed?: () => void,
  ): void {
    let isDone = false;
    const answered = (cell: number, outcome: number): void => {
      isDone = true;
      done(cell, outcome);
    };
    const send = (): void => NetProxy.shenjieExplore.async_useOpenedGridEvent(this, answered, null, pos, id, choice);
    // otherwise the pressed button waits for the answer
    if (failed) whenAnswered(send, () => isDone || failed());
    else send();
  }
  /** Buys from the merchant on a cell, or with `pos` 0 from the run's shop. */
  buyShopItem(id: number, pos: number, bought: () => void): void {
    NetProxy.shenjieExplore.async_buyShopItem(this, bought, null, id, pos);
  }
  getTargetReward(id: number): void {
    NetProxy.shenjieExplore.async_getTargetReward(this, null, null, id);
  }
  getShenJieExploreRank(told: (ranking: SShenJieExploreRankNodeMsg[]) => void): void {
    NetProxy.shenjieExplore.async_getShenJieExploreRank(this, ({ rank }) => told(rank), null, 0);
  }
  enterNextLayer(): void {
    NetProxy.shenjieExplore.async_enterNextLayer(this, null, null);
  }
}
