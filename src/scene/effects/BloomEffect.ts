import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { BloomEffect as Glow } from '#engine/world/effects/BloomEffect';
import { WorldLoader } from '#engine/world/WorldLoader';

/** What shines on the game's maps, seen through a lens that may be dirty. */
export class BloomEffect extends Glow {
  constructor(dirtUrl = '') {
    super();
    this.intensity = 5;
    this.threshold = 0.9;
    this.diffusion = 5;
    if (dirtUrl) void this.loadDirt(dirtUrl);
  }

  dispose(): void {
    this.dirtTexture?.destroy();
    this.dirtTexture = undefined;
  }

  private async loadDirt(url: string): Promise<void> {
    this.dirtTexture = await WorldLoader.load<Texture2D>(url);
    this.dirtIntensity = 2;
  }
}
