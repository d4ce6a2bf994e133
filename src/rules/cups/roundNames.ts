const SELECTION = [1, 2, 3, 4, 5, 6].map((round) => `选拔赛第${round}回合`);
const FROM_64 = ['64强赛', '32强赛', '16强赛', '8强赛', '4强赛', '决赛', '冠军赛'];

/** Rounds of each cup, by the type of its copy: six to choose the players, then the bracket. */
export const roundNames: Readonly<Record<number, readonly string[]>> = {
  11: [...SELECTION, '32强赛', '16强赛', '8强', '4强赛', '决赛', '冠军赛'],
  21: [...SELECTION, ...FROM_64],
  25: ['', ...SELECTION, '256强赛', '128强赛', ...FROM_64],
};
