/*
 * Holds sample opening data for two tower windows: floor 1, and recorded fights whose own entry
 * has zeros.
 */
import type { Samples } from '#ui/samples';

const pass = {
  layer: 1,
  playerName: '晨港老船长',
  icon: 110505,
  skin: 20001,
  combat: 12000,
  passTime: 42_000,
  vedioId: 1,
};

export default {
  TrialTowerChallengeWindow: () => 1,
  TrialTowerVideoWindow: () => ({ fastPass: pass, minCom: pass, self: { ...pass, passTime: 0, vedioId: 0 } }) as never,
} satisfies Samples;
