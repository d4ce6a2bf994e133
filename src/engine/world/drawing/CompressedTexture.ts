import { ExtensionType, extensions, Rectangle, RenderTarget, Texture, TextureSource } from 'pixi.js';
import { loader } from '#engine/stage/Loader';
import { UnreadableError } from '#engine/stage/UnreadableError';
import { device } from './Device';
import { FullScreenPass } from './FullScreenPass';
import { type CompressedPicture, readCompressed } from './readCompressed';
import { Shader3D } from './Shader3D';
import { ShaderData } from './ShaderData';
import { Texture2D } from './Texture2D';

const METHOD = 'compressed by kind';
const PICTURE = Shader3D.propertyNameToID('u_MainTex');

/** PixiJS keeps and restores it like any other picture, but the upload is ours. */
class CompressedSource extends TextureSource<CompressedPicture> {
  override uploadMethodId = METHOD;
}
extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: METHOD },
  id: METHOD,
  upload({ resource }: CompressedSource, _texture: unknown, gl: WebGLRenderingContext): void {
    const format = formatOf(resource.kind, gl);
    resource.levels.forEach((level, i) => {
      const [width, height] = [resource.width, resource.height].map((size) => Math.max(1, size >> i));
      gl.compressedTexImage2D(gl.TEXTURE_2D, i, format, width!, height!, 0, level);
    });
  },
});

function formatOf(kind: CompressedPicture['kind'], gl: WebGLRenderingContext): number {
  if (kind === 'etc1') {
    const old = gl.getExtension('WEBGL_compressed_texture_etc1');
    const format =
      old?.COMPRESSED_RGB_ETC1_WEBGL ?? gl.getExtension('WEBGL_compressed_texture_etc')?.COMPRESSED_RGB8_ETC2;
    if (format) return format; // the newer format reads the older one
  } else {
    const pvrtc = gl.getExtension('WEBGL_compressed_texture_pvrtc');
    if (pvrtc) return kind === 'pvrtc' ? pvrtc.COMPRESSED_RGB_PVRTC_4BPPV1_IMG : pvrtc.COMPRESSED_RGBA_PVRTC_4BPPV1_IMG;
  }
  throw new UnreadableError(`this graphics card can't draw ${kind} pictures`);
}

/** Colours come straight from the file; the interface expects them multiplied by their opacity. */
const premultiply = new FullScreenPass(
  'Premultiply',
  `uniform sampler2D u_MainTex;
  void main() { vec4 c = texture2D(u_MainTex, v_Texcoord); gl_FragColor = vec4(c.rgb * c.a, c.a); }`,
);

/** A picture that stays compressed on the graphics card. */
export class CompressedTexture extends Texture2D {
  private flat?: Texture;

  /** Throws at once if the card can't draw such pictures. */
  constructor(private readonly picture: CompressedPicture) {
    if (!device.gl.isContextLost()) formatOf(picture.kind, device.gl);
    const { width, height } = picture;
    const levels = device.isWebGL2 || isComplete(picture) ? picture.levels : picture.levels.slice(0, 1);
    const alphaMode = picture.kind === 'pvrtcAlpha' ? 'no-premultiply-alpha' : 'premultiplied-alpha';
    const resource = { ...picture, levels };
    super(new CompressedSource({ resource, width, height, alphaMode, mipLevelCount: levels.length }));
  }

  override get texture(): Texture {
    if (this.picture.kind !== 'pvrtcAlpha') return super.texture;
    this.flat ??= this.flatten();
    return this.flat;
  }

  /** A copy drawn by the card for the interface. It is lost with the graphics context, and then drawn again. */
  private flatten(): Texture {
    const { width, height } = this.picture;
    const source = new TextureSource({ width, height });
    const target = new RenderTarget({ colorTextures: [source] });
    const values = new ShaderData();
    const draw = (): void => {
      if (source.destroyed || device.gl.isContextLost()) return;
      device.pixi.renderTarget.renderStart({ target: device.pixi.view.texture, clear: false });
      values.setTexture(PICTURE, this);
      premultiply.drawInto({ target, width, height }, values);
    };
    draw();
    const again = { contextChange: () => queueMicrotask(draw) };
    device.pixi.runners.contextChange.add(again);
    // the interface destroys what it shows, without knowing of the picture behind it
    source.once('destroy', () => {
      device.pixi.runners.contextChange.remove(again);
      target.destroy();
      this.destroy();
    });
    return new Texture({ source });
  }

  protected override disposeResource(): void {
    super.disposeResource();
    if (this.flat && !this.flat.source.destroyed) this.flat.destroy(true);
  }
}

/** Whether a picture has all its smaller copies: older cards need them down to one pixel. */
function isComplete({ width, height, levels }: CompressedPicture): boolean {
  const isPower = [width, height].every((size) => (size & (size - 1)) === 0);
  return isPower && levels.length > Math.log2(Math.max(width, height));
}

/** The size of the drawing in a picture that was rounded up to what the card wants: `x.pvr?v=1&w=300&h=200`. */
export function logicalSize(url: string): Rectangle | undefined {
  const pieces = url.slice(url.indexOf('?') + 1).split('&');
  const size = (name: string): number => {
    const piece = pieces.find((candidate) => candidate.startsWith(`${name}=`));
    return Number.parseInt(piece?.slice(name.length + 1) ?? '', 10) || 0;
  };
  const [width, height] = [size('w'), size('h')];
  // one number alone is a version, not a size
  return pieces.length > 1 && width && height ? new Rectangle(0, 0, width, height) : undefined;
}

export const isCompressed = (url: string): boolean => /\.(ktx|pvr)($|\?)/i.test(url);

/** For the interface, which loads such pictures like all others. */
function readPicture(file: ArrayBuffer, url: string): Texture {
  const { texture } = new CompressedTexture(readCompressed(file));
  const frame = logicalSize(url);
  return frame ? new Texture({ source: texture.source, frame }) : texture;
}
loader.pictureReaders.set('ktx', readPicture).set('pvr', readPicture);
