/**
 * The page that takes pictures of figures. It runs in a headless browser during the build and uses
 * the same surfaces as the game, so that interface and battle agree.
 */
import * as T from 'three';
import { MeshoptDecoder } from 'three/addons/libs/meshopt_decoder.module.js';
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { dress, type Figure3D, Mood } from '../look/toon';
import { backdrop, type Race } from './backdrop';
import { onlyLight } from './onlyLight';

const loader = new GLTFLoader().setMeshoptDecoder(MeshoptDecoder);
const renderer = new T.WebGLRenderer({
  antialias: true,
  alpha: true,
  preserveDrawingBuffer: true,
  premultipliedAlpha: true,
});
renderer.setClearColor(0, 0);
document.body.appendChild(renderer.domElement);
document.body.style.margin = '0';

export interface Shot {
  url: string;
  width: number;
  height: number;
  /** clip and moment */
  clip?: string;
  time?: number;
  /** degrees the figure is turned by */
  turn?: number;
  /** head and shoulders, down to the thighs, or everything */
  frame?: 'avatar' | 'card' | 'full';
  /** free camera instead of a frame */
  look?: [number, number, number];
  from?: [number, number, number];
  fov?: number;
  /** how high the camera stands, as a share of its distance */
  rise?: number;
  /** whose surroundings are painted behind, and whose light falls on the figure */
  race?: Race;
  light?: Race;
  /** plain colour behind, or clear when neither this nor a race is given */
  back?: string;
  type?: 'image/png' | 'image/webp';
  quality?: number;
}

const LIGHT: Record<Race, { rim: string; shade: string; key: string }> = {
  human: { rim: '#6ab8ff', shade: '#7d80b8', key: '#fff4e6' },
  psionic: { rim: '#d68aff', shade: '#8474bc', key: '#fbf0ff' },
  machine: { rim: '#5affd8', shade: '#6f88a8', key: '#f4fbff' },
  god: { rim: '#ffe27a', shade: '#a08aa0', key: '#fff6dc' },
  demon: { rim: '#ff7a4a', shade: '#8a6a94', key: '#fff0e4' },
};

const cache = new Map<string, { g: GLTF; figure: Figure3D; mood: Mood }>();

async function open(url: string): Promise<{ g: GLTF; figure: Figure3D; mood: Mood }> {
  let e = cache.get(url);
  if (!e) {
    const g = await loader.loadAsync(url);
    const mood = new Mood();
    e = { g, figure: dress(g.scene, mood), mood };
    cache.clear();
    cache.set(url, e);
  }
  return e;
}

/** Where the joints of the figure are on the last picture. */
const joints: Record<string, [x: number, y: number]> = {};

async function shoot(s: Shot): Promise<string> {
  const { g, figure, mood } = await open(s.url);
  const scene = new T.Scene();
  const pivot = new T.Group();
  // ships are handsomer from the side
  const turn = s.frame && g.scene.getObjectByName('gun') ? 42 : (s.turn ?? 0);
  pivot.rotation.y = (turn * Math.PI) / 180;
  pivot.add(g.scene);
  scene.add(pivot);
  const mixer = new T.AnimationMixer(g.scene);
  if (s.clip) {
    const clip = g.animations.find((a) => a.name === s.clip);
    if (!clip) throw new Error(`no clip ${s.clip}`);
    mixer.clipAction(clip).play();
    mixer.setTime(s.time ?? 0);
  }
  scene.updateMatrixWorld(true);
  const light = s.light ?? s.race;
  if (light) {
    const l = LIGHT[light];
    mood.uniforms.uRim.value.set(l.rim).multiplyScalar(1.25);
    mood.uniforms.uShade.value.set(l.shade);
    mood.uniforms.uKey.value.set(l.key).multiplyScalar(1.12);
    mood.uniforms.uRimDir.value.set(-0.8, 0.35, -0.45).normalize();
  }
  const cam = new T.PerspectiveCamera(s.fov ?? 20, s.width / s.height, 0.1, 100);
  if (s.frame) {
    const box = new T.Box3();
    g.scene.traverse((o) => {
      const m = o as T.SkinnedMesh;
      if (!m.isSkinnedMesh) return;
      m.computeBoundingBox();
      box.union(m.boundingBox!.clone().applyMatrix4(m.matrixWorld));
    });
    const head = g.scene.getObjectByName('head'),
      eye = new T.Vector3();
    const size = box.getSize(new T.Vector3());
    if (head) head.getWorldPosition(eye);
    else eye.set(0, box.min.y + size.y * 0.55, 0);
    const crown = Math.min(box.max.y - eye.y, 0.72);
    let span: number, mid: T.Vector3;
    if (!head) {
      span = Math.max(size.y, size.x * (s.height / s.width)) * (s.frame === 'avatar' ? 0.86 : 1.08);
      mid = box.getCenter(new T.Vector3());
    } else if (s.frame === 'avatar') {
      span = 0.5 + Math.min(crown, 0.62) * 0.52;
      mid = new T.Vector3(eye.x, eye.y + 0.1 + Math.min(crown, 0.62) * 0.16, eye.z);
    } else if (s.frame === 'card') {
      span = 1.14 + crown * 0.5;
      mid = new T.Vector3(eye.x * 0.7, eye.y - 0.2 + crown * 0.2, 0);
    } else {
      const top = Math.min(box.max.y, eye.y + 1.0),
        low = Math.min(0, box.min.y);
      span = Math.max((top - low) * 1.1, Math.min(size.x, 2.1) * 0.82 * (s.height / s.width));
      mid = new T.Vector3((box.min.x + box.max.x) * 0.22, (top + low) / 2, 0);
      if (!s.race) {
        // to be cut out: nothing may touch the edge
        span = Math.max(size.y, size.x * (s.height / s.width)) * 1.25;
        box.getCenter(mid);
      }
    }
    const [l, r] = ['armL', 'armR'].map((n) => g.scene.getObjectByName(n)?.getWorldPosition(new T.Vector3()));
    if (l && r) {
      // broad shoulders need room
      const wide = l.distanceTo(r);
      if (s.frame === 'avatar') span = Math.max(span, wide * 1.35);
      if (s.frame === 'card') span = Math.max(span, (wide + 0.26) * 1.2 * (s.height / s.width));
    }
    const far = span / 2 / Math.tan((cam.fov * Math.PI) / 360);
    // things without a face are seen a little from above
    cam.position.set(mid.x, mid.y + far * (!head ? 0.3 : (s.rise ?? 0.04)), mid.z + far);
    cam.lookAt(mid);
  } else {
    cam.position.set(...(s.from ?? [0, 1.5, 5]));
    cam.lookAt(...(s.look ?? [0, 0.8, 0]));
  }
  cam.updateMatrixWorld();
  for (const name in joints) delete joints[name];
  g.scene.traverse((o) => {
    const seen = o.getWorldPosition(new T.Vector3()).project(cam);
    joints[o.name] = [(seen.x * 0.5 + 0.5) * s.width, (0.5 - seen.y * 0.5) * s.height];
  });
  renderer.setPixelRatio(2);
  renderer.setSize(s.width, s.height, true);
  const out = document.createElement('canvas');
  out.width = s.width;
  out.height = s.height;
  const c = out.getContext('2d')!;
  c.imageSmoothingQuality = 'high';
  if (s.race) backdrop(c, s.race, s.frame ?? 'full');
  else if (s.back) {
    c.fillStyle = s.back;
    c.fillRect(0, 0, s.width, s.height);
  }
  renderer.render(scene, cam);
  c.drawImage(renderer.domElement, 0, 0, s.width, s.height);
  // light spilling from glowing parts
  figure.glowOnly(true);
  renderer.render(scene, cam);
  figure.glowOnly(false);
  const glow = onlyLight(renderer.domElement, s.width, s.height);
  c.globalCompositeOperation = 'lighter';
  for (const [r, a] of [
    [0.012, 0.55],
    [0.045, 0.5],
  ]) {
    c.filter = `blur(${Math.max(1, r * s.height)}px)`;
    c.globalAlpha = a;
    c.drawImage(glow, 0, 0, s.width, s.height);
  }
  c.filter = 'none';
  c.globalAlpha = 1;
  c.globalCompositeOperation = 'source-over';
  mixer.stopAllAction();
  return out.toDataURL(s.type ?? 'image/webp', s.quality ?? 0.86);
}

Object.assign(window, { shoot, joints });
