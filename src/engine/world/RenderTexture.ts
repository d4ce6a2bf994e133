import { RenderTarget, TextureSource } from 'pixi.js';
import { Texture2D } from './Texture2D';

/** A picture that a camera draws into. The interface can show it at once, materials can use it. */
export class RenderTexture extends Texture2D {
  readonly target: RenderTarget;

  constructor(width: number, height: number, antialias = false) {
    const source = new TextureSource({ width, height, antialias });
    super(source);
    this.target = new RenderTarget({ colorTextures: [source], depth: true, stencil: true, antialias });
  }

  protected override disposeResource(): void {
    this.target.destroy();
    super.disposeResource();
  }
}
