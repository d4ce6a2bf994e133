/** Our figures built with three.js' own parts: its bones, its mixer, and three passes over the same triangles. */
import * as T from 'three';
import type { AnimationClip } from '#engine/world/animation/AnimationClip';
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import type { Mesh } from '#engine/world/drawing/Mesh';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';

/**
 * What three.js gets of each vertex, and how many numbers that takes. Its shader chunks look for
 * these names, except for `color`, which `VERTEX` declares itself with four parts.
 */
const NAMES: [usage: number, name: string, size: number][] = [
  [VertexMesh.MESH_POSITION0, 'position', 3],
  [VertexMesh.MESH_NORMAL0, 'normal', 3],
  [VertexMesh.MESH_COLOR0, 'color', 4],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 'uv', 2],
  [VertexMesh.MESH_BLENDINDICES0, 'skinIndex', 4],
  [VertexMesh.MESH_BLENDWEIGHT0, 'skinWeight', 4],
];

/**
 * One geometry for each mesh object, so that the three passes and all figures of a model share the
 * same buffers.
 */
const geometries = new Map<Mesh, T.BufferGeometry>();
function geometryOf(mesh: Mesh): T.BufferGeometry {
  let geometry = geometries.get(mesh);
  if (geometry) return geometry;
  geometries.set(mesh, (geometry = new T.BufferGeometry()));
  const { data, vertexDeclaration } = mesh._vertexBuffer;
  for (const [usage, name, size] of NAMES) {
    const values = vertexDeclaration.read(data, usage);
    // An attribute that the mesh doesn't have is left out.
    if (values) geometry.setAttribute(name, new T.BufferAttribute(values, size));
  }
  return geometry.setIndex(new T.BufferAttribute(mesh._indexBuffer.data, 1));
}

const clips = new Map<AnimationClip, T.AnimationClip>();
function clipOf(clip: AnimationClip): T.AnimationClip {
  let found = clips.get(clip);
  if (found) return found;
  const tracks: T.KeyframeTrack[] = [];
  for (const { type, ownerPath, times, values } of clip._nodes) {
    // Only the end of the path is used: three.js looks for a bone of that name below the mixer's
    // root, so names have to be unique within a model.
    const bone = ownerPath.at(-1)!;
    // Rotations need their own track, which turns from one quaternion to the next; a vector track
    // would blend the four numbers separately.
    const Track = type === KeyframeType.Rotation ? T.QuaternionKeyframeTrack : T.VectorKeyframeTrack;
    // Any other type finds nothing here and becomes `scale` below.
    const property = { [KeyframeType.Rotation]: 'quaternion', [KeyframeType.Position]: 'position' }[type as 1 | 2];
    tracks.push(new Track(`${bone}.${property ?? 'scale'}`, times as never, values as never));
  }
  clips.set(clip, (found = new T.AnimationClip(clip.name, clip._duration, tracks)));
  return found;
}

/**
 * three.js' chunks move the vertex and its normal with the bones; the passes differ by what
 * follows. `OUTLINE` swells the body by 0.004 along its normals. `SHADOW` presses it flat on the
 * ground: a point at height 2 lands at height 0, moved by -0.94 in x and -1.34 in z.
 */
const VERTEX = /* glsl */ `
#include <common>
#include <skinning_pars_vertex>
attribute vec4 color;
varying vec3 vNormal2;
varying vec4 vColor2;
void main() {
  vColor2 = color;
  #include <beginnormal_vertex>
  #include <skinbase_vertex>
  #include <skinnormal_vertex>
  #include <begin_vertex>
  #include <skinning_vertex>
  vNormal2 = normalize(normalMatrix * objectNormal);
  #ifdef OUTLINE
    transformed += objectNormal * 0.004;
  #endif
  vec4 world = modelMatrix * vec4(transformed, 1.0);
  #ifdef SHADOW
    world.xz -= vec2(0.47, 0.67) * world.y;
    world.y = 0.0;
  #endif
  gl_Position = projectionMatrix * viewMatrix * world;
}`;
/**
 * Two tones without a gradient: `step` gives 1 where the normal faces `uLight`, which keeps the
 * full colour, and 0 elsewhere, which multiplies it by `uShade`. The normal is in the camera's
 * space, so the light stays fixed to the view.
 */
const FRAGMENT = /* glsl */ `
uniform vec3 uLight, uShade;
uniform float uFlash;
varying vec3 vNormal2;
varying vec4 vColor2;
void main() {
  #ifdef SHADOW
    gl_FragColor = vec4(0.0, 0.0, 0.0, 0.3);
  #else
    gl_FragColor = vec4(mix(vColor2.rgb * mix(uShade, vec3(1.0), step(0.0, dot(vNormal2, uLight))), vec3(1.0), uFlash), 1.0);
  #endif
}`;

function material(as: '' | 'OUTLINE' | 'SHADOW'): T.ShaderMaterial {
  const made = new T.ShaderMaterial({
    vertexShader: VERTEX,
    fragmentShader: FRAGMENT,
    defines: as ? { [as]: 1 } : {},
    uniforms: {
      uLight: { value: new T.Vector3(0.4, 0.8, 0.5) },
      uShade: { value: new T.Vector3(0.5, 0.5, 0.7) },
      uFlash: { value: 0 },
    },
  });
  // With only the back faces drawn, the swollen body shows just around the edge of the real one.
  if (as === 'OUTLINE') made.side = T.BackSide;
  if (as === 'SHADOW') {
    // A pixel is darkened only while its stencil is 0, and is then counted up. Where parts of the
    // flattened body overlap, the shadow therefore stays at 0.3 instead of growing darker.
    Object.assign(made, { transparent: true, depthWrite: false, stencilWrite: true, stencilRef: 0 });
    Object.assign(made, { stencilFunc: T.EqualStencilFunc, stencilZPass: T.IncrementStencilOp });
  }
  return made;
}
/** Figures that look the same share their materials, as in our own renderer. */
const PASSES = [material(''), material('OUTLINE'), material('SHADOW')];

/**
 * Copies a node and all below it as bones, with their local transforms. `found` collects them by
 * name for the skeleton; of two with the same name the later one stays.
 */
function bonesOf(sprite: Sprite3D, found: Map<string, T.Bone>): T.Bone {
  const bone = new T.Bone();
  bone.name = sprite.name;
  bone.position.copy(sprite.transform.localPosition);
  bone.quaternion.copy(sprite.transform.localRotation);
  bone.scale.copy(sprite.transform.localScale);
  found.set(sprite.name, bone);
  for (let i = 0; i < sprite.numChildren; i++) bone.add(bonesOf(sprite.getChildAt(i)!, found));
  return bone;
}

/** `skeleton` is the root bone of our own model. */
export function threeFigure(mesh: Mesh, skeleton: Sprite3D, clip: AnimationClip, start: number): ThreeFigure {
  const body = new T.Group();
  const bones = new Map<string, T.Bone>();
  body.add(bonesOf(skeleton, bones));
  // `skinIndex` counts in the mesh's own order of bones, not in that of the tree, and every name
  // has to be found.
  const order = mesh.boneNames.map((name) => bones.get(name)!);
  const shared = new T.Skeleton(order, mesh.inverseBindPoses);
  for (const pass of PASSES) {
    const skin = new T.SkinnedMesh(geometryOf(mesh), pass);
    skin.frustumCulled = false;
    body.add(skin);
    // The matrix has to be given, even though it changes nothing: without it three.js would work
    // out the inverse bind poses anew and overwrite those of the mesh.
    skin.bind(shared, new T.Matrix4());
  }
  const mixer = new T.AnimationMixer(body);
  mixer.clipAction(clipOf(clip)).play();
  // Comes after `play`, as the mixer moves only active actions; it also puts the bones in their
  // first pose.
  mixer.setTime(start);
  return { body, mixer };
}

/**
 * Whoever holds the figure adds `body` to a scene and updates `mixer` with the seconds that pass.
 */
export interface ThreeFigure {
  body: T.Group;
  mixer: T.AnimationMixer;
}
