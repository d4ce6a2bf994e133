export const MISSIONS = 12;
