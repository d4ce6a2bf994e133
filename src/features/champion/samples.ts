import type { SGuess, SRivalPlayerInfo } from '#protocol/pvp';
import type { Samples } from '#ui/samples';

const fighter = (id: number, name: string) =>
  ({ publicPlayer: { name, entityId: { sign: `1_1_1_${id}` } } }) as unknown as SRivalPlayerInfo;

export default {
  ChampionGuessWindow: () => {
    const [fInfo, sInfo] = [fighter(1, '云海听风'), fighter(2, '星河旅人')] as const;
    const odds = { '1_1_1_1': 52_000, '1_1_1_2': 68_000 };
    return { sGuess: { fInfo, sInfo, odds } as unknown as SGuess, playerInfo: fInfo };
  },
} satisfies Samples;
