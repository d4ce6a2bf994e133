import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerMoneyOper } from '#protocol/bag';
import { Oper } from '../items/Oper';
import { MoneyId } from './MoneyId';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.MoneyInited]: [money: Money];
  }
}

/** The player's balances. */
export class Money {
  /** Recharge totals divided by this are amounts to show. */
  static readonly RATE = 10;
  /** By money id; absent until the server has told them. */
  sMoney?: Record<number, number>;

  /** Takes over all balances. */
  reset(moneys: Record<number, number>): void {
    this.sMoney = moneys;
    Dispatcher.raise(NetEventName.MoneyInited, this);
  }
  /** Takes over what has happened to single balances, and answers the gains. The caller tells the others. */
  change(opers: readonly SPlayerMoneyOper[]): [id: number, gain: number][] {
    this.sMoney ??= {};
    return opers.flatMap(({ operType, operNum, moneyId }): [number, number][] => {
      const before = this.getMoney(moneyId);
      const steps: Record<number, number> = {
        [Oper.Add]: operNum,
        [Oper.Remove]: -operNum,
        [Oper.Set]: operNum - before,
      };
      const step = steps[operType] ?? 0;
      this.sMoney![moneyId] = before + step;
      return operType === Oper.Add || step > 0 ? [[moneyId, step]] : [];
    });
  }

  getMoney(id: number): number {
    if (!this.sMoney) return 0;
    if (id === MoneyId.playerExp) return Cache.role.playerInfo?.exp ?? 0;
    return this.sMoney[id] ?? 0;
  }
  get diamond(): number {
    return this.getMoney(MoneyId.diamond);
  }
  get coin(): number {
    return this.getMoney(MoneyId.coin);
  }
}
