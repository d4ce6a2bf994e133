/*
 * Supplies example packets for the three red packet windows, keyed by panel name.
 */
import type { SMiniPlayer } from '#protocol/cards';
import type { SGuildRedBagDetail, SGuildRedBagGetter, SGuildRedBagSimple } from '#protocol/guild';
import { MoneyId } from '#rules/player/MoneyId';
import type { Samples } from '#ui/samples';

const simple = {
  id: 1,
  taskId: 9006,
  taskName: '',
  propId: MoneyId.diamond,
  totalPropCount: 200,
  totalCount: 10,
  status: 2,
  ownerName: '星河',
};
/**
 * The cast to never switches off type checking, so a missing player field goes unreported here.
 */
const who = (name: string): SMiniPlayer =>
  ({ name, level: 30, sex: 1, dressShows: { 1: 110505, 2: 20001 }, entityId: { sign: name } }) as never;
const detail = (): SGuildRedBagDetail => {
  // The shares come to 31, 24, 17 and 10, which add up to the 82 in hasGetPropCount; the four
  // names match hasGetCount. Change them together.
  const getter = ['晨灯', '远帆', '青砂', '云野'].map(
    (name, i) => ({ player: who(name), getPropCount: 31 - i * 7 }) as SGuildRedBagGetter,
  );
  // ownerName is plain text in the simple packet but a player in the detailed one, so it is
  // replaced after the spread.
  return { ...simple, ownerName: who('星河'), hasGetPropCount: 82, hasGetCount: 4, getter } as never;
};

export default {
  AlliancePartyGiveRedBag: () => simple as SGuildRedBagSimple,
  AlliancePartyGetRedBag: detail,
  AllianceRedbagOpenWindow: detail,
} satisfies Samples;
