/** A battle as the game shows it: ground, skyline, ten fighters and effects. For trying out looks. */
import * as T from 'three';
import { MeshoptDecoder } from 'three/addons/libs/meshopt_decoder.module.js';
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { clone } from 'three/addons/utils/SkeletonUtils.js';
import { effects, TINT } from '../fx/effects';
import { EffectPlayer } from '../fx/player';
import { dress, Mood } from '../look/toon';
import { TILE } from '../maps/size';

const loader = new GLTFLoader().setMeshoptDecoder(MeshoptDecoder);
/**
 * One renderer serves every shot. The drawing buffer is preserved so that shoot can copy the
 * finished frame out of this canvas.
 */
const renderer = new T.WebGLRenderer({ antialias: true, stencil: true, preserveDrawingBuffer: true });
document.body.appendChild(renderer.domElement);
document.body.style.margin = '0';

export interface Fighter {
  url: string;
  x: number;
  z: number;
  /**
   * Degrees around the upright axis.
   */
  turn: number;
  clip: string;
  time: number;
  /**
   * Share of full health from 0 to 1; it directly scales the width of the bar.
   */
  hp: number;
  size?: number;
  flash?: number;
}
export interface Scene {
  ground: 'deck' | 'shrine';
  width: number;
  height: number;
  fighters: Fighter[];
  effects: {
    name: string;
    race: keyof typeof TINT;
    at: [number, number, number];
    turn?: number;
    /**
     * How long the effect has been running when the picture is taken, in the units of the player's
     * clock.
     */
    age: number;
    size?: number;
  }[];
  numbers?: { text: string; at: [number, number, number]; colour: string; size?: number }[];
  scroll?: number;
}
/** Models stay as loaded; every fighter is a copy that gets a look of its own. */
const models = new Map<string, Promise<GLTF>>();
/**
 * Stores the promise rather than the finished model, so a second request for the same address
 * joins a load that is still under way.
 */
function model(url: string): Promise<GLTF> {
  let m = models.get(url);
  if (!m) models.set(url, (m = loader.loadAsync(url)));
  return m;
}

const AIR = {
  deck: { fog: '#2a2f66', key: '#f4f4ff', shade: '#6f78b4', rim: '#7ad0ff' },
  shrine: { fog: '#d88a86', key: '#fff0d4', shade: '#a0789c', rim: '#ffd08a' },
};

async function shoot(s: Scene): Promise<string> {
  const scene = new T.Scene(),
    mood = new Mood(),
    air = AIR[s.ground];
  mood.uniforms.uKey.value.set(air.key).multiplyScalar(1.12);
  mood.uniforms.uShade.value.set(air.shade);
  mood.uniforms.uRim.value.set(air.rim);
  mood.uniforms.uLight.value.set(0.5, 0.9, 0.35).normalize();
  mood.uniforms.uRimDir.value.set(-0.5, 0.4, -0.75).normalize();
  scene.fog = new T.Fog(air.fog, 17, 46);
  scene.background = new T.Color(air.fog);
  const tile = await loader.loadAsync(`/maps/${s.ground}.glb`);
  dress(tile.scene, mood, false);
  // Five tiles lie in a row around the origin. The remainder keeps the shift under one tile
  // length, so a scroll of 1.25 lengths looks the same as one of 0.25.
  for (let i = -2; i <= 2; i++) {
    const t = tile.scene.clone();
    t.position.z = i * TILE.length + ((s.scroll ?? 0) % TILE.length);
    scene.add(t);
  }
  const sky = await new T.TextureLoader().loadAsync(`/maps/${s.ground}.webp`);
  sky.colorSpace = T.SRGBColorSpace;
  // The arc runs from 0.7π to 1.3π, so its middle points along negative z, straight away from the
  // camera. That middle lies about 54 units from the camera, past the fog's end at 46, so with fog
  // on it would show nothing but fog colour.
  const wall = new T.Mesh(
    new T.CylinderGeometry(42, 42, 17, 48, 1, true, Math.PI * 0.7, Math.PI * 0.6),
    new T.MeshBasicMaterial({ map: sky, side: T.BackSide, fog: false }),
  );
  wall.position.set(0, 5.2, 0);
  // Seen from inside the cylinder the picture would be mirrored; flipping x turns it round again.
  wall.scale.x = -1;
  scene.add(wall);
  const heads: { at: T.Vector3; f: Fighter }[] = [];
  for (const f of s.fighters) {
    const g = await model(f.url),
      body = clone(g.scene);
    const look = dress(body, mood, true, true);
    look.flash(f.flash ?? 0);
    const p = new T.Group();
    p.position.set(f.x, 0.02, f.z);
    p.rotation.y = (f.turn * Math.PI) / 180;
    p.scale.setScalar(f.size ?? 1);
    p.add(body);
    scene.add(p);
    const m = new T.AnimationMixer(body);
    // The clip must exist in the model under exactly this name.
    m.clipAction(g.animations.find((a) => a.name === f.clip)!).play();
    m.setTime(f.time);
    // Nothing has been rendered yet, so the world matrices must be brought up to date before the
    // box and the head are measured.
    p.updateMatrixWorld(true);
    const box = new T.Box3();
    body.traverse((o) => {
      if ((o as T.SkinnedMesh).isSkinnedMesh) {
        // For a skinned mesh this measures the vertices as the bones now hold them, so it has to
        // come after the mixer has set the pose.
        (o as T.SkinnedMesh).computeBoundingBox();
        box.union((o as T.SkinnedMesh).boundingBox!.clone().applyMatrix4(o.matrixWorld));
      }
    });
    const head = body.getObjectByName('head');
    // The bar keeps the fighter's own x and z, so a leaning pose does not carry it sideways. Only
    // its height follows the head, or the top of the box if there is no head joint.
    heads.push({
      at: new T.Vector3(
        f.x,
        head ? head.getWorldPosition(new T.Vector3()).y + 0.62 * (f.size ?? 1) : box.max.y + 0.12,
        f.z,
      ),
      f,
    });
  }
  const sheet = await new T.TextureLoader().loadAsync('/fx/sheet.png');
  // The sheet is sampled as plain numbers, without conversion from sRGB.
  sheet.colorSpace = T.NoColorSpace;
  const fx = new EffectPlayer(sheet);
  scene.add(...fx.meshes);
  // Each effect starts at 10 minus its age and the clock then jumps to 10, so an age of 0.3 starts
  // at 9.7 and is shown 0.3 into its run.
  for (const e of s.effects)
    fx.play(
      effects(TINT[e.race])[e.name]!,
      new T.Vector3(...e.at),
      ((e.turn ?? 0) * Math.PI) / 180,
      e.size ?? 1,
      10 - e.age,
    );
  fx.update(10);

  const cam = new T.PerspectiveCamera(43, s.width / s.height, 0.1, 120);
  cam.position.set(1.2, 6.7, 12.2);
  cam.lookAt(-0.05, 1.25, 0);
  // Rendered at twice the size and drawn down below, which smooths edges: a shot 400 wide is
  // rendered 800 wide.
  renderer.setPixelRatio(2);
  renderer.setSize(s.width, s.height, true);
  renderer.render(scene, cam);

  const out = document.createElement('canvas');
  out.width = s.width;
  out.height = s.height;
  const c = out.getContext('2d')!;
  c.imageSmoothingQuality = 'high';
  c.drawImage(renderer.domElement, 0, 0, s.width, s.height);
  const to = (v: T.Vector3): [number, number] => {
    // Projection gives -1 to 1 with y pointing up, while the canvas counts y downwards. A
    // projected y of 1 therefore lands on 0, and -1 on the full height.
    const q = v.clone().project(cam);
    return [(q.x * 0.5 + 0.5) * s.width, (0.5 - q.y * 0.5) * s.height];
  };
  for (const h of heads) {
    const [x, y] = to(h.at),
      w = 64,
      mine = h.f.z > 0;
    c.fillStyle = 'rgba(8,8,20,.75)';
    c.fillRect(x - w / 2 - 2, y - 2, w + 4, 11);
    // Fighters on the camera's side of the middle, with z above 0, get the green bar.
    c.fillStyle = mine ? '#5ae87a' : '#ff5a4a';
    c.fillRect(x - w / 2, y, w * h.f.hp, 5);
    c.fillStyle = '#ffd04a';
    // The second bar has no value of its own: its fill is worked out from hp, so that it varies
    // between fighters yet stays the same for equal input. An hp of 1 gives 7.3, of which 0.3
    // remains, or 19.2 of 64 pixels.
    c.fillRect(x - w / 2, y + 6, w * ((h.f.hp * 7.3) % 1), 2);
  }
  c.textAlign = 'center';
  c.lineJoin = 'round';
  for (const n of s.numbers ?? []) {
    const [x, y] = to(new T.Vector3(...n.at));
    c.font = `900 italic ${n.size ?? 34}px sans-serif`;
    c.lineWidth = 7;
    c.strokeStyle = 'rgba(20,6,20,.9)';
    // The outline goes first; the fill then covers its inner half and keeps the strokes of the
    // digits at full width.
    c.strokeText(n.text, x, y);
    c.fillStyle = n.colour;
    c.fillText(n.text, x, y);
  }
  return out.toDataURL('image/png');
}
Object.assign(window, { shoot });
