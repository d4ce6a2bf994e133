import type { RenderTexture } from '#engine/world/drawing/RenderTexture';

/** A change of a camera's finished picture. */
export interface PostProcessEffect {
  /** Works out what it needs in textures of its own. */
  prepare(picture: RenderTexture): void;
  /** Draws the changed picture into the open surface. */
  show(picture: RenderTexture): void;
  destroy(): void;
}
