import { type MonthCardRow, monthCardTable } from '#core/tables/t_month_card';
import { record } from '#net/records';
import { CMD_MONTH_CARD_INFO, SMonthCardInfo, SMonthCardSingle } from '#protocol/vip';
import { SUPREME_CARD, vipRewardsOf } from '#rules/welfare/monthCards';
import { type Family, Refusal, tell } from '../../family';
import { give } from '../../goods/bag';
import { sendLeft } from '../../goods/letters';
import { vipOf } from '../../people/player';
import type { Session } from '../../Session';
import { dayNumber } from '../../time/calendar';

interface Card {
  /** The first day of the present run; 0 while there is none. */
  since: number;
  /** Paid towards the next run, in tenths of a yuan. */
  paid: number;
  /** Days of the run whose reward was taken; those of the second, which goes by VIP. */
  got: number[];
  extra: number[];
}
type State = Record<number, Card>;
const NAMES: Record<number, string> = { 1: '超值月卡', 2: '至尊月卡' };

const times = (rewards: string, count: number): string[] => Array<string>(count).fill(rewards);

/** Payments while a card runs count for the next one, which begins when this one ends. */
function cardOf(session: Session, row: MonthCardRow): Card {
  const card = (session.of(monthcard)[row.type] ??= { since: 0, paid: 0, got: [], extra: [] });
  const today = dayNumber(session.now);
  while (card.since && today >= card.since + row.days) {
    const missed = times(row.dayRewards, row.days - card.got.length);
    if (row.type === SUPREME_CARD) missed.push(...times(vipRewardsOf(vipOf(session)), row.days - card.extra.length));
    sendLeft(session, 'CardDays', missed, NAMES[row.type]!);
    const end = card.since + row.days;
    card.since = 0;
    begin(card, row, end);
  }
  return card;
}
function begin(card: Card, { recharge }: MonthCardRow, day: number): void {
  if (card.since || card.paid < recharge) return;
  Object.assign(card, { since: day, paid: 0, got: [], extra: [] });
}

function infoOf(session: Session): SMonthCardInfo {
  const info = new SMonthCardInfo();
  const today = dayNumber(session.now);
  for (const row of monthCardTable.all()) {
    const { since, paid, got, extra } = cardOf(session, row);
    // what is paid beyond the next run brings no third one
    info.totalRecharge[row.type] = since ? row.recharge + Math.min(paid, row.recharge) : paid;
    if (since)
      info.cards[row.type] = record(SMonthCardSingle, {
        buyDate: since,
        dayGot: got.includes(today),
        extraGot: extra.includes(today),
      });
  }
  return info;
}
export const hasSupremeCard = (session: Session): boolean =>
  cardOf(session, monthCardTable.get(SUPREME_CARD)!).since > 0;
const tellCards = (session: Session): void => session.push(CMD_MONTH_CARD_INFO, infoOf(session));

/** Hands out today's reward of a card that runs. */
function claim(session: Session, type: number, list: 'got' | 'extra', rewards: string): void {
  const row = monthCardTable.get(type);
  if (!row) throw new Refusal('RowMissing');
  const card = cardOf(session, row);
  const today = dayNumber(session.now);
  if (!card.since) throw new Refusal('ConditionNotMet');
  if (card[list].includes(today)) throw new Refusal('RewardTaken');
  give(session, rewards);
  card[list].push(today);
  tellCards(session);
}

/** Cards that payments activate, and what each of their days brings. */
export const monthcard: Family<State> = {
  name: 'monthcard',
  start: () => ({}),
  data: [tell(CMD_MONTH_CARD_INFO, infoOf)],
  day: tellCards,
  paid(session, price) {
    for (const row of monthCardTable.all()) {
      const card = cardOf(session, row);
      card.paid += price;
      begin(card, row, dayNumber(session.now));
    }
    tellCards(session);
  },
  calls: {
    'RPC_MonthCard_Proxy.async_getDayReward': (session, type) =>
      claim(session, type, 'got', monthCardTable.get(type)?.dayRewards ?? ''),
    'RPC_MonthCard_Proxy.async_getExtraReward': (session) =>
      claim(session, SUPREME_CARD, 'extra', vipRewardsOf(vipOf(session))),
  },
};
