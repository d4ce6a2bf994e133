import { Filter, GlProgram, type Matrix } from 'pixi.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';

/** The picture is one square, which the graphics card turns and clips; enclosing filters draw only a part of the page. */
const vertex = /* glsl */ `
in vec2 aPosition;
out vec2 vTextureCoord;
uniform vec4 uInputSize;
uniform vec4 uInputPixel;
uniform vec4 uOutputFrame;
uniform vec4 uOutputTexture;
uniform vec4 uGlobalFrame;
uniform mat4 u_MvpMatrix;
void main() {
  vec2 part = uGlobalFrame.xy * uInputSize.x / uInputPixel.x;
  vec4 seen = u_MvpMatrix * vec4(aPosition * uOutputFrame.zw + uOutputFrame.xy + part, 0.0, 1.0);
  vec2 spot = (seen.xy - part * seen.w) * 2.0 / uOutputTexture.xy - seen.w;
  gl_Position = vec4(spot.x, spot.y * uOutputTexture.z, seen.zw);
  vTextureCoord = aPosition * uOutputFrame.zw * uInputSize.zw;
}`;
const fragment = /* glsl */ `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;
void main() {
  finalColor = texture(uTexture, vTextureCoord);
}`;

/** Shows the picture of a part of the interface as if it stood in space. */
export class PerspectiveFilter extends Filter {
  constructor() {
    super({
      glProgram: GlProgram.from({ vertex, fragment, name: 'perspective' }),
      resources: { perspective: { u_MvpMatrix: { value: new Float32Array(16), type: 'mat4x4<f32>' } } },
      resolution: 'inherit',
      antialias: 'inherit',
      // what lies beside the screen may be seen once it is turned
      clipToViewport: false,
    });
  }

  /** @param mvp from the stage to what is seen of it; @param page where the stage lies in the page */
  show(mvp: Matrix4, { a, tx, ty }: Matrix, stage: { width: number; height: number }): void {
    const halfWidth = (stage.width / 2) * a;
    const halfHeight = (stage.height / 2) * a;
    const toPage = new Matrix4().set(
      ...[halfWidth, 0, 0, halfWidth + tx],
      ...[0, -halfHeight, 0, halfHeight + ty],
      ...[0, 0, 1, 0],
      ...[0, 0, 0, 1],
    );
    const fromPage = new Matrix4().set(
      ...[1 / a, 0, 0, -tx / a],
      ...[0, 1 / a, 0, -ty / a],
      ...[0, 0, 1, 0],
      ...[0, 0, 0, 1],
    );
    const matrix = toPage.multiply(mvp).multiply(fromPage);
    matrix.toArray(this.resources.perspective.uniforms.u_MvpMatrix as unknown as number[]);
  }
}
