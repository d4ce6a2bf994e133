/**
 * The look shared by battle and interface pictures: two-tone light with coloured shade,
 * drawn metal, rim light, and an outline in a darker tone of the surface itself.
 */
import {
  BackSide,
  Color,
  DataTexture,
  EqualStencilFunc,
  IncrementStencilOp,
  type Material,
  type Mesh,
  type Object3D,
  ShaderMaterial,
  type SkinnedMesh,
  type Texture,
  UniformsLib,
  UniformsUtils,
  Vector3,
  Vector4,
} from 'three';

/**
 * Sizes the arrays in `Mood` as well as those in the fragment shader, so both must take it from
 * here.
 */
export const LAMPS = 4;

/** Lights of a scene; all figures in it share one of these, so changing it changes everybody. */
export class Mood {
  /**
   * Materials hold these very { value } objects. Change the value inside them; a new wrapper would
   * not reach figures already dressed. uLight must point upwards, because the shadow divides by
   * its y. A lamp's reach is its w and must not be zero, as the distance is divided by it; at half
   * the reach a quarter of the strength is left.
   */
  readonly uniforms = {
    uLight: { value: new Vector3(0.45, 0.75, 0.6).normalize() },
    uKey: { value: new Color(1.12, 1.06, 0.98) },
    uShade: { value: new Color(0.5, 0.46, 0.72) },
    uRim: { value: new Color(0.55, 0.75, 1.1) },
    uRimDir: { value: new Vector3(-0.7, 0.35, -0.6).normalize() },
    uLine: { value: 0.0042 },
    /** height of the ground that shadows fall on */
    uFloor: { value: 0.03 },
    /** lamps near by: where, and colour with reach in metres; black ones cost nothing */
    uLampAt: { value: Array.from({ length: LAMPS }, () => new Vector3()) },
    uLamp: { value: Array.from({ length: LAMPS }, () => new Vector4(0, 0, 0, 1)) },
  };
}

/**
 * One source for three passes. The outline swells the body along its normals, by more with
 * distance so that the line stays visible: 10 units away the factor is 1.6, and it is held between
 * 0.55 and 3. Surfaces with colour alpha below 0.3 get no outline. The shadow slides each point
 * along the light to the floor: with the default light, a point 1 above it moves by -0.6 in x and
 * -0.8 in z. vY is taken before skinning, so the crumbling pattern stays on the body while it
 * moves.
 */
const VERTEX = /* glsl */ `
#include <common>
#include <skinning_pars_vertex>
#include <fog_pars_vertex>
attribute vec4 color;
uniform float uLine, uFloor;
#ifdef SHADOW
uniform vec3 uLight;
#endif
varying vec3 vN;
varying vec3 vV;
varying vec4 vC;
varying vec2 vT;
varying float vY;
void main() {
  vC = color;
  vT = uv;
  #include <beginnormal_vertex>
  #include <skinbase_vertex>
  #include <skinnormal_vertex>
  #include <begin_vertex>
  vY = position.y;
  #include <skinning_vertex>
  vN = normalize(normalMatrix * objectNormal);
  vec4 mvPosition = modelViewMatrix * vec4(transformed, 1.0);
  #ifdef OUTLINE
    float far = clamp(-mvPosition.z * 0.16, 0.55, 3.0);
    mvPosition.xyz += vN * uLine * far * (color.a < 0.3 ? 0.0 : 1.0);
  #endif
  vV = -mvPosition.xyz;
  #ifdef SHADOW
    // laid flat on the ground, away from the light
    vec4 w = modelMatrix * vec4(transformed, 1.0);
    w.xyz -= uLight * (max(w.y - uFloor, 0.0) / uLight.y);
    w.y = uFloor;
    mvPosition = viewMatrix * w;
  #endif
  gl_Position = projectionMatrix * mvPosition;
  #include <fog_vertex>
}`;

/**
 * The alpha of the vertex colour picks the surface: below 0.3 glowing, to 0.45 crystal, to 0.55
 * jelly, to 0.7 metal, to 0.85 hair, to 0.95 a warmer shade, above that plain. Glowing parts skip
 * lamps and rim light. In the picture uFace, alpha means something else: the more transparent a
 * spot, the more it shines by itself. uGone discards cells whose fixed random number lies below
 * it, so holes only grow as it rises, and at 1 nothing is left. Surface, outline and shadow use
 * the same test.
 */
const FRAGMENT = /* glsl */ `
#include <common>
#include <fog_pars_fragment>
uniform sampler2D uFace;
uniform vec3 uLight, uKey, uShade, uRim, uRimDir, uFlash;
uniform vec3 uLampAt[${LAMPS}];
uniform vec4 uLamp[${LAMPS}];
uniform float uFlashed, uGone, uStone, uGlowOnly;
varying vec3 vN;
varying vec3 vV;
varying vec4 vC;
varying vec2 vT;
varying float vY;
float grain(vec3 p) { return fract(sin(dot(floor(p), vec3(12.9898, 78.233, 37.719))) * 43758.5453); }
void main() {
  if (uGone > 0.0 && grain(vec3(vT * 90.0, vY * 70.0)) < uGone) discard;
  #ifdef SHADOW
    gl_FragColor = vec4(uShade * 0.12, 0.42 * (1.0 - uGone) * (1.0 - uGlowOnly));
    return;
  #endif
  #ifdef OUTLINE
    vec3 c = vC.rgb * vec3(0.16, 0.12, 0.2) * (1.0 - uGlowOnly);
  #else
    vec4 drawn = texture2D(uFace, vT);
    vec3 base = vC.rgb * drawn.rgb;
    float kind = vC.a;
    vec3 N = normalize(vN), V = normalize(vV);
    vec3 L = normalize((viewMatrix * vec4(uLight, 0.0)).xyz);
    vec3 R = normalize((viewMatrix * vec4(uRimDir, 0.0)).xyz);
    float nl = dot(N, L), nv = max(dot(N, V), 0.0);
    vec3 H = normalize(L + V);
    float spec = max(dot(N, H), 0.0);
    float lit = smoothstep(-0.08, 0.14, nl);
    float full = smoothstep(0.3, 0.95, nl);
    vec3 shade = uShade;
    if (kind > 0.85 && kind < 0.95) shade = mix(uShade, vec3(0.86, 0.56, 0.58), 0.62);
    vec3 c = base * mix(shade, uKey * mix(0.93, 1.08, full), lit);
    if (kind < 0.7 && kind > 0.55) {
      // metal: a drawn sky and ground mirrored in it
      vec3 M = reflect(-V, N);
      vec3 up = (viewMatrix * vec4(0.0, 1.0, 0.0, 0.0)).xyz;
      float h = dot(M, up);
      float band = smoothstep(-0.25, -0.05, h) * 0.42 + smoothstep(0.28, 0.5, h) * 0.5;
      c = base * (mix(shade, uKey, lit) * (0.55 + band) + 0.08);
      c += (base * 0.6 + 0.4) * smoothstep(0.93, 0.975, spec) * 0.75 * lit;
    } else if (kind < 0.85 && kind > 0.7) {
      // hair: a band of light around the head
      vec3 up = (viewMatrix * vec4(0.0, 1.0, 0.0, 0.0)).xyz;
      float b = dot(N, normalize(up * 0.9 + V * 0.75));
      c += (base * 1.1 + 0.06) * smoothstep(0.84, 0.9, b) * smoothstep(0.985, 0.95, b) * mix(0.2, 0.55, lit);
    } else if (kind < 0.55 && kind > 0.45) {
      // jelly: light shines through at the rim
      c = base * mix(shade * 1.2, uKey, lit * 0.7 + 0.3) + base * pow(1.0 - nv, 2.0) * 0.9;
    } else if (kind < 0.45 && kind > 0.3) {
      // crystal: lit from within, bright where the light leaves it
      c = base * (0.75 + 0.5 * lit) + base * pow(1.0 - nv, 2.0) * 1.4 + smoothstep(0.975, 0.987, spec) * 0.7;
    } else if (kind < 0.3) {
      c = mix(base * 1.35, vec3(1.0), pow(nv, 2.5) * 0.45);
    }
    float own = 1.0 - drawn.a;
    if (kind > 0.3) {
      for (int i = 0; i < ${LAMPS}; i++) {
        vec3 to = (viewMatrix * vec4(uLampAt[i], 1.0)).xyz + vV;
        float far = max(length(to), 0.001);
        float near = max(1.0 - far / uLamp[i].w, 0.0);
        float met = dot(N, to / far);
        c += (base * 0.85 + 0.04) * uLamp[i].rgb * near * near * (0.22 + 0.78 * smoothstep(-0.15, 0.45, met));
      }
      float f = 1.0 - nv;
      float rim = smoothstep(0.5, 0.72, f + max(dot(N, R), 0.0) * 0.28) * smoothstep(-0.1, 0.45, dot(N, R));
      c += uRim * rim * (0.25 + base * 0.9);
    }
    c = mix(c, base * 1.25, own);
    float g = dot(c, vec3(0.3, 0.5, 0.2));
    c = mix(c, vec3(g) * vec3(0.9, 0.95, 1.0), uStone);
    c = mix(c, uFlash, uFlashed);
    if (uGlowOnly > 0.5) c = kind < 0.3 ? base : kind < 0.5 ? base * 0.14 : base * own;
  #endif
  gl_FragColor = vec4(c, 1.0);
  #include <colorspace_fragment>
  #include <fog_fragment>
}`;

/**
 * Handles to one dressed model. They only set uniform values, so they are cheap enough to call
 * every frame. Amounts are not clamped; keep them within 0 and 1.
 */
export interface Figure3D {
  /** white flash on a hit, 0..1 */
  flash(amount: number, colour?: Color): void;
  /** crumbling away after death, 0..1 */
  vanish(amount: number): void;
  /** greyed out (stunned, petrified), 0..1 */
  stone(amount: number): void;
  /** draws nothing but what shines by itself, for a glow around it */
  glowOnly(on: boolean): void;
}

/**
 * Stands in for a missing picture. White leaves the vertex colour as it is, and full alpha means
 * that nothing shines by itself.
 */
const PLAIN = new DataTexture(new Uint8Array([255, 255, 255, 255]), 1, 1);
// Without this flag three.js would not upload the pixel.
PLAIN.needsUpdate = true;

/** Puts the look on a loaded model. Outline and shadow are extra meshes that share geometry and skeleton; shadows need a renderer with a stencil. */
export function dress(model: Object3D, mood: Mood, outline = true, shadow = false): Figure3D {
  // Made once per call and shared by every material of this model, so one change reaches surface,
  // outline and shadow together and leaves other figures alone.
  const own = {
    uFlash: { value: new Color(1, 1, 1) },
    uFlashed: { value: 0 },
    uGone: { value: 0 },
    uStone: { value: 0 },
    uGlowOnly: { value: 0 },
  };
  const make = (map: Texture | null, as: '' | 'OUTLINE' | 'SHADOW'): ShaderMaterial => {
    // Only the fog uniforms are cloned, since the renderer writes the scene's fog into them. Those
    // of `mood` and `own` go in by reference; cloning them, or cloning the finished material,
    // would cut the link to later changes.
    const m = new ShaderMaterial({
      vertexShader: VERTEX,
      fragmentShader: FRAGMENT,
      fog: true,
      defines: as ? { [as]: 1 } : {},
      uniforms: { ...UniformsUtils.clone(UniformsLib.fog), ...mood.uniforms, ...own, uFace: { value: map ?? PLAIN } },
    });
    // Showing only the inner side of the swollen copy leaves it visible just around the edge of
    // the body.
    if (as === 'OUTLINE') m.side = BackSide;
    // The first shadow fragment on a pixel finds 0 in the stencil, passes and raises it; the next
    // ones fail the test. This needs a stencil cleared to 0 before each frame, and it also keeps
    // shadows of different figures from adding up.
    if (as === 'SHADOW') {
      // every spot of ground is darkened once, however many limbs are above it
      Object.assign(m, {
        transparent: true,
        depthWrite: false,
        stencilWrite: true,
        stencilRef: 0,
        stencilFunc: EqualStencilFunc,
        stencilZPass: IncrementStencilOp,
      });
    }
    return m;
  };
  // Collected before anything is added; otherwise the walk could meet the new copies and dress
  // them too.
  const found: Mesh[] = [];
  model.traverse((o) => {
    if ((o as Mesh).isMesh) found.push(o as Mesh);
  });
  for (const mesh of found) {
    const old = mesh.material as Material & { map?: Texture | null };
    // Only the picture is carried over from the old material; its other settings are dropped.
    const map = old.map ?? null;
    mesh.material = make(map, '');
    // Animated limbs can leave the bounds used for culling, and the mesh would then vanish at the
    // edge of the view. Set before cloning, so the copies have it too.
    mesh.frustumCulled = false;
    // The copy takes over the transform the mesh has now and becomes its sibling. Later movement
    // must come from the parent or the bones, as moving the mesh alone would leave its copies
    // behind. The mesh needs a parent for this, even when it is the model itself.
    const copy = (as: 'OUTLINE' | 'SHADOW', order: number): void => {
      const m = mesh.clone() as Mesh;
      m.material = make(map, as);
      m.renderOrder = order;
      const skin = mesh as SkinnedMesh;
      // Passing the bind matrix keeps three.js from working out a new one, and new bone inverses,
      // from the current pose.
      if (skin.isSkinnedMesh) (m as SkinnedMesh).bind(skin.skeleton, skin.bindMatrix);
      mesh.parent!.add(m);
    };
    if (outline) copy('OUTLINE', -1);
    if (shadow) copy('SHADOW', 1);
  }
  return {
    // The colour is copied and stays until another is given, so a later call without one flashes
    // in the last colour used.
    flash: (a, c) => {
      own.uFlashed.value = a;
      if (c) own.uFlash.value.copy(c);
    },
    vanish: (a) => {
      own.uGone.value = a;
    },
    stone: (a) => {
      own.uStone.value = a;
    },
    glowOnly: (on) => {
      own.uGlowOnly.value = on ? 1 : 0;
    },
  };
}
