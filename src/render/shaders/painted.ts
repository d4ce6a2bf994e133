/**
 * The look of painted figures and grounds: two-tone light with coloured shade, drawn metal, hair with a band of light,
 * rim light, an outline in a darker tone of the surface itself. The opacity of the vertex colour is no opacity but the
 * kind of surface; that of the face picture says what glows.
 */
const PAINTED_VERTEX = /* glsl */ `
attribute vec3 a_Position, a_Normal;
attribute vec4 a_Color;
attribute vec2 a_Texcoord;
varying vec3 v_Normal, v_World, v_Rest;
varying vec4 v_Color;
varying vec2 v_Texcoord; // place in the face picture
varying float v_Far;
uniform vec3 u_CameraPos;
uniform float u_OutlineWidth, u_Time;
uniform vec4 u_FigureState;
uniform mat4 u_ViewProjection;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  v_Color = vec4(a_Color.rgb * a_Color.rgb, a_Color.a); // stored as roots: finer steps in the dark
  v_Rest = a_Position;
  // the picture has four faces: calm, eyes shut, shouting, in pain; other surfaces use its white corner
  float blink = step(0.965, fract(u_Time * 0.23 + dot(WORLD[3].xz, vec2(0.37, 0.61))));
  float mood = max(u_FigureState.w, blink);
  vec2 cell = vec2(mod(mood, 2.0), floor(mood * 0.5)) * step(0.03, max(a_Texcoord.x, a_Texcoord.y));
  v_Texcoord = (a_Texcoord + cell) * 0.5;
  mat4 place = WORLD * skinMatrix();
  vec3 world = (place * vec4(a_Position, 1.0)).xyz;
  v_Normal = normalize(mat3(place) * a_Normal);
  #ifdef OUTLINE
    float far = clamp(distance(world, u_CameraPos) * 0.16, 0.55, 3.0);
    // glowing parts have no outline: it is hidden inside them
    world += v_Normal * u_OutlineWidth * far * (a_Color.a < 0.3 ? -1.0 : 1.0);
    // moved away from the camera: otherwise the inner side of thin cloth would show through
    world += normalize(world - u_CameraPos) * 0.014 * far;
  #endif
  v_World = world;
  // skin is moved back a little, since clothes and thin hair lie close to bodies that aren't quite round
  if (a_Color.a > 0.85 && a_Color.a < 0.95) world += normalize(world - u_CameraPos) * 0.015;
  gl_Position = remapGLPositionZ(u_ViewProjection * vec4(world, 1.0));
  v_Far = gl_Position.w;
}`;

/**
 * The kind in `v_Color.a` picks the look by range: below 0.3 glowing, then crystal to 0.45, jelly
 * to 0.55, metal to 0.7, hair to 0.85, skin to 0.95, and plain above. It is interpolated, so all
 * corners of a triangle need the same kind: between 0.8 and 1.0 a strip of skin would appear.
 * Light is worked out on linear colours; flash and fog come after `toScreen`, so `u_FogColor` is a
 * screen colour. With fog starting at 100 over a range of 200, a distance of 200 gives fog 0.5
 * and, when HAZY, opacity 0.75.
 */
const PAINTED_FRAGMENT = /* glsl */ `
varying vec3 v_Normal, v_World, v_Rest;
varying vec4 v_Color;
varying vec2 v_Texcoord;
varying float v_Far;
uniform vec3 u_SunDirection, u_SunColor, u_ShadeColor, u_RimLightColor, u_RimLightDirection, u_CameraPos, u_FogColor;
uniform float u_FogStart, u_FogRange;
uniform vec4 u_FigureState; // flash, crumbled away, petrified, mood of the face
uniform vec3 u_FigureRim; // light of the figure's own at its edge
uniform sampler2D u_MainTex;

#ifdef BONE
const float GLOW = 2.2, HEAT = 0.6;
#else // the lamps and lava of grounds are large
const float GLOW = 1.35, HEAT = 0.2;
#endif
float grain(vec3 p) { return fract(sin(dot(floor(p), vec3(12.9898, 78.233, 37.719))) * 43758.5453); }
vec3 toScreen(vec3 c) { return mix(c * 12.92, 1.055 * pow(max(c, 0.0031308), vec3(0.41666)) - 0.055, step(0.0031308, c)); }

vec3 surface() {
  vec4 drawn = texture2D(u_MainTex, v_Texcoord);
  vec3 base = v_Color.rgb * pow(drawn.rgb, vec3(2.2)), N = normalize(v_Normal), V = normalize(u_CameraPos - v_World);
  float kind = v_Color.a, nl = dot(N, u_SunDirection), nv = max(dot(N, V), 0.0);
  float spec = max(dot(N, normalize(u_SunDirection + V)), 0.0);
  float lit = smoothstep(-0.08, 0.14, nl), full = smoothstep(0.3, 0.95, nl);
  vec3 shade = u_ShadeColor;
  if (kind > 0.85 && kind < 0.95) shade = mix(shade, vec3(0.86, 0.56, 0.58), 0.62); // skin stays warm
  vec3 c = base * mix(shade, u_SunColor * mix(0.93, 1.08, full), lit);
  if (kind < 0.7 && kind > 0.55) { // metal: a drawn sky and ground mirrored in it
    float h = reflect(-V, N).y;
    float band = smoothstep(-0.25, -0.05, h) * 0.42 + smoothstep(0.28, 0.5, h) * 0.5;
    c = base * (mix(shade, u_SunColor, lit) * (0.55 + band) + 0.08);
    c += (base * 0.6 + 0.4) * smoothstep(0.93, 0.975, spec) * 0.75 * lit;
  } else if (kind < 0.85 && kind > 0.7) { // hair: a band of light around the head
    float b = dot(N, normalize(vec3(0.0, 0.9, 0.0) + V * 0.75));
    c += (base * 1.1 + 0.06) * smoothstep(0.84, 0.9, b) * smoothstep(0.985, 0.95, b) * mix(0.2, 0.55, lit);
  } else if (kind < 0.55 && kind > 0.45) { // jelly: light shines through at the rim
    c = base * mix(shade * 1.2, u_SunColor, lit * 0.7 + 0.3) + base * pow(1.0 - nv, 2.0) * 0.9;
  } else if (kind < 0.45 && kind > 0.3) { // crystal: bright where the light leaves it
    c = base * (0.75 + 0.5 * lit) + base * pow(1.0 - nv, 2.0) * 1.4 + smoothstep(0.975, 0.987, spec) * 0.7;
  } else if (kind < 0.3) c = mix(base * GLOW, vec3(1.0), pow(nv, 2.5) * HEAT); // white where it is hottest
  if (kind > 0.3) {
    float from = dot(N, u_RimLightDirection);
    c += u_RimLightColor * smoothstep(0.5, 0.72, 1.0 - nv + max(from, 0.0) * 0.28) * smoothstep(-0.1, 0.45, from)
      * (0.25 + base * 0.9);
    #ifdef BONE
      c += u_FigureRim * smoothstep(0.45, 0.85, 1.0 - nv);
    #endif
  }
  return mix(c, base * 1.9 + 0.08, 1.0 - drawn.a);
}

void main() {
  if (u_FigureState.y > 0.0 && grain(v_Rest * 45.0) < u_FigureState.y) discard;
  #ifdef OUTLINE
    vec3 c = v_Color.rgb * vec3(0.16, 0.12, 0.2);
  #else
    vec3 c = surface();
    c = mix(c, dot(c, vec3(0.3, 0.5, 0.2)) * vec3(0.9, 0.95, 1.0), u_FigureState.z);
  #endif
  c = toScreen(c);
  #ifndef OUTLINE
    // brighter in its own colours: white would turn dark clothes grey
    c += (c * 1.5 + 0.12) * u_FigureState.x;
  #endif
  float opacity = 1.0;
  #ifdef FOG
    float fog = clamp((v_Far - u_FogStart) / u_FogRange, 0.0, 1.0);
    c = mix(c, u_FogColor, fog);
    #ifdef HAZY // whole only well before the painted distance, which cuts off what is behind it
      opacity = clamp((0.75 - fog) * 3.0, 0.0, 1.0);
    #endif
  #endif
  gl_FragColor = vec4(c, opacity);
}`;

/**
 * Both halves of a pair must be chosen by the same switches. The painted and the plain texts hand
 * over different varyings, so a painted vertex half would not link with a plain fragment half.
 * That is why PAINTED is tested in both, and why the outline pass defines OUTLINE in both.
 */
interface Programs {
  /**
   * The painted half picks a face by mood: 0 to 3 give the cells (0,0), (1,0), (0,1) and (1,1),
   * each half the picture wide. A blink raises mood 0 to 1 for 3.5 % of each cycle of `u_Time` and
   * leaves the higher moods alone; the object's position shifts the cycle, so figures don't blink
   * together. With OUTLINE the hull grows with distance, by a factor of 1.6 at 10 units, held
   * between 0.55 and 3.0. The line thus stays about equally wide on the screen from roughly 3.4 to
   * 18.75 units.
   */
  vertex: string;
  /**
   * With OUTLINE the painted half skips `surface` and the petrified and flash steps, but keeps
   * crumbling and fog, so the line disappears along with the body. Crumbling compares a fixed
   * number per cell of the resting shape, 1/45 unit wide, with `u_FigureState.y`: at 0.5 about
   * half the cells are gone, and a cell once gone stays gone while the value rises. Using the
   * resting shape keeps the holes in place on a moving body.
   */
  fragment: string;
}
/**
 * The choice is made when the program is compiled, so only one `main` and one set of declarations
 * remains and the two texts may use the same names. Both must close every `#if` of their own, or
 * the `#else` here would belong to the wrong one. The line breaks are needed because a directive
 * has to stand on a line of its own, and the outline texts begin with one.
 */
const choose = (painted: string, plain: string): string => `#ifdef PAINTED\n${painted}\n#else\n${plain}\n#endif\n`;

/** Draws painted meshes in their own look, and all others as before. */
export const withPainted = (vertex: string, fragment: string): Programs => ({
  vertex: choose(PAINTED_VERTEX, vertex),
  fragment: choose(PAINTED_FRAGMENT, fragment),
});
/** The same for the pass that draws outlines. */
export const withPaintedOutline = (vertex: string, fragment: string): Programs => ({
  vertex: choose(`#define OUTLINE\n${PAINTED_VERTEX}`, vertex),
  fragment: choose(`#define OUTLINE\n${PAINTED_FRAGMENT}`, fragment),
});
