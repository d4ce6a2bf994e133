/** The light of this world: every picture takes one of these moods, and heroes alone the light of their race. */
import type { Race } from '../figure/hero';

/** Colour of the distance, of the light, of the shade, and of the rim that comes from behind. */
export interface Air {
  fog: string;
  key: string;
  shade: string;
  rim: string;
}

const air = (fog: string, key: string, shade: string, rim: string): Air => ({ fog, key, shade, rim });

export const MOODS = {
  night: air('#1c2350', '#a8b4e8', '#3c3f86', '#ffcf7a'),
  day: air('#88a8e8', '#fff0d8', '#7a74cc', '#ffe8b0'),
  dusk: air('#b8709a', '#ffd8b0', '#6a5ab8', '#ffc890'),
  brass: air('#4a3a78', '#fff0d4', '#5a4a98', '#ffd08a'),
  hearth: air('#5a2c3a', '#fff0dc', '#8a5a90', '#ffc07a'),
  arena: air('#4a3470', '#fff2e0', '#7060b8', '#ffb0e0'),
};

/** For things with wide level tops: a bright rim would lie over all of them. */
export const FLAT = air('#000000', '#fff6e4', '#6a62a8', '#3a3f78');

/** For heroes who stand alone. */
export const RACES: Record<Race, Air> = {
  human: air('#000000', '#fff4e6', '#6f78c8', '#8adcff'),
  psionic: air('#000000', '#fff0f6', '#7a5ac8', '#f0a0ff'),
  machine: air('#000000', '#f4fbff', '#5a78b8', '#7affea'),
  god: air('#000000', '#fff6e0', '#8a78c0', '#ffe07a'),
  demon: air('#000000', '#fff0e4', '#8a4a98', '#ff9a6a'),
};

/** Streaks of speed behind a hero, from dark to bright. */
export const STREAKS: Record<Race, [string, string, string, string]> = {
  human: ['#1a2f9a', '#2a52d8', '#3f8cf0', '#8adcff'],
  psionic: ['#4a1f9a', '#7a3ad8', '#a85af0', '#f0a8ff'],
  machine: ['#12506a', '#1a8a9a', '#2ac0c8', '#9affee'],
  god: ['#9a4f1a', '#d8882a', '#f0b03f', '#fff0a8'],
  demon: ['#7a1a3a', '#c8303a', '#f0603a', '#ffb08a'],
};
