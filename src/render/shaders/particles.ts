/**
 * Particles live on the graphics card: a vertex carries how its particle was born, arrays hold the clock, place and
 * size of each particle system and the curves of its modules. The programs work out everything else for the moment.
 */
const TABLES = /* glsl */ `
#ifdef ISWEBGL2
const int c_MaxCount1 = 6, c_MaxCount2 = 30, c_MaxCount4 = 12, c_MaxCount5 = 15, c_MaxCount6 = 36, c_MaxCount10 = 156;
#else
const int c_MaxCount1 = 3, c_MaxCount2 = 15, c_MaxCount4 = 4, c_MaxCount5 = 5, c_MaxCount6 = 12, c_MaxCount10 = 52;
#endif
uniform mat4 u_View, u_Projection;
uniform vec3 u_CameraPos, u_CameraDirection, u_CameraUp;
uniform vec3 u_PositionScale[c_MaxCount1], u_SizeScale[c_MaxCount1], u_WorldPosition[c_MaxCount1];
uniform vec4 u_WorldRotation[c_MaxCount1];
uniform float u_CurrentTime[c_MaxCount1];
uniform vec2 u_opens[c_MaxCount2], u_gradients[c_MaxCount10];
uniform vec3 u_consts[c_MaxCount4];
uniform vec4 u_dataInfo[c_MaxCount5], u_ColorGradient[c_MaxCount6];
varying vec4 v_Color;
varying vec3 v_TextureCoordinate;
`;

/**
 * Names as the billboards' vertices have them; meshes read the same record from an array. A graphics driver writes out
 * every call whole, and each look into a table by a number that is only known then is long: a program that does so in
 * many places takes seconds to compile. So each curve is read in one place, in loops.
 */
const EVALUATION = /* glsl */ `
int system;
float age, life, t; // seconds, seconds, share of the life
vec3 size, added; // size now, angles added since birth

vec3 turned(vec3 v, vec4 q) { return v + 2.0 * cross(q.xyz, cross(q.xyz, v) + q.w * v); }
vec4 about(vec3 axis, float angle) { return vec4(axis * sin(angle * 0.5), cos(angle * 0.5)); }
/** Pitch about x, yaw about y, roll about z. */
vec4 byAngles(vec3 angles) {
  vec3 s = sin(angles * 0.5), c = cos(angles * 0.5);
  return vec4(
    c.y * s.x * c.z + s.y * c.x * s.z, s.y * c.x * c.z - c.y * s.x * s.z,
    c.y * c.x * s.z - s.y * s.x * c.z, c.y * c.x * c.z + s.y * s.x * s.z);
}
vec2 turned2(vec2 v, float angle) {
  float s = sin(angle), c = cos(angle);
  return vec2(c * v.x + s * v.y, c * v.y - s * v.x);
}

/** Curves have up to four keys; behind the last one the value is 1. */
float getCurValueFromGradientFloat(int curve, float at) {
  vec2 before = u_gradients[curve * 4];
  for (int i = 1; i < 4; i++) {
    vec2 key = u_gradients[curve * 4 + i];
    if (key.x >= at) return mix(before.y, key.y, (at - before.x) / max(key.x - before.x, 0.00001));
    before = key;
  }
  return 1.0;
}
/** The way made by a speed that follows a curve. */
float getTotalValueFromGradientFloat(int curve, float at) {
  vec2 before = u_gradients[curve * 4];
  float total = 0.0;
  for (int i = 1; i < 4; i++) {
    vec2 key = u_gradients[curve * 4 + i];
    if (key.x < before.x) break; // a curve of fewer keys ends here
    // two keys at one moment are a jump
    if (key.x > before.x && (at < key.x || i == 3)) {
      float value = mix(before.y, key.y, (at - before.x) / (key.x - before.x));
      return total + (before.y + value) * 0.5 * life * (at - before.x);
    }
    total += (before.y + key.y) * 0.5 * life * (key.x - before.x);
    before = key;
  }
  return total;
}
vec3 axisOf(int i) { return vec3(i == 0, i == 1, i == 2); }
/** Values of three curves, or what lies between them and three others; for speeds also the ways that they make. */
vec3 valuesOf(vec3 low, vec3 high, vec3 share, bool areWays) {
  vec3 values = vec3(0.0);
  for (int i = 0; i < 6; i++) {
    vec3 axis = axisOf(i < 3 ? i : i - 3), part = axis * (i < 3 ? 1.0 - share : share);
    if (part == vec3(0.0)) continue;
    int curve = int(dot(i < 3 ? low : high, axis));
    if (areWays) values += part * getTotalValueFromGradientFloat(curve, t);
    else values += part * getCurValueFromGradientFloat(curve, t);
  }
  return values;
}
vec4 getColorFromGradient(int curve, int alphaCurve) {
  vec4 color = vec4(1.0, 1.0, 1.0, getCurValueFromGradientFloat(alphaCurve, t)), before = u_ColorGradient[curve * 4];
  for (int i = 1; i < 4; i++) {
    vec4 key = u_ColorGradient[curve * 4 + i];
    if (key.x >= t) {
      color.rgb = mix(before.yzw, key.yzw, (t - before.x) / max(key.x - before.x, 0.00001));
      break;
    }
    before = key;
  }
  return color;
}

vec4 colorOverLife(vec4 color) {
  vec2 module = u_opens[system * 5 + 1];
  if (module.x < 0.0) return color;
  vec4 data = u_dataInfo[int(module.y)], sum = vec4(0.0);
  float share = module.x < 1.5 ? 0.0 : a_Random0.y;
  for (int i = 0; i < 2; i++) {
    if (i == 1 && share == 0.0) break;
    vec2 curves = i == 0 ? data.xy : data.zw;
    sum += (i == 0 ? 1.0 - share : share) * getColorFromGradient(int(curves.x), int(curves.y));
  }
  return color * sum;
}

vec3 sizeOverLife() {
  vec2 module = u_opens[system * 5 + 2];
  if (module.x < 0.0) return vec3(1.0);
  vec3 low = module.yyy, high = low;
  float share = 0.0;
  if (module.x > 0.5) {
    vec4 data = u_dataInfo[int(module.y)];
    low = data.xyz;
    if (module.x > 1.5) share = a_Random0.z;
    if (module.x > 2.5) high = u_dataInfo[int(data.w)].xyz;
    else if (module.x > 1.5) low = data.xxx, high = data.yyy;
  }
  return valuesOf(low, high, vec3(share), false);
}

/** Angles added since birth. Kinds from 4 on turn each axis on its own; even ones turn steadily. */
vec3 rotationOverLife(vec2 module) {
  if (module.x < -0.5) return vec3(0.0);
  float kind = floor(module.x + 0.5), random = 0.0;
  bool isEachAxis = kind > 3.5, isSteady = mod(kind, 2.0) < 0.5;
  vec3 low = module.yyy, high = low;
  if (mod(kind, 4.0) > 1.5) random = a_Random0.w;
  if (kind == 3.0 || kind > 4.5) {
    vec4 data = u_dataInfo[int(module.y)];
    low = isEachAxis ? data.xyz : data.xxx;
    high = kind == 7.0 ? u_dataInfo[int(data.w)].xyz : data.yyy;
  }
  if (!isSteady) return valuesOf(low, high, vec3(random), true);
  vec3 speed = u_consts[int(low.x)];
  if (kind == 2.0) speed.x = mix(speed.x, speed.y, random);
  if (kind == 6.0) speed = mix(speed, u_consts[int(high.x)], random);
  return (isEachAxis ? speed : speed.xxx) * age;
}

/** Speed and way of the module that pushes particles; w tells whether it pushes along the world's axes. */
void velocityOverLife(vec2 module, out vec3 speed, out vec3 way, out float inWorld) {
  vec4 data = u_dataInfo[int(module.y)];
  vec3 random = a_Random1.yzw, high = data.xyz;
  inWorld = data.w;
  if (module.x > 0.5 && module.x < 1.5) random = vec3(0.0);
  if (module.x > 2.5) {
    vec4 second = u_dataInfo[int(data.w)];
    inWorld = second.w;
    high = second.xyz;
  }
  if (module.x < 0.5) speed = data.xyz;
  else if (module.x > 1.5 && module.x < 2.5) speed = mix(u_consts[int(data.x)], u_consts[int(data.y)], random);
  else {
    speed = valuesOf(data.xyz, high, random, false);
    way = valuesOf(data.xyz, high, random, true);
    return;
  }
  way = speed * age;
}

/** The present frame of a picture with several. */
vec2 sheetOffset() {
  vec2 module = u_opens[system * 5 + 4];
  if (module.x < 0.0) return vec2(0.0);
  vec4 data = u_dataInfo[int(module.y)];
  vec3 sheet = u_consts[int(data.z)]; // size of a tile, cycles
  float share = module.x > 2.5 ? a_Random1.x : 0.0, frame = 0.0;
  for (int i = 0; i < 2; i++) {
    if (i == 1 && share == 0.0) break;
    float part = i == 0 ? 1.0 - share : share;
    frame += part * getCurValueFromGradientFloat(int(i == 0 ? data.x : data.y), fract(t * sheet.z));
  }
  float tiles = floor(frame) * sheet.x;
  return vec2(fract(tiles), floor(tiles) * sheet.y);
}

struct Motion { vec3 centre, speed; vec4 turn; };

/** False for particles that are not born yet, or dead. */
bool begin() {
  system = int(a_SpaceSModeMeshTypeIndex.w);
  age = u_CurrentTime[system] - a_DirectionTime.w;
  life = a_ShapePositionStartLifeTime.w;
  t = age / life;
  if (age <= -0.02 || t > 1.0 || a_DirectionTime.w <= 0.001) return false;
  size = a_StartSizeShape.xyz * sizeOverLife();
  added = rotationOverLife(u_opens[system * 5 + 3]);
  return true;
}

Motion computeParticlePosition() {
  Motion m;
  bool inWorldSpace = a_SpaceSModeMeshTypeIndex.x < 0.5, isShapeOnly = a_SpaceSModeMeshTypeIndex.y > 1.5;
  m.turn = inWorldSpace ? a_SimulationWorldRotation : u_WorldRotation[system];
  vec3 start = a_DirectionTime.xyz * a_GravityStartSpeed.w, gravity = a_GravityStartSpeed.xyz * age;
  vec3 shape = a_ShapePositionStartLifeTime.xyz, way = start * age, pushed = vec3(0.0), push = vec3(0.0);
  vec3 scale = u_PositionScale[system], grown = u_SizeScale[system];
  vec2 module = u_opens[system * 5];
  float alongWorld = 0.0;
  if (module.x >= 0.0) velocityOverLife(module, push, pushed, alongWorld);
  if (alongWorld < 0.5) {
    way += pushed;
    m.speed = turned(grown * (start + push), m.turn) + gravity;
    pushed = vec3(0.0);
  } else m.speed = turned(grown * start, m.turn) + push + gravity;
  m.centre = turned(isShapeOnly ? scale * shape + way : scale * (shape + way), m.turn) + pushed;
  m.centre += inWorldSpace ? a_SimWorldPosTexureIndex.xyz : u_WorldPosition[system];
  m.centre += 0.5 * gravity * age;
  return m;
}

/** A piece of a mesh particle, seen from the particle's centre. */
vec3 meshCorner(vec3 place, vec4 turn) {
  vec3 start = a_StartrotateOpen3rotate.xyz, shape = a_ShapePositionStartLifeTime.xyz, scale = u_SizeScale[system];
  bool inWorldSpace = a_SpaceSModeMeshTypeIndex.x < 0.5, isAside = shape.x != 0.0 || shape.y != 0.0;
  bool isUpright = a_StartSizeShape.w > 0.5 && !isAside, isPlaced = true;
  float kind = u_opens[system * 5 + 3].x;
  vec3 first = vec3(1.0), then = first, last = first; // where the scale comes in
  vec4 own;
  if (a_StartrotateOpen3rotate.w > 0.5) {
    own = byAngles(vec3(start.xy, start.z - added.z));
    then = scale;
  } else if (kind > 3.5) {
    own = byAngles(vec3(0.0, 0.0, -start.x) + added);
    first = scale;
  } else {
    vec3 axis = vec3(0.0, 0.0, -1.0);
    if (isUpright) axis = vec3(0.0, -1.0, 0.0);
    else if (isAside) axis = normalize(cross(vec3(0.0, 0.0, 1.0), vec3(shape.xy, 0.0)));
    own = about(axis, start.x + added.x);
    if (kind >= 0.0 && isAside) first = scale;
    else if (kind >= 0.0 && isUpright) last = scale.xzy;
    else {
      isPlaced = !inWorldSpace;
      if (inWorldSpace && !isUpright) first = scale;
      else then = scale;
    }
  }
  vec3 corner = then * turned(first * place * size, own);
  return last * (isPlaced ? turned(corner, turn) : corner);
}

void finish(vec3 centre) {
  gl_Position = u_Projection * u_View * vec4(centre, 1.0);
}
`;

/**
 * `finish` leaves the depth as the projection gives it, from 0 to w, and this line stretches it to
 * the range from -w to w: with w = 5, a depth of 0 becomes -5 and 5 stays 5. It does the work of
 * `remapGLPositionZ`, as the particle programs don't include Lighting.glsl. Both programs put it
 * behind the two branches of `main`, so it runs exactly once for each vertex; adding it to
 * `finish` as well would shift the depth twice.
 */
const DEPTH = '  gl_Position.z = gl_Position.z * 2.0 - gl_Position.w;\n';
/**
 * Used when `begin` returns false: the particle is more than a moment short of its birth, its life
 * is over, or its birth time is 0.001 or less. Born at 4 with a life of 2, it has t = 0.5 at a
 * clock of 5, but t = 1.05 at 6.1 and is hidden. All its vertices land on one point beyond the
 * edge of the screen, since x and y exceed w, so nothing is drawn. The varyings may therefore stay
 * unset in this branch. The depth step that follows turns z into 3, which is outside as well.
 */
const HIDDEN = '  gl_Position = vec4(2.0, 2.0, 2.0, 1.0);\n';

/** Flat particles in all their ways of facing the eye, and meshes of four corners. */
export const NewParticleVS = /* glsl */ `
attribute vec4 a_CoordinateStredBillboard, a_ShapePositionStartLifeTime, a_DirectionTime, a_StartColor, a_StartSizeShape,
  a_StartrotateOpen3rotate, a_GravityStartSpeed, a_Random0, a_Random1, a_SimWorldPosTexureIndex,
  a_SimulationWorldRotation, a_SpaceSModeMeshTypeIndex;
attribute vec3 a_MeshPosition;
${TABLES}
${EVALUATION}
/** Stretched along its direction of flight, behind its centre. */
vec3 stretched(Motion m, vec3 scale) {
  float speed = length(m.speed);
  vec3 up = speed > 0.0 ? m.speed / speed : vec3(0.0, 1.0, 0.0);
  vec3 side = normalize(cross(normalize(m.centre - u_CameraPos), up)) * scale;
  up *= abs(scale.x);
  vec2 corner = vec2(a_MeshPosition.y, -a_MeshPosition.x);
  corner.y -= abs(corner.y);
  float longer = a_CoordinateStredBillboard.z, faster = a_CoordinateStredBillboard.w;
  return sign(scale.x) * (sign(longer) * size.x * corner.x * side + (speed * faster + size.y * longer) * corner.y * up);
}
/** Facing the eye, lying on the ground or standing upright. */
vec3 plain(float mode, vec3 scale) {
  vec3 side = vec3(-1.0, 0.0, 0.0), up = vec3(0.0, 1.0, 0.0), start = a_StartrotateOpen3rotate.xyz;
  vec2 corner = a_MeshPosition.xy;
  bool isFacing = mode < 0.5;
  if (isFacing) {
    side = normalize(cross(u_CameraDirection, normalize(u_CameraUp)));
    up = normalize(cross(side, u_CameraDirection));
    corner *= size.xy;
    if (a_StartrotateOpen3rotate.w > 0.5) {
      return scale * turned(corner.x * side + corner.y * up, byAngles(vec3(start.xy, start.z - added.z)));
    }
  } else if (mode < 2.5) up = up.xzy;
  else side = normalize(cross(u_CameraDirection, up));
  corner = turned2(corner, start.x + added.z);
  if (!isFacing) corner *= cos(0.785398163397448) * size.xy;
  return scale * (corner.x * side + corner.y * up);
}
void main() {
  if (begin()) {
    v_Color = colorOverLife(a_StartColor);
    Motion m = computeParticlePosition();
    vec3 scale = u_SizeScale[system].xzy;
    float mode = a_SpaceSModeMeshTypeIndex.z;
    if (mode > 3.5) m.centre += meshCorner(a_MeshPosition, m.turn);
    else if (mode > 0.5 && mode < 1.5) m.centre += stretched(m, scale);
    else m.centre += plain(mode, scale);
    finish(m.centre);
    v_TextureCoordinate = vec3(a_CoordinateStredBillboard.xy + sheetOffset(), a_SimWorldPosTexureIndex.w);
  } else {
  ${HIDDEN}
  }
${DEPTH}
}`;

/** Particles that are whole meshes, one draw each: their record comes as an array. */
export const NewParticleMeshVS = /* glsl */ `
attribute vec3 a_Position;
attribute vec2 a_Texcoord0;
attribute vec4 a_Color;
uniform vec4 u_particleData[12], u_TilingOffset;
#define a_ShapePositionStartLifeTime u_particleData[0]
#define a_DirectionTime u_particleData[1]
#define a_StartColor u_particleData[2]
#define a_StartSizeShape u_particleData[3]
#define a_StartrotateOpen3rotate u_particleData[4]
#define a_GravityStartSpeed u_particleData[5]
#define a_Random0 u_particleData[6]
#define a_Random1 u_particleData[7]
#define a_SimWorldPosTexureIndex u_particleData[8]
#define a_SimulationWorldRotation u_particleData[9]
#define a_SpaceSModeMeshTypeIndex u_particleData[10]
${TABLES}
${EVALUATION}
void main() {
  if (begin()) {
    v_Color = colorOverLife(a_StartColor) * a_Color;
    Motion m = computeParticlePosition();
    finish(m.centre + meshCorner(a_Position, m.turn));
    vec2 uv = u_particleData[11].xy + a_Texcoord0 * u_particleData[11].zw + sheetOffset();
    uv = vec2(uv.x * u_TilingOffset.x + u_TilingOffset.z, (uv.y - 1.0) * u_TilingOffset.y - u_TilingOffset.w + 1.0);
    v_TextureCoordinate = vec3(uv, a_SimWorldPosTexureIndex.w);
  } else {
  ${HIDDEN}
  }
${DEPTH}
}`;

/**
 * Fits both vertex programs, since each hands over the same two varyings; differences such as the
 * vertex colour of meshes are already multiplied into `v_Color`. Because of the doubling, a tint
 * of 0.5 leaves a channel as it is and 1.0 makes it twice as bright. That holds for opacity too: a
 * texel of 1 with tint 0.5 and a particle opacity of 0.4 gives 1 * 0.5 * 2 * 0.4 = 0.4. Results
 * above 1 are cut off when they are written to an ordinary 8-bit target.
 */
export const NewParticleFS = /* glsl */ `
varying vec4 v_Color;
varying vec3 v_TextureCoordinate;
uniform sampler2D u_texture;
uniform vec4 u_Tintcolor;
void main() { gl_FragColor = texture2D(u_texture, v_TextureCoordinate.xy) * u_Tintcolor * 2.0 * v_Color; }`;
