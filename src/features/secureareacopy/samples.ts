/*
 * Supplies made-up data for showing the realm's closing screen without a server: a killed boss,
 * three ranked players and both kinds of rewards.
 */
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SGuildRealmCopyClose, SGuildRealmCopyRankNode } from '#protocol/guildbattle';
import type { Samples } from '#ui/samples';

export default {
  SecureAreaCopyCompleteView: () => {
    const faces = { 云海听风: 110505, 夜航灯塔: 120508, 星河: 140508 };
    // Text keys keep their order, so the ranking falls steadily: damage runs 900,000, 810,000,
    // 720,000 and combat 90,000, 81,000, 72,000.
    const rank3 = Object.entries(faces).map(([name, avatar], i) => {
      const playerInfo = record(SMiniPlayer, { name, combat: 90_000 - i * 9000, dressShows: { 1: avatar } });
      return record(SGuildRealmCopyRankNode, { hurt: 900_000 - i * 90_000, playerInfo });
    });
    return record(SGuildRealmCopyClose, {
      type: 1,
      layer: 3,
      kill: true,
      rank3,
      fixedReward: { 304201: 22, 325001: 11 },
      randomReward: { 301002: 2 },
    });
  },
} satisfies Samples;
