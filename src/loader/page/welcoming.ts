/** Who welcomes the player: name, height, and which way they look. */
export const WELCOMING = [
  { holder: 'spineLeft', hero: 'seraph', height: 430, turned: false },
  { holder: 'spineRight', hero: 'valkyr', height: 430, turned: true },
  { holder: 'spineCenter', hero: 'captain', height: 600, turned: false },
] as const;
