import type { Race } from '../figure/hero';

/** How the interface's pictures of a figure are taken: folder name, frame, size, moment. */
export const PORTRAIT = {
  icon: {
    backdrop: true,
    frame: 'avatar',
    width: 160,
    height: 160,
    clip: 'idle',
    time: 0.5,
    turn: 14,
    fov: 16,
    quality: 80,
  },
  picture: {
    backdrop: false,
    frame: 'full',
    width: 800,
    height: 800,
    clip: 'idle',
    time: 0.9,
    turn: -24,
    rise: -0.06,
    fov: 30,
    quality: 74,
  },
} as const;

/** Heroes greet whoever looks at their picture, each people in its own way. */
export const poseOf = (race: Race): { clip: string; time: number; turn: number } => ({
  // a bow would hide the face
  clip: race === 'demon' ? 'stand' : 'standby01',
  time: 1,
  turn: -17,
});
