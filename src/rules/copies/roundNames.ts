/** Rounds of the cups: six to choose the players, then the bracket. */
export const roundNames: readonly string[] = [
  ...[1, 2, 3, 4, 5, 6].map((round) => `选拔赛第${round}回合`),
  '32强赛',
  '16强赛',
  '8强',
  '4强赛',
  '决赛',
  '冠军赛',
];
