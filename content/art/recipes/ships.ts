/** Ships painted over by the client's build: the hull of another one, its brightness as a ramp from dark to bright. */
export const PAINTED_SHIPS: Readonly<Record<string, { of: string; tint: readonly string[] }>> = {
  gale: { of: 'monster_6', tint: ['#3a1a2a', '#a8502a', '#ffb82a', '#fff8d8'] },
  spring: { of: 'corvette', tint: ['#0f3a44', '#1f8a78', '#7ae6a8', '#f4fff0'] },
  bell: { of: 'monster_18', tint: ['#2c1410', '#8a4424', '#e29a4c', '#ffedc0'] },
  market: { of: 'ravager', tint: ['#1a1038', '#5c2a78', '#ff7a3a', '#ffe68a'] },
  sail: { of: 'monster_24', tint: ['#33486e', '#8fa8d2', '#e4ecfa', '#ffffff'] },
  candy: { of: 'monster_6', tint: ['#542a70', '#e0589c', '#ffb0d4', '#fff2a8'] },
};
