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

/** Weapons that would hide the face or themselves in the usual pose. */
export const POSES: Record<string, { clip: string; time: number; turn: number }> = {
  bow: { clip: 'show', time: 1.3, turn: 14 },
  rifle: { clip: 'idle', time: 0.3, turn: 18 },
};
