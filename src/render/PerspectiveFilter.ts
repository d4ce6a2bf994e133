import { defaultFilterVert, Filter, GlProgram, type Matrix } from 'pixi.js';
import { Matrix3 } from 'three/src/math/Matrix3.js';

const fragment = /* glsl */ `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;
uniform highp vec4 uInputSize;
uniform highp mat3 uToPicture;
void main() {
  vec3 at = uToPicture * vec3(vTextureCoord * uInputSize.xy, 1.0);
  vec2 uv = at.xy / at.z * uInputSize.zw;
  bool isInside = at.z > 0.0 && all(greaterThanEqual(uv, vec2(0.0))) && all(lessThanEqual(uv, vec2(1.0)));
  finalColor = isInside ? texture(uTexture, uv) : vec4(0.0);
}`;

/** Shows the picture of a part of the interface as if it stood in space. */
export class PerspectiveFilter extends Filter {
  constructor() {
    super({
      glProgram: GlProgram.from({ vertex: defaultFilterVert, fragment, name: 'perspective' }),
      resources: { perspective: { uToPicture: { value: new Float32Array(9), type: 'mat3x3<f32>' } } },
      resolution: 'inherit',
      antialias: 'inherit',
    });
  }

  /** @param toPicture from stage to picture, in stage units; @param page where the stage lies in the page */
  show(toPicture: Matrix3, page: Matrix): void {
    const scale = new Matrix3().set(page.a, 0, 0, 0, page.a, 0, 0, 0, 1);
    const matrix = scale.clone().multiply(toPicture).multiply(scale.invert());
    matrix.toArray(this.resources.perspective.uniforms.uToPicture as unknown as number[]);
  }
}
