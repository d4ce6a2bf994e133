/*
 * Makes a glow in two phases that share one set of shader values and a chain of render textures.
 * `prepare` filters the bright parts into the first texture, shrinks them down the chain, then
 * blurs and adds them back up to a single glow texture. `show` then adds that glow, coloured and
 * scaled, to the picture, so it needs a `prepare` before it. The chain is kept between calls and
 * rebuilt only when its length or first size changes.
 */
import { Vector2 } from 'three/src/math/Vector2.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { FullScreenPass } from '#engine/world/drawing/FullScreenPass';
import { RenderTexture } from '#engine/world/drawing/RenderTexture';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ShaderData } from '#engine/world/drawing/ShaderData';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import type { PostProcessEffect } from './PostProcessEffect';

const PICTURE = Shader3D.propertyNameToID('u_MainTex');
const GLOW = Shader3D.propertyNameToID('u_BloomTex');
const TEXEL = Shader3D.propertyNameToID('u_MainTex_TexelSize');
const THRESHOLD = Shader3D.propertyNameToID('u_Threshold');
const SCALE = Shader3D.propertyNameToID('u_SampleScale');
const CLAMP = Shader3D.propertyNameToID('u_Clamp');
const COLOR = Shader3D.propertyNameToID('u_BloomColor');
const DIRT = Shader3D.propertyNameToID('u_DirtTex');
const DIRT_INTENSITY = Shader3D.propertyNameToID('u_DirtIntensity');
const FINE_DEFINE = Shader3D.getDefineByName('FINEGLOW');
const DIRT_DEFINE = Shader3D.getDefineByName('DIRT');
const MAX_STEPS = 16;

/**
 * Both variants of `around` have weights that add up to 1, so blurring keeps the brightness: four
 * corners at 0.25, or with FINEGLOW 0.25 + 4 * 0.125 + 4 * 0.0625.
 */
const COMMON = /* glsl */ `
uniform sampler2D u_MainTex, u_BloomTex;
uniform vec2 u_MainTex_TexelSize;
uniform vec4 u_Threshold, u_BloomColor;
uniform float u_SampleScale, u_Clamp;
vec4 around(sampler2D picture, vec2 d) {
  vec4 corners = texture2D(picture, v_Texcoord + d) + texture2D(picture, v_Texcoord - d)
    + texture2D(picture, v_Texcoord + vec2(d.x, -d.y)) + texture2D(picture, v_Texcoord + vec2(-d.x, d.y));
#ifdef FINEGLOW
  vec4 sides = texture2D(picture, v_Texcoord + vec2(d.x, 0.0)) + texture2D(picture, v_Texcoord - vec2(d.x, 0.0))
    + texture2D(picture, v_Texcoord + vec2(0.0, d.y)) + texture2D(picture, v_Texcoord - vec2(0.0, d.y));
  return texture2D(picture, v_Texcoord) * 0.25 + sides * 0.125 + corners * 0.0625;
#else
  return corners * 0.25;
#endif
}`;
const pass = (name: string, main: string): FullScreenPass =>
  new FullScreenPass(name, `${COMMON}\nvoid main() {${main}}`);

/** Only what is brighter than the threshold, with a soft knee below it. */
const brightPass = pass(
  'BloomBright',
  `vec4 c = min(around(u_MainTex, u_MainTex_TexelSize), vec4(u_Clamp));
  float b = max(c.r, max(c.g, c.b));
  float knee = clamp(b - u_Threshold.y, 0.0, u_Threshold.z);
  gl_FragColor = c * max(u_Threshold.w * knee * knee, b - u_Threshold.x) / max(b, 0.0001);`,
);
const smallerPass = pass('BloomSmaller', 'gl_FragColor = around(u_MainTex, u_MainTex_TexelSize);');
/**
 * Adds the blurred coarser level to the sharper `down` picture of the current step, so each level
 * contributes its own width of glow.
 */
const largerPass = pass(
  'BloomLarger',
  'gl_FragColor = around(u_BloomTex, u_MainTex_TexelSize * u_SampleScale * 0.5) + texture2D(u_MainTex, v_Texcoord);',
);
const showPass = new FullScreenPass(
  'BloomShow',
  `${COMMON}
uniform sampler2D u_DirtTex;
uniform float u_DirtIntensity;
void main() {
  vec4 glow = around(u_BloomTex, u_MainTex_TexelSize * u_SampleScale * 0.5) * u_BloomColor;
  #ifdef DIRT
    glow.rgb *= 1.0 + texture2D(u_DirtTex, v_Texcoord).rgb * u_DirtIntensity;
  #endif
  vec4 c = texture2D(u_MainTex, v_Texcoord);
  gl_FragColor = vec4(c.rgb + glow.rgb, c.a);
}`,
);

interface Step {
  down: RenderTexture;
  up: RenderTexture;
}

/** Light that spills over from bright places: the picture is made smaller step by step, and larger again. */
export class BloomEffect implements PostProcessEffect {
  intensity = 0;
  threshold = 1;
  softKnee = 0.5;
  /** Brightness is cut off at this value. */
  clamp = 65472;
  /** How far the light spreads, 1 to 10. */
  diffusion = 7;
  /** Below 0 the light spreads upwards, above 0 sideways. */
  anamorphicRatio = 0;
  color = new Vector4(1, 1, 1, 1);
  /** Fewer samples; the glow is a little less round. */
  fastMode = true;
  /** Spots and scratches of the lens, which shine where the light falls on them. */
  dirtTexture?: Texture2D;
  dirtIntensity = 1;

  private readonly values = new ShaderData();
  private steps: Step[] = [];
  private scale = 1;
  /**
   * Borrowed from `steps`, and destroyed together with them.
   */
  private glow!: RenderTexture;

  prepare(picture: RenderTexture): void {
    this.makeSteps(picture.width, picture.height);
    // The small addend keeps `0.25 / knee` finite when the threshold or the knee is 0. With
    // threshold 1 and knee 0.5 the vector is about (1, 0.5, 1, 0.5), so light begins to count at
    // 0.5, and a brightness of 1 passes 0.5 * 0.5 * 0.5 = 0.125.
    const knee = this.threshold * this.softKnee + 1e-5;
    this.values.set(THRESHOLD, new Vector4(this.threshold, this.threshold - knee, knee * 2, 0.25 / knee));
    this.values.set(SCALE, this.scale);
    this.values.set(CLAMP, this.clamp);
    this.values.setDefine(FINE_DEFINE, !this.fastMode);

    let from: RenderTexture = picture;
    this.steps.forEach(({ down }, i) => {
      this.run(i === 0 ? brightPass : smallerPass, down, from, from);
      from = down;
    });
    // Starts at the last but one step, because the smallest `down` is itself the first glow. With
    // three steps, `up` 1 is made from `down` 1 and `down` 2, then `up` 0 from `down` 0 and `up`
    // 1. With a single step the loop is skipped and its `down` is the glow.
    for (let i = this.steps.length - 2; i >= 0; i--) {
      const { down, up } = this.steps[i]!;
      this.run(largerPass, up, down, from);
      from = up;
    }
    this.glow = from;
  }

  show(picture: RenderTexture): void {
    // Intensity grows as a power of two: 0 gives 0, 10 gives 1 and 20 gives 3.
    const amount = 2 ** (this.intensity / 10) - 1;
    // The clone keeps the scaling out of `color`, which would otherwise change with each call.
    this.values.set(COLOR, this.color.clone().multiplyScalar(amount));
    this.feed(picture, this.glow);
    this.values.setDefine(DIRT_DEFINE, !!this.dirtTexture);
    if (this.dirtTexture !== this.values.getTexture(DIRT)) this.values.setTexture(DIRT, this.dirtTexture);
    this.values.set(DIRT_INTENSITY, this.dirtIntensity);
    showPass.draw(this.values);
  }

  destroy(): void {
    for (const { down, up } of this.steps) {
      down.destroy();
      up.destroy();
    }
    this.steps = [];
    this.values.destroy();
  }

  private run(by: FullScreenPass, into: RenderTexture, picture: RenderTexture, glow: RenderTexture): void {
    this.feed(picture, glow);
    by.drawInto(into, this.values);
  }
  private feed(picture: RenderTexture, glow: RenderTexture): void {
    this.values.setTexture(PICTURE, picture);
    this.values.setTexture(GLOW, glow);
    // The texel size is that of the glow, not of the picture, because `around` samples the glow
    // when enlarging and showing. When shrinking, both are the same texture.
    this.values.set(TEXEL, new Vector2(1 / glow.width, 1 / glow.height));
  }

  private makeSteps(width: number, height: number): void {
    const ratio = Math.min(1, Math.max(-1, this.anamorphicRatio));
    // The first step is about half the picture. A ratio of -1 divides the width by 3 instead of 2,
    // and a ratio of 1 does so with the height.
    const first = {
      width: Math.max(1, Math.floor(width / (2 - Math.min(0, ratio)))),
      height: Math.max(1, Math.floor(height / (2 + Math.max(0, ratio)))),
    };
    // For 1920 by 1080 with diffusion 7, the first step is 960 by 540 and the reach is about 9.91
    // + 7 - 10 = 6.91. That gives 6 steps, and the fraction moves into the sample scale, 1.41, so
    // the spread can vary between whole step counts.
    const reach = Math.log2(Math.max(first.width, first.height)) + Math.min(this.diffusion, 10) - 10;
    const count = Math.min(MAX_STEPS, Math.max(1, Math.floor(reach)));
    this.scale = 0.5 + reach - Math.floor(reach);
    const { steps } = this;
    // Later sizes follow from the first by halving, so comparing the first is enough. `count` is
    // at least 1, so an empty chain fails the length test before `steps[0]` is read.
    const isSame =
      steps.length === count && steps[0]!.down.width === first.width && steps[0]!.down.height === first.height;
    if (isSame) return;
    for (const { down, up } of steps) {
      down.destroy();
      up.destroy();
    }
    this.steps = Array.from({ length: count }, (_, i) => {
      // Shifting halves the size at each step and can reach 0 on the shorter side, hence the
      // minimum of 1.
      const w = Math.max(1, first.width >> i);
      const h = Math.max(1, first.height >> i);
      return { down: new RenderTexture(w, h), up: new RenderTexture(w, h) };
    });
  }
}
