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

type Place = readonly [x: number, y: number, z: number];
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
  /** Another face than the calm one: a picture. */
  face?: string;
  /** Joints turned otherwise than in the move, as quaternions, and where the hips are. */
  bones?: Record<string, [number, number, number, number]>;
  hips?: Place;
  /** Lies in this hand of the first figure; `at` is then seen from its grip. */
  held?: 'gripL' | 'gripR';
}
/** Shares of the picture's size, from its upper left corner. */
type Spot = [x: number, y: number];

export interface Finish {
  /** How far the painted distance is out of focus, as a share of the height. */
  soft?: number;
  /** Shafts of light from a spot: colour, strength, direction and width in degrees (90 is down). */
  rays?: { from: Spot; colour: string; strength?: number; towards?: number; wide?: number }[];
  /** A haze of light around a spot. */
  halo?: { at: Spot; colour: string; size: number; strength?: number }[];
  /** Stars with four points. */
  glints?: { at: Spot; size: number; colour?: string }[];
  /** Motes, sparks or snow in the air. */
  motes?: { colour: string; count: number; size?: number };
  /** Things right before the camera, dark and out of focus: they frame the picture. */
  near?: { actors: Actor[]; tone: string; soft?: number };
  /** Where captions will stand: how far the shade reaches in from that side, and how dense it is. */
  calm?: { side: 'left' | 'right' | 'top' | 'bottom' | 'middle'; reach: number; colour: string; strength?: number }[];
  /** How dark the corners get. */
  corners?: number;
  /** Streaks of speed behind whoever is shown. */
  streaks?: { colours: string[]; lean?: number };
  /** How far everything is out of focus, as a share of the height: for grounds behind a hero. */
  blur?: number;
  /** Strength of colours and contrast; 1 leaves them alone. */
  grade?: [saturate: number, contrast: number, brighten?: number];
  /** A thin bright edge with cut corners, for cards: its colour. */
  edge?: string;
  /** Sides at which the picture runs out into nothing. */
  fades?: ('left' | 'right' | 'top' | 'bottom')[];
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
  /** lamps near by: place, colour, reach in metres, strength */
  lamps?: [at: Place, colour: string, reach: number, strength?: number][];
  /** the last strokes of the brush */
  finish?: Finish;
  effects?: { name: string; race: keyof typeof TINT; at: Place; age: number; size?: number }[];
  /** `on` names a joint of the first figure that has it, from which both places are then measured. */
  camera: { from: Place; look: Place; fov: number; on?: string };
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
  if (actor.face) {
    const face = await new T.TextureLoader().loadAsync(actor.face);
    face.flipY = false;
    body.traverse((o) => {
      const mesh = o as T.Mesh;
      const old = mesh.material as T.MeshStandardMaterial | undefined;
      if (!old?.map) return;
      face.colorSpace = old.map.colorSpace;
      mesh.material = old.clone();
      (mesh.material as T.MeshStandardMaterial).map = face;
    });
  }
  const look = dress(body, mood, true, actor.shadow ?? true);
  const pivot = new T.Group();
  pivot.position.set(...actor.at);
  const [forward, aside] = (actor.lean ?? [0, 0]).map(T.MathUtils.degToRad);
  pivot.rotation.set(forward, T.MathUtils.degToRad(actor.turn ?? 0), aside, 'YXZ');
  pivot.scale.setScalar(actor.size ?? 1);
  pivot.add(body);
  const grip = actor.held && scene.getObjectByName(actor.held);
  if (grip) {
    // resting arms slant outwards, and what is held points forward
    const hand = new T.Group();
    hand.rotation.set(Math.PI / 2, 0, (actor.held === 'gripL' ? Math.PI : -Math.PI) / 4, 'ZXY');
    hand.add(pivot);
    grip.add(hand);
  } else scene.add(pivot);
  const clip = source.animations.find((a) => a.name === (actor.clip ?? 'idle'));
  if (clip) {
    const mixer = new T.AnimationMixer(body);
    mixer.clipAction(clip).play();
    mixer.setTime(actor.time ?? 0);
  }
  for (const [name, angles] of Object.entries(actor.bones ?? {})) body.getObjectByName(name)?.quaternion.set(...angles);
  if (actor.hips) body.getObjectByName('hips')?.position.set(...actor.hips);
  return look;
}

const clear = (colour: string): string => `${colour.slice(0, 7)}00`;
const dense = (colour: string, strength: number): string =>
  colour.slice(0, 7) +
  Math.round(Math.min(1, strength) * 255)
    .toString(16)
    .padStart(2, '0');

/** Light that lies behind things is painted first, and once more, weaker, over them. */
function paintHalos(c: CanvasRenderingContext2D, f: Finish, behind: boolean): void {
  const { width: w, height: h } = c.canvas;
  c.save();
  c.globalCompositeOperation = 'screen';
  for (const { at, colour, size, strength = 0.8 } of f.halo ?? []) {
    const r = size * Math.max(w, h);
    const [x, y] = [at[0] * w, at[1] * h];
    const g = c.createRadialGradient(x, y, 0, x, y, r);
    const k = strength * (behind ? 1 : 0.35);
    g.addColorStop(0, dense(colour, k));
    g.addColorStop(0.35, dense(colour, k * 0.42));
    g.addColorStop(1, clear(colour));
    c.fillStyle = g;
    c.fillRect(0, 0, w, h);
  }
  c.restore();
}

/** Bands of light that run out to both sides. */
function paintStreaks(c: CanvasRenderingContext2D, { colours, lean = -14 }: NonNullable<Finish['streaks']>): void {
  const { width: w, height: h } = c.canvas;
  let seed = 91;
  const random = (): number => {
    seed = (Math.imul(seed, 1103515245) + 12345) & 0x7fffffff;
    return seed / 0x7fffffff;
  };
  c.save();
  c.translate(w / 2, h / 2);
  c.rotate((lean / 180) * Math.PI);
  for (let i = 0; i < 30; i++) {
    const broad = i < 10;
    const [y, thick] = [
      (random() - 0.5) * h * 0.86,
      broad ? h * (0.1 + random() * 0.16) : h * (0.01 + random() * 0.02),
    ];
    const [from, to] = broad ? [-w * 0.62, w * 0.62] : [-w * (0.2 + random() * 0.45), w * (0.1 + random() * 0.5)];
    const g = c.createLinearGradient(from, 0, to, 0);
    const colour = colours[Math.floor(random() * colours.length)];
    const k = broad ? 0.8 : 0.4 + random() * 0.6;
    g.addColorStop(0, clear(colour));
    g.addColorStop(0.3, dense(colour, k));
    g.addColorStop(0.72, dense(colour, k));
    g.addColorStop(1, clear(colour));
    c.fillStyle = g;
    c.beginPath();
    c.moveTo(from, y);
    c.quadraticCurveTo(0, y - thick, to, y);
    c.quadraticCurveTo(0, y + thick, from, y);
    c.fill();
  }
  c.restore();
}

/** The edge of a card, with the panels' cut corners; what lies outside goes. */
function paintEdge(c: CanvasRenderingContext2D, colour: string): void {
  const { width: w, height: h } = c.canvas;
  const cut = Math.min(w, h) * 0.09;
  const unit = Math.max(1, Math.min(w, h) / 190);
  const line = (m: number): void => {
    c.beginPath();
    c.moveTo(m + cut, m);
    for (const [x, y] of [
      [w - m - cut, m],
      [w - m, m + cut],
      [w - m, h - m - cut],
      [w - m - cut, h - m],
      [m + cut, h - m],
      [m, h - m - cut],
      [m, m + cut],
    ])
      c.lineTo(x, y);
    c.closePath();
  };
  c.save();
  c.globalCompositeOperation = 'destination-in';
  c.fillStyle = '#000000';
  line(unit);
  c.fill();
  c.globalCompositeOperation = 'source-atop';
  line(unit * 2);
  c.strokeStyle = dense(colour, 0.5);
  c.lineWidth = unit * 6;
  c.filter = `blur(${unit * 4}px)`;
  c.stroke();
  c.filter = 'none';
  const g = c.createLinearGradient(0, 0, w, h);
  for (const [at, k] of [
    [0, '#ffffff'],
    [0.3, colour],
    [0.6, dense(colour, 0.55)],
    [1, colour],
  ] as const)
    g.addColorStop(at, k);
  c.strokeStyle = g;
  c.lineWidth = unit * 2.2;
  c.stroke();
  c.restore();
}

function finish(c: CanvasRenderingContext2D, f: Finish): void {
  const { width: w, height: h } = c.canvas;
  if (f.grade || f.blur) {
    const copy = document.createElement('canvas');
    Object.assign(copy, { width: w, height: h });
    copy.getContext('2d')!.drawImage(c.canvas, 0, 0);
    const [saturate, contrast, brighten = 1] = f.grade ?? [1, 1];
    const blur = (f.blur ?? 0) * h;
    c.clearRect(0, 0, w, h);
    c.filter = `blur(${blur}px) saturate(${saturate}) contrast(${contrast}) brightness(${brighten})`;
    // a little larger, or the edges would run out
    c.drawImage(copy, -blur * 2, -blur * 2, w + blur * 4, h + blur * 4);
    c.filter = 'none';
  }
  let seed = w * 31 + h;
  const random = (): number => {
    seed = (Math.imul(seed, 1103515245) + 12345) & 0x7fffffff;
    return seed / 0x7fffffff;
  };
  paintHalos(c, f, false);
  c.save();
  c.globalCompositeOperation = 'screen';
  for (const { from, colour, strength = 0.5, towards = 90, wide = 50 } of f.rays ?? []) {
    const [x, y] = [from[0] * w, from[1] * h];
    const far = Math.hypot(w, h);
    const g = c.createRadialGradient(x, y, 0, x, y, far * 0.9);
    g.addColorStop(0, dense(colour, strength));
    g.addColorStop(0.5, dense(colour, strength * 0.35));
    g.addColorStop(1, clear(colour));
    c.fillStyle = g;
    c.filter = `blur(${h * 0.008 + 2}px)`;
    for (let i = 0; i < 9; i++) {
      const a = ((towards + (random() - 0.5) * wide) / 180) * Math.PI;
      const half = ((0.6 + random() * 3) / 180) * Math.PI;
      c.globalAlpha = 0.3 + random() * 0.5;
      c.beginPath();
      c.moveTo(x, y);
      c.lineTo(x + Math.cos(a - half) * far, y + Math.sin(a - half) * far);
      c.lineTo(x + Math.cos(a + half) * far, y + Math.sin(a + half) * far);
      c.fill();
    }
    c.filter = 'none';
  }
  c.globalAlpha = 1;
  for (const { at, size, colour = '#bfe8ff' } of f.glints ?? []) {
    const [x, y, r] = [at[0] * w, at[1] * h, size * Math.max(w, h)];
    const g = c.createRadialGradient(x, y, 0, x, y, r);
    g.addColorStop(0, '#ffffff');
    g.addColorStop(0.25, dense(colour, 0.9));
    g.addColorStop(1, clear(colour));
    c.fillStyle = g;
    for (const [long, turn] of [
      [1, 0],
      [0.5, Math.PI / 4],
    ]) {
      c.beginPath();
      for (let i = 0; i <= 8; i++) {
        const a = (i / 8) * Math.PI * 2 + turn;
        const far = (i % 2 ? 0.07 : 1) * r * long;
        c.lineTo(x + Math.sin(a) * far, y - Math.cos(a) * far);
      }
      c.fill();
    }
  }
  if (f.motes) {
    const { colour, count, size = 1 } = f.motes;
    const unit = Math.sqrt(w * h) / 260;
    for (let i = 0; i < count; i++) {
      const [x, y, r] = [random() * w, random() * h, unit * size * (0.5 + random() ** 3 * 2.6)];
      const g = c.createRadialGradient(x, y, 0, x, y, r * 2.4);
      const k = 0.25 + random() * 0.75;
      g.addColorStop(0, dense('#ffffff', k));
      g.addColorStop(0.3, dense(colour, k * 0.8));
      g.addColorStop(1, clear(colour));
      c.fillStyle = g;
      c.fillRect(x - r * 3, y - r * 3, r * 6, r * 6);
    }
  }
  c.restore();
  for (const { side, reach, colour, strength = 0.85 } of f.calm ?? []) {
    if (side === 'middle') {
      const g = c.createLinearGradient(w * (0.5 - reach / 2), 0, w * (0.5 + reach / 2), 0);
      for (const [at, k] of [
        [0, 0],
        [0.22, 0.8],
        [0.5, 1],
        [0.78, 0.8],
        [1, 0],
      ])
        g.addColorStop(at, dense(colour, strength * k));
      c.fillStyle = g;
      c.fillRect(0, 0, w, h);
      continue;
    }
    const lies = side === 'left' || side === 'right';
    const from = side === 'left' || side === 'top' ? 0 : lies ? w : h;
    const to = from ? from * (1 - reach) : reach * (lies ? w : h);
    const g = lies ? c.createLinearGradient(from, 0, to, 0) : c.createLinearGradient(0, from, 0, to);
    g.addColorStop(0, dense(colour, strength));
    g.addColorStop(0.45, dense(colour, strength * 0.78));
    g.addColorStop(1, clear(colour));
    c.fillStyle = g;
    c.fillRect(0, 0, w, h);
  }
  if (f.corners) {
    const g = c.createRadialGradient(w / 2, h * 0.46, Math.min(w, h) * 0.36, w / 2, h / 2, Math.hypot(w, h) * 0.56);
    g.addColorStop(0, '#0a061c00');
    g.addColorStop(1, dense('#0a061c', f.corners));
    c.fillStyle = g;
    c.fillRect(0, 0, w, h);
  }
  if (f.edge) paintEdge(c, f.edge);
  c.globalCompositeOperation = 'destination-out';
  for (const side of f.fades ?? []) {
    const lies = side === 'left' || side === 'right';
    const from = side === 'left' || side === 'top' ? 0 : lies ? w : h;
    const to = from ? from * 0.78 : (lies ? w : h) * 0.22;
    const g = lies ? c.createLinearGradient(from, 0, to, 0) : c.createLinearGradient(0, from, 0, to);
    g.addColorStop(0, '#000000ff');
    g.addColorStop(1, '#00000000');
    c.fillStyle = g;
    c.fillRect(0, 0, w, h);
  }
  c.globalCompositeOperation = 'source-over';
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
  for (const [i, [at, colour, reach, strength = 1]] of (s.lamps ?? []).entries()) {
    mood.uniforms.uLampAt.value[i].set(...at);
    const { r, g, b } = new T.Color(colour).multiplyScalar(strength);
    mood.uniforms.uLamp.value[i].set(r, g, b, reach);
  }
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
  const joint = s.camera.on && scene.getObjectByName(s.camera.on);
  const from = joint ? joint.getWorldPosition(new T.Vector3()) : new T.Vector3();
  camera.position.set(...s.camera.from).add(from);
  camera.lookAt(new T.Vector3(...s.camera.look).add(from));
  renderer.setPixelRatio(2);
  renderer.setSize(s.width, s.height, true);
  const out = document.createElement('canvas');
  out.width = s.width;
  out.height = s.height;
  const c = out.getContext('2d')!;
  c.imageSmoothingQuality = 'high';
  const f = s.finish ?? {};
  if (s.back) {
    if (f.soft) c.filter = `blur(${f.soft * s.height}px)`;
    const edge = (f.soft ?? 0) * s.height * 2;
    const back = await createImageBitmap(await (await fetch(s.back)).blob());
    c.drawImage(back, -edge, -edge, s.width + edge * 2, s.height + edge * 2);
    c.filter = 'none';
  }
  if (f.streaks) paintStreaks(c, f.streaks);
  paintHalos(c, f, true);
  renderer.render(scene, camera);
  c.drawImage(renderer.domElement, 0, 0, s.width, s.height);
  // light spilling from what glows; it is blurred, so a coarse picture will do
  renderer.setPixelRatio(0.5);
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
  c.filter = 'none';
  c.globalAlpha = 1;
  c.globalCompositeOperation = 'source-over';
  renderer.setPixelRatio(1);
  if (f.near) {
    const front = new T.Scene();
    front.fog = new T.Fog('#000000', 500, 600);
    const dark = new Mood();
    dark.uniforms.uKey.value.set(f.near.tone);
    dark.uniforms.uShade.value.set(f.near.tone).multiplyScalar(0.5);
    dark.uniforms.uRim.value.copy(uRim.value).multiplyScalar(0.5);
    dark.uniforms.uRimDir.value.copy(uRimDir.value);
    for (const actor of f.near.actors) await stand({ ...actor, shadow: false }, dark, front);
    renderer.render(front, camera);
    c.filter = `blur(${(f.near.soft ?? 0.012) * s.height}px)`;
    c.drawImage(renderer.domElement, 0, 0, s.width, s.height);
    c.filter = 'none';
  }
  finish(c, f);
  return out.toDataURL(s.type ?? 'image/png', 0.9);
}
Object.assign(window, { shoot });
