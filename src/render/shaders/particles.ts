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

/** Names as the billboards' vertices have them; meshes read the same record from an array. */
const EVALUATION = /* glsl */ `
int system;
float age, life, t; // seconds, seconds, share of the life

vec3 turned(vec3 v, vec4 q) { return v + 2.0 * cross(q.xyz, cross(q.xyz, v) + q.w * v); }
vec3 turnedAbout(vec3 v, vec3 axis, float angle) { return turned(v, vec4(axis * sin(angle * 0.5), cos(angle * 0.5))); }
/** Pitch about x, yaw about y, roll about z. */
vec3 turnedBy(vec3 v, vec3 angles) {
  vec3 s = sin(angles * 0.5), c = cos(angles * 0.5);
  return turned(v, vec4(
    c.y * s.x * c.z + s.y * c.x * s.z, s.y * c.x * c.z - c.y * s.x * s.z,
    c.y * c.x * s.z - s.y * s.x * c.z, c.y * c.x * c.z + s.y * s.x * s.z));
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
    if (key.x <= before.x) return total; // a curve of fewer keys ends here
    if (at < key.x || i == 3) {
      float value = mix(before.y, key.y, (at - before.x) / (key.x - before.x));
      return total + (before.y + value) * 0.5 * life * (at - before.x);
    }
    total += (before.y + key.y) * 0.5 * life * (key.x - before.x);
    before = key;
  }
  return total;
}
vec3 valuesOf(vec3 curves) {
  return vec3(getCurValueFromGradientFloat(int(curves.x), t), getCurValueFromGradientFloat(int(curves.y), t),
    getCurValueFromGradientFloat(int(curves.z), t));
}
vec3 totalsOf(vec3 curves) {
  return vec3(getTotalValueFromGradientFloat(int(curves.x), t), getTotalValueFromGradientFloat(int(curves.y), t),
    getTotalValueFromGradientFloat(int(curves.z), t));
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
  vec4 data = u_dataInfo[int(module.y)];
  vec4 first = getColorFromGradient(int(data.x), int(data.y));
  if (module.x < 1.5) return color * first;
  return color * mix(first, getColorFromGradient(int(data.z), int(data.w)), a_Random0.y);
}

vec3 sizeOverLife(vec3 size) {
  vec2 module = u_opens[system * 5 + 2];
  if (module.x < 0.0) return size;
  if (module.x < 0.5) return size * getCurValueFromGradientFloat(int(module.y), t);
  vec4 data = u_dataInfo[int(module.y)];
  if (module.x < 1.5) return size * valuesOf(data.xyz);
  if (module.x < 2.5) {
    float low = getCurValueFromGradientFloat(int(data.x), t), high = getCurValueFromGradientFloat(int(data.y), t);
    return size * mix(low, high, a_Random0.z);
  }
  return size * mix(valuesOf(data.xyz), valuesOf(u_dataInfo[int(data.w)].xyz), a_Random0.z);
}

/** Angles added since birth. Kinds from 4 on turn each axis on its own. */
vec3 rotationOverLife(vec2 module) {
  float random = a_Random0.w;
  int at = int(module.y);
  if (module.x < -0.5) return vec3(0.0);
  if (module.x < 0.5) return vec3(u_consts[at].x * age);
  if (module.x < 1.5) return vec3(getTotalValueFromGradientFloat(at, t));
  if (module.x < 2.5) return vec3(mix(u_consts[at].x, u_consts[at].y, random) * age);
  if (module.x > 3.5 && module.x < 4.5) return u_consts[at] * age;
  vec4 data = u_dataInfo[at];
  if (module.x < 3.5) {
    float low = getTotalValueFromGradientFloat(int(data.x), t), high = getTotalValueFromGradientFloat(int(data.y), t);
    return vec3(mix(low, high, random));
  }
  if (module.x < 5.5) return totalsOf(data.xyz);
  if (module.x < 6.5) return mix(u_consts[int(data.x)], u_consts[int(data.y)], random) * age;
  return mix(totalsOf(data.xyz), totalsOf(u_dataInfo[int(data.w)].xyz), random);
}

/** Speed and way of the module that pushes particles; w tells whether it pushes along the world's axes. */
void velocityOverLife(vec2 module, out vec3 speed, out vec3 way, out float inWorld) {
  vec4 data = u_dataInfo[int(module.y)];
  vec3 random = a_Random1.yzw;
  inWorld = data.w;
  if (module.x < 0.5) speed = data.xyz;
  else if (module.x < 1.5) speed = valuesOf(data.xyz);
  else if (module.x < 2.5) speed = mix(u_consts[int(data.x)], u_consts[int(data.y)], random);
  else {
    vec4 high = u_dataInfo[int(data.w)];
    inWorld = high.w;
    speed = mix(valuesOf(data.xyz), valuesOf(high.xyz), random);
    way = mix(totalsOf(data.xyz), totalsOf(high.xyz), random);
    return;
  }
  way = module.x > 0.5 && module.x < 1.5 ? totalsOf(data.xyz) : speed * age;
}

/** The present frame of a picture with several. */
vec2 sheetOffset() {
  vec2 module = u_opens[system * 5 + 4];
  if (module.x < 0.0) return vec2(0.0);
  vec4 data = u_dataInfo[int(module.y)];
  vec3 sheet = u_consts[int(data.z)]; // size of a tile, cycles
  float at = fract(t * sheet.z), frame = getCurValueFromGradientFloat(int(data.x), at);
  if (module.x > 2.5) frame = mix(frame, getCurValueFromGradientFloat(int(data.y), at), a_Random1.x);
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
  return age > -0.02 && t <= 1.0 && a_DirectionTime.w > 0.001;
}

Motion computeParticlePosition() {
  Motion m;
  bool inWorldSpace = a_SpaceSModeMeshTypeIndex.x < 0.5, isShapeOnly = a_SpaceSModeMeshTypeIndex.y > 1.5;
  m.turn = inWorldSpace ? a_SimulationWorldRotation : u_WorldRotation[system];
  vec3 start = a_DirectionTime.xyz * a_GravityStartSpeed.w, gravity = a_GravityStartSpeed.xyz * age;
  vec3 shape = a_ShapePositionStartLifeTime.xyz, way = start * age, pushed = vec3(0.0), push = vec3(0.0);
  vec3 scale = u_PositionScale[system], size = u_SizeScale[system];
  vec2 module = u_opens[system * 5];
  float alongWorld = 0.0;
  if (module.x >= 0.0) velocityOverLife(module, push, pushed, alongWorld);
  if (alongWorld < 0.5) {
    way += pushed;
    m.speed = turned(size * (start + push), m.turn) + gravity;
    pushed = vec3(0.0);
  } else m.speed = turned(size * start, m.turn) + push + gravity;
  m.centre = turned(isShapeOnly ? scale * shape + way : scale * (shape + way), m.turn) + pushed;
  m.centre += inWorldSpace ? a_SimWorldPosTexureIndex.xyz : u_WorldPosition[system];
  m.centre += 0.5 * gravity * age;
  return m;
}

/** A piece of a mesh particle, seen from the particle's centre. */
vec3 meshCorner(vec3 place, vec4 turn) {
  vec3 grown = place * sizeOverLife(a_StartSizeShape.xyz), scale = u_SizeScale[system];
  vec3 start = a_StartrotateOpen3rotate.xyz, shape = a_ShapePositionStartLifeTime.xyz;
  bool isFree = a_StartrotateOpen3rotate.w > 0.5, hasShape = a_StartSizeShape.w > 0.5;
  bool inWorldSpace = a_SpaceSModeMeshTypeIndex.x < 0.5, isAside = shape.x != 0.0 || shape.y != 0.0;
  vec3 axis = isAside ? normalize(cross(vec3(0.0, 0.0, 1.0), vec3(shape.xy, 0.0))) : vec3(0.0, 0.0, -1.0);
  vec2 module = u_opens[system * 5 + 3];
  vec3 added = rotationOverLife(module);
  if (module.x < 0.0) {
    if (isFree) return turned(scale * turnedBy(grown, start), turn);
    if (hasShape && !isAside) axis = vec3(0.0, -1.0, 0.0);
    else if (inWorldSpace) return turnedAbout(scale * grown, axis, start.x);
    vec3 corner = scale * turnedAbout(grown, axis, start.x);
    return inWorldSpace ? corner : turned(corner, turn);
  }
  if (isFree) return turned(scale * turnedBy(grown, vec3(start.xy, start.z - added.z)), turn);
  if (module.x > 3.5) return turned(turnedBy(scale * grown, vec3(0.0, 0.0, -start.x) + added), turn);
  float angle = start.x + added.x;
  if (isAside) return turned(turnedAbout(scale * grown, axis, angle), turn);
  if (hasShape) return scale.xzy * turned(turnedAbout(grown, vec3(0.0, -1.0, 0.0), angle), turn);
  if (inWorldSpace) return turnedAbout(scale * grown, axis, angle);
  return turned(scale * turnedAbout(grown, axis, angle), turn);
}

void finish(vec3 centre) {
  gl_Position = u_Projection * u_View * vec4(centre, 1.0);
}
`;

const DEPTH = '  gl_Position.z = gl_Position.z * 2.0 - gl_Position.w;\n';
const HIDDEN = '  gl_Position = vec4(2.0, 2.0, 2.0, 1.0);\n';

/** Flat particles in all their ways of facing the eye, and meshes of four corners. */
export const NewParticleVS = /* glsl */ `
attribute vec4 a_CoordinateStredBillboard, a_ShapePositionStartLifeTime, a_DirectionTime, a_StartColor, a_StartSizeShape,
  a_StartrotateOpen3rotate, a_GravityStartSpeed, a_Random0, a_Random1, a_SimWorldPosTexureIndex,
  a_SimulationWorldRotation, a_SpaceSModeMeshTypeIndex;
attribute vec3 a_MeshPosition;
${TABLES}
${EVALUATION}
vec3 facingEye(vec3 scale) {
  vec3 side = normalize(cross(u_CameraDirection, normalize(u_CameraUp)));
  vec3 up = normalize(cross(side, u_CameraDirection));
  vec2 corner = a_MeshPosition.xy * sizeOverLife(a_StartSizeShape.xyz).xy;
  vec3 start = a_StartrotateOpen3rotate.xyz;
  float added = rotationOverLife(u_opens[system * 5 + 3]).z;
  if (a_StartrotateOpen3rotate.w > 0.5) {
    return scale * turnedBy(corner.x * side + corner.y * up, vec3(start.xy, start.z - added));
  }
  corner = turned2(corner, start.x + added);
  return scale * (corner.x * side + corner.y * up);
}
/** Stretched along its direction of flight, behind its centre. */
vec3 stretched(Motion m, vec3 scale) {
  float speed = length(m.speed);
  vec3 up = speed > 0.0 ? m.speed / speed : vec3(0.0, 1.0, 0.0);
  vec3 side = normalize(cross(normalize(m.centre - u_CameraPos), up)) * scale;
  up *= abs(scale.x);
  vec2 size = sizeOverLife(a_StartSizeShape.xyz).xy, corner = vec2(a_MeshPosition.y, -a_MeshPosition.x);
  corner.y -= abs(corner.y);
  float longer = a_CoordinateStredBillboard.z, faster = a_CoordinateStredBillboard.w;
  return sign(scale.x) * (sign(longer) * size.x * corner.x * side + (speed * faster + size.y * longer) * corner.y * up);
}
vec3 lying(vec3 scale, vec3 side, vec3 up) {
  float added = rotationOverLife(u_opens[system * 5 + 3]).z;
  vec2 corner = turned2(a_MeshPosition.xy, a_StartrotateOpen3rotate.x + added) * cos(0.785398163397448);
  corner *= sizeOverLife(a_StartSizeShape.xyz).xy;
  return scale * (corner.x * side + corner.y * up);
}
void main() {
  if (begin()) {
    v_Color = colorOverLife(a_StartColor);
    Motion m = computeParticlePosition();
    vec3 scale = u_SizeScale[system].xzy;
    float mode = a_SpaceSModeMeshTypeIndex.z;
    if (mode < 0.5) m.centre += facingEye(scale);
    else if (mode < 1.5) m.centre += stretched(m, scale);
    else if (mode < 2.5) m.centre += lying(scale, vec3(-1.0, 0.0, 0.0), vec3(0.0, 0.0, 1.0));
    else if (mode < 3.5) {
      vec3 up = vec3(0.0, 1.0, 0.0);
      m.centre += lying(scale, normalize(cross(u_CameraDirection, up)), up);
    } else m.centre += meshCorner(a_MeshPosition, m.turn);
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

export const NewParticleFS = /* glsl */ `
varying vec4 v_Color;
varying vec3 v_TextureCoordinate;
uniform sampler2D u_texture;
uniform vec4 u_Tintcolor;
void main() { gl_FragColor = texture2D(u_texture, v_TextureCoordinate.xy) * u_Tintcolor * 2.0 * v_Color; }`;
