interface PlayBonus {
  text: string;
  copyTypes: readonly number[];
  attribute: readonly [group: number, code: number, value: number];
}
/** What some ships add to their line-up in a kind of play: in copies of the hall, across servers, on explorations. */
export const PLAY_BONUSES: Readonly<Record<number, PlayBonus>> = {
  2: { text: '虚拟玩法中：全队免伤+20%', copyTypes: [3, 4, 7, 9, 13], attribute: [0, 11, 2000] },
  3: { text: 'PVP对跨服：全队伤害+20%', copyTypes: [18, 21, 23, 24, 25], attribute: [0, 12, 2000] },
  5: { text: '探险玩法中：全队攻速+20%', copyTypes: [10, 14, 16, 17, 26], attribute: [2, 3, 2000] },
};
