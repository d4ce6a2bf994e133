import { Cache } from '#core/cache/Cache';
import { MoneyId } from './MoneyId';

/** The player's balances. */
export class Money {
  /** Recharge totals divided by this are amounts to show. */
  static readonly RATE = 10;
  /** By money id; absent until the server has told them. */
  sMoney?: Record<number, number>;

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
