/*
 * Sells coins for diamonds, a limited number of times per kind between two renewals. The counts
 * live in a period that begins anew at each renewal hour, and `due` then tells the players who are
 * online.
 */
import { stoneChangeGlodTable } from '#core/tables/t_stone_change_glod';
import { record } from '#net/records';
import { CMD_GET_DIANSHICOIN_DATA, SDianShiCoinData } from '#protocol/misc';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { coinsOf, exchangesOf, RENEWALS } from '#rules/welfare/midasTouch';
import { type Family, Refusal, tell } from '../family';
import { give, pay } from '../goods/bag';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { dayOf, HOUR, openDay } from '../time/calendar';
import { period } from '../time/periods';
import { handup } from './handup';
import { isSubscribed } from './welfare/subscription';

/**
 * The latest renewal that has passed, or midnight before the first. If the hours were 12 and 18,
 * 13:00 would give 12:00 and 9:00 would give 0:00. The exact moment already counts as passed.
 */
const renewal = (now: number): number =>
  Math.max(...[0, ...RENEWALS].map((hour) => dayOf(now) + hour * HOUR).filter((time) => time <= now));
const used = period({
  name: 'midastouch',
  start: ({ now }) => renewal(now),
  first: (): Record<number, number> => ({}),
});
const infoOf = (session: Session): SDianShiCoinData => record(SDianShiCoinData, { times: used(session) });
const tellTimes = (session: Session): void => session.push(CMD_GET_DIANSHICOIN_DATA, infoOf(session));

/** Buys coins worth some hours of the march. */
export const midastouch: Family<object> = {
  name: 'midastouch',
  start: () => ({}),
  data: [tell(CMD_GET_DIANSHICOIN_DATA, infoOf)],
  // Strictly later than now, so that a renewal just handled isn't named again.
  next: ({ now }) => Math.min(...RENEWALS.map((hour) => dayOf(now) + hour * HOUR).filter((time) => time > now)),
  due(world, server) {
    for (const session of world.everyone(server)) if (session.isOnline) tellTimes(session);
  },
  calls: {
    'RPC_DianShiCoin_Proxy.async_takeDianShiCoin': (session, type) => {
      const row = stoneChangeGlodTable.get(type);
      const times = used(session);
      if (!row) throw new Refusal('RowMissing');
      if ((times[type] ?? 0) >= exchangesOf(type, openDay(session), isSubscribed(session)))
        throw new Refusal('TimesUsedUp');
      pay(session, [{ id: MoneyId.diamond, count: row.price }]);
      const count = coinsOf(type, session.of(handup).checkpoint, vipOf(session));
      give(session, [{ id: MoneyId.coin, count }]);
      // Counted only after paying and giving, so an exchange that throws on the way uses up no
      // turn. A kind not used in this period has no entry and counts as 0.
      times[type] = (times[type] ?? 0) + 1;
      session.report(Deed.MidasTouch);
      tellTimes(session);
    },
  },
};
