import { RenderTarget, TextureSource } from 'pixi.js';
import { device } from './Device';
import { Texture2D } from './Texture2D';

/** A picture that a camera draws into. The interface can show it at once, materials can use it. */
export class RenderTexture extends Texture2D {
  readonly target: RenderTarget;

  /** Smooth edges need WebGL 2. */
  constructor(width: number, height: number, isSmooth = false) {
    const antialias = isSmooth && device.isWebGL2;
    const source = new TextureSource({ width, height, antialias });
    super(source);
    this.target = new RenderTarget({ colorTextures: [source], antialias });
  }

  protected override disposeResource(): void {
    this.target.destroy();
    super.disposeResource();
  }
}
