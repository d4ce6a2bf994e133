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
    width: 440,
    height: 620,
    clip: 'show',
    time: 1.3,
    turn: 18,
    fov: 22,
    quality: 74,
  },
} as const;
