/** Shows one particle system on black, and returns where it is visible and in which colour. */
import { BufferImageSource, Container, WebGLRenderer } from 'pixi.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { ShuriKenParticle3D2 } from '#anim/particles/ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from '#anim/particles/ShurikenParticleMaterial2';
import { timer } from '#engine/stage/Timer';
import { device } from '#engine/world/drawing/Device';
import { Mesh } from '#engine/world/drawing/Mesh';
import { Texture2D } from '#engine/world/drawing/Texture2D';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import { Camera } from '#engine/world/scene/Camera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { NxLib } from '#render/NxLib';

const SIZE = 200;
/**
 * What the picture spans in width and height, so a metre is 200 / 5 = 40 pixels.
 */
const METRES = 5;

/**
 * What `look` reads from the finished picture. If nothing is lit, `box` is empty and `colour` is
 * all zeros.
 */
export interface Shown {
  /** Distance from the middle in metres: left, bottom, right, top. */
  box: number[];
  /** The mean colour of the lit pixels, from 0 to 1. */
  colour: number[];
  /**
   * How often `drawElements` was called for the last frame; other ways of drawing are not counted.
   */
  calls: number;
}
export interface Wish {
  /**
   * Laid over the defaults in `show` one property at a time, so an `emission` given here replaces
   * the default one as a whole.
   */
  props: ParticleProps;
  seconds: number;
  fromAbove?: boolean;
  /** The number of corners of a flat mesh, one metre wide. */
  corners?: 4 | 5;
  /** Eight pictures in two rows, each redder than the one before. */
  sheet?: boolean;
}

const pixi = new WebGLRenderer();

function square(corners: number): Mesh {
  // Five numbers for each corner: x, y, z, u, v. The fifth corner lies in the middle and no
  // triangle uses it, so both meshes look the same and differ only in their number of vertices.
  const places = [-0.5, -0.5, 0, 0, 1, 0.5, -0.5, 0, 1, 1, 0.5, 0.5, 0, 1, 0, -0.5, 0.5, 0, 0, 0, 0, 0, 0, 0, 0];
  const declaration = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  ]);
  const vertices = Float32Array.from(places.slice(0, corners * 5));
  return new Mesh(declaration, new Uint8Array(vertices.buffer), Uint16Array.of(0, 1, 2, 0, 2, 3));
}

function sheet(): Texture2D {
  // Every fourth byte is alpha, and of the colours only red is set: 30 for the first pixel, 60 for
  // the second, up to 240 for the eighth. Each picture of the sheet is a single pixel, and
  // 'nearest' keeps neighbours from mixing.
  const resource = Uint8Array.from({ length: 32 }, (_, i) => (i % 4 === 3 ? 255 : i % 4 ? 0 : (i / 4 + 1) * 30));
  return new Texture2D(new BufferImageSource({ resource, width: 4, height: 2, scaleMode: 'nearest' }));
}

function look(calls: number): Shown {
  const { gl } = device;
  const spots = new Uint8Array(SIZE * SIZE * 4);
  // The rows come from the bottom up, so `y` grows upwards, as the order left, bottom, right, top
  // in `box` expects.
  gl.readPixels(0, 0, SIZE, SIZE, gl.RGBA, gl.UNSIGNED_BYTE, spots);
  // Starts inside out, so the first lit pixel replaces all four values.
  const box = [SIZE, SIZE, 0, 0];
  const sum = [0, 0, 0];
  let lit = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    const spot = spots.subarray(i * 4, i * 4 + 3);
    if (Math.max(...spot) < 8) continue;
    const [x, y] = [i % SIZE, Math.floor(i / SIZE)];
    // The far sides take the outer edge of the pixel, hence + 1. Pixels 80 to 119 give 80 and 120,
    // which are -0.5 and 0.5 metres: exactly one metre wide.
    [Math.min(box[0]!, x), Math.min(box[1]!, y), Math.max(box[2]!, x + 1), Math.max(box[3]!, y + 1)].forEach(
      (value, k) => void (box[k] = value),
    );
    spot.forEach((value, k) => void (sum[k]! += value));
    lit++;
  }
  const metres = (value: number): number => ((value - SIZE / 2) / SIZE) * METRES;
  return { box: lit ? box.map(metres) : [], colour: sum.map((value) => value / Math.max(1, lit) / 255), calls };
}

function show({ props, seconds, fromAbove, corners, sheet: hasSheet }: Wish): Shown {
  const stage = new Container();
  const scene = new Scene3D();
  scene.setSize(SIZE, SIZE);
  const camera = scene.addChild(new Camera());
  Object.assign(camera, { orthographic: true, orthographicVerticalSize: METRES, clearColor: new Vector4(0, 0, 0, 1) });
  camera.transform.localPosition = fromAbove ? new Vector3(0, 20, 0) : new Vector3(0, 0, 20);
  // Looking straight down, the usual upward direction would be parallel to the view and leave the
  // turn of the picture open. Here negative z is at the top.
  camera.transform.lookAt(new Vector3(), fromAbove ? new Vector3(0, 0, -1) : undefined);
  stage.addChild(scene.view);

  const sparks = new ShuriKenParticle3D2();
  const material = new ShurikenParticleMaterial2();
  material.renderMode = ShurikenParticleMaterial2.RENDERMODE_ADDTIVE;
  if (hasSheet) material.texture = sheet();
  sparks._render.sharedMaterial = material;
  if (corners) sparks._render.mesh = square(corners);
  // Exactly one particle, at time 0. Without speed it stays where it was born, unless the props
  // say otherwise.
  const emission = { emissionRate: 0, bursts: [{ time: 0, min: 1, max: 1 }], enable: true };
  sparks._parse({ emission, startSpeedConstant: 0, startLifetimeConstant: 4, ...props });
  scene.addChild(sparks);

  pixi.render(stage);
  // A power of two, so adding it up makes no rounding errors and the number of steps is exact: one
  // second takes 65, including the extra first one.
  const step = 1 / 64;
  // a particle is only born at the end of the first step
  for (let time = -step; time < seconds; time += step) {
    timer.advance(step * 1000);
    pixi.render(stage);
  }
  const { gl } = device;
  let calls = 0;
  // One more frame without time passing is drawn just to count. The real method is put back before
  // the pixels are read.
  const draw = gl.drawElements;
  gl.drawElements = (...given) => {
    calls++;
    draw.apply(gl, given);
  };
  timer.advance(0);
  pixi.render(stage);
  gl.drawElements = draw;
  const shown = look(calls);
  // Removes the scene with its particles, so the next call starts from black.
  stage.destroy({ children: true });
  return shown;
}

async function start(): Promise<void> {
  const canvas = document.createElement('canvas');
  // Smoothing is off, so edges don't blur into half-lit pixels that would widen the measured box.
  // The kept drawing buffer lets `readPixels` find the picture after rendering.
  const wanted = { alpha: false, antialias: false, depth: true, stencil: true, preserveDrawingBuffer: true };
  const version = location.search.includes('webgl1') ? 'webgl' : 'webgl2';
  const context = canvas.getContext(version, wanted) as WebGL2RenderingContext;
  await pixi.init({ canvas, context, width: SIZE, height: SIZE });
  document.body.append(canvas);
  device.init(pixi);
  NxLib.init();
  Object.assign(window, { show });
}
start().catch((error: Error) => console.error(error.stack));
