/**
 * The page that takes pictures of whole scenes: ground, distance, figures, effects and light that spills over.
 * It runs in a headless browser during the build and uses the same surfaces as the game.
 */
import * as T from 'three';
import { MeshoptDecoder } from 'three/addons/libs/meshopt_decoder.module.js';
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { clone } from 'three/addons/utils/SkeletonUtils.js';
import { effects, TINT } from '../fx/effects';
import { EffectPlayer } from '../fx/player';
import { dress, type Figure3D, Mood } from '../look/toon';
import { onlyLight } from './onlyLight';

const loader = new GLTFLoader().setMeshoptDecoder(MeshoptDecoder);
const renderer = new T.WebGLRenderer({ antialias: true, alpha: true, stencil: true, preserveDrawingBuffer: true });
renderer.setClearColor(0, 0);
document.body.appendChild(renderer.domElement);

type Place = [x: number, y: number, z: number];
export interface Actor {
  url: string;
  at: Place;
  /** degrees around the upright axis; then leaning forward and sideways */
  turn?: number;
  lean?: [number, number];
  clip?: string;
  time?: number;
  size?: number;
  shadow?: boolean;
}
export interface SceneShot {
  width: number;
  height: number;
  /** a tile of ground, and how many tiles of it lie one behind the other */
  ground?: { url: string; length: number; from: number; to: number };
  /** painted behind everything */
  back?: string;
  air: { fog: string; key: string; shade: string; rim: string };
  light?: Place;
  fog?: [near: number, far: number];
  actors: Actor[];
  effects?: { name: string; race: keyof typeof TINT; at: Place; age: number; size?: number }[];
  camera: { from: Place; look: Place; fov: number };
  type?: 'image/png' | 'image/webp';
}

const models = new Map<string, Promise<GLTF>>();
function model(url: string): Promise<GLTF> {
  let loaded = models.get(url);
  if (!loaded) models.set(url, (loaded = loader.loadAsync(url)));
  return loaded;
}

async function stand(actor: Actor, mood: Mood, scene: T.Scene): Promise<Figure3D> {
  const source = await model(actor.url);
  const body = clone(source.scene); // a copy, so that each gets a look of its own
  const look = dress(body, mood, true, actor.shadow ?? true);
  const pivot = new T.Group();
  pivot.position.set(...actor.at);
  const [forward, aside] = (actor.lean ?? [0, 0]).map(T.MathUtils.degToRad);
  pivot.rotation.set(forward, T.MathUtils.degToRad(actor.turn ?? 0), aside, 'YXZ');
  pivot.scale.setScalar(actor.size ?? 1);
  pivot.add(body);
  scene.add(pivot);
  const mixer = new T.AnimationMixer(body);
  mixer.clipAction(source.animations.find((a) => a.name === (actor.clip ?? 'idle'))!).play();
  mixer.setTime(actor.time ?? 0);
  return look;
}

async function shoot(s: SceneShot): Promise<string> {
  const scene = new T.Scene();
  const mood = new Mood();
  const { uKey, uShade, uRim, uLight, uRimDir } = mood.uniforms;
  uKey.value.set(s.air.key).multiplyScalar(1.12);
  uShade.value.set(s.air.shade);
  uRim.value.set(s.air.rim);
  uLight.value.set(...(s.light ?? [0.5, 0.9, 0.35])).normalize();
  uRimDir.value.set(-0.5, 0.4, -0.75).normalize();
  const fog = new T.Fog(s.air.fog, ...(s.fog ?? [17, 46]));
  scene.fog = fog;
  const looks: Figure3D[] = [];
  if (s.ground) {
    const { url, length, from, to } = s.ground;
    const tile = (await model(url)).scene;
    looks.push(dress(tile, mood, false));
    for (let i = from; i <= to; i++) {
      const next = tile.clone();
      next.position.z = i * length;
      scene.add(next);
    }
  }
  for (const actor of s.actors) looks.push(await stand(actor, mood, scene));

  const sheet = await new T.TextureLoader().loadAsync('/sheet.png');
  sheet.colorSpace = T.NoColorSpace;
  const player = new EffectPlayer(sheet);
  scene.add(...player.meshes);
  for (const e of s.effects ?? []) {
    player.play(effects(TINT[e.race])[e.name], new T.Vector3(...e.at), 0, e.size ?? 1, 10 - e.age);
  }
  player.update(10);

  const camera = new T.PerspectiveCamera(s.camera.fov, s.width / s.height, 0.1, 200);
  camera.position.set(...s.camera.from);
  camera.lookAt(...s.camera.look);
  renderer.setPixelRatio(2);
  renderer.setSize(s.width, s.height, true);
  const out = document.createElement('canvas');
  out.width = s.width;
  out.height = s.height;
  const c = out.getContext('2d')!;
  c.imageSmoothingQuality = 'high';
  if (s.back) c.drawImage(await createImageBitmap(await (await fetch(s.back)).blob()), 0, 0, s.width, s.height);
  renderer.render(scene, camera);
  c.drawImage(renderer.domElement, 0, 0, s.width, s.height);
  // light spilling from what glows
  fog.color.set(0);
  for (const look of looks) look.glowOnly(true);
  renderer.render(scene, camera);
  for (const look of looks) look.glowOnly(false);
  const glow = onlyLight(renderer.domElement, s.width, s.height);
  c.globalCompositeOperation = 'lighter';
  for (const [radius, strength] of [
    [0.006, 0.5],
    [0.03, 0.45],
  ]) {
    c.filter = `blur(${radius * s.height}px)`;
    c.globalAlpha = strength;
    c.drawImage(glow, 0, 0, s.width, s.height);
  }
  return out.toDataURL(s.type ?? 'image/png', 0.9);
}
Object.assign(window, { shoot });
