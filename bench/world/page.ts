/** The same picture drawn in two ways: by our 3D scenes, and by three.js' renderer as a guest of PixiJS. */
import { Container, Graphics, RenderContainer, Sprite, Texture, WebGLRenderer } from 'pixi.js';
import * as T from 'three';
import { ShuriKenParticle3D2 } from '#anim/particles/ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from '#anim/particles/ShurikenParticleMaterial2';
import { timer } from '#engine/stage/Timer';
import type { AnimationClip } from '#engine/world/animation/AnimationClip';
import { Animator } from '#engine/world/animation/Animator';
import { device } from '#engine/world/drawing/Device';
import { Mesh } from '#engine/world/drawing/Mesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import { readDocument } from '#engine/world/files/readHierarchy';
import { type NodeData, Scene3DUtils } from '#engine/world/files/Scene3DUtils';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import '#engine/world/files/readers';
import { NxLib } from '#render/NxLib';
import { type ThreeFigure, threeFigure } from './threeFigure';

/** So small that drawing costs nothing: only the script is measured. */
const SIZE = 72;
const FIGURES = 12;
const SPRITES = 200;
const MOVES = ['idle', 'run', 'attack'];

/**
 * One contender: `update` moves its world on by some seconds, `draw` puts it on the canvas. `run`
 * times the two together, so it makes no difference in which of them the work is done.
 */
interface Way {
  update(seconds: number): void;
  draw(): void;
}

/**
 * The context is made by hand and given to PixiJS, so that three.js can be given the same one.
 * `stencil` has to be asked for here, because the shadow pass of the three.js figures tests and
 * counts in it.
 */
async function open(): Promise<{ pixi: WebGLRenderer; canvas: HTMLCanvasElement; context: WebGL2RenderingContext }> {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: true, stencil: true })!;
  const pixi = new WebGLRenderer();
  await pixi.init({ canvas, context, width: SIZE, height: SIZE });
  document.body.append(canvas);
  return { pixi, canvas, context };
}

/** Sprites that move like bars, icons and numbers. */
function addInterface(stage: Container): Sprite[] {
  const sprites = Array.from({ length: SPRITES }, () => new Sprite(Texture.WHITE));
  for (const sprite of sprites) sprite.scale.set(0.5);
  stage.addChild(...sprites);
  return sprites;
}
/**
 * One counter for all ways: each update of any way with sprites moves it on by one.
 */
let moment = 0;
function moveSprites(sprites: Sprite[]): void {
  moment++;
  // The remainder keeps the sprites inside the picture: at moment 5, sprite 10 stands at x = (70 +
  // 5) % 72 = 3 and y = 130 % 72 = 58. Every sprite gets a new x each frame, so the interface has
  // something to update.
  sprites.forEach((sprite, i) => sprite.position.set((i * 7 + moment) % SIZE, (i * 13) % SIZE));
}

/**
 * Rows of four, each one unit further back than the last: figure 5 stands at (-0.5, 0, -1).
 */
const placeOf = (i: number): [x: number, y: number, z: number] => [(i % 4) - 1.5, 0, -Math.floor(i / 4)];

/** `views` are small scenes that lie in the interface. */
function oursWithFigures(pixi: WebGLRenderer, models: Sprite3D[], views: Container[] = []): Way {
  const stage = new Container();
  const scene = new Scene3D();
  scene.setSize(SIZE, SIZE);
  const camera = new Camera();
  camera.clearFlag = CameraClearFlags.SolidColor;
  camera.transform.position = camera.transform.position.set(0, 1, 5);
  scene.addChild(camera);
  stage.addChild(scene.view);
  const sprites = addInterface(stage);
  if (views.length) stage.addChild(...views);
  for (let i = 0; i < FIGURES; i++) {
    const figure = Sprite3D.instantiate(models[i % models.length]!, scene, false);
    figure.transform.localPosition = figure.transform.localPosition.set(...placeOf(i));
    // Models and moves both go round in threes, so the captains idle, the butchers run and the
    // ashblades attack. The starts are spread, figure 3 at 3 / 12 = 0.25, so that figures of one
    // model don't move in step. `threeOf` has to choose in the same way, or the two pictures
    // differ.
    figure.getComponent(Animator)!.play(MOVES[i % 3], 0, i / FIGURES);
  }
  return {
    update(seconds) {
      // `run` counts in seconds, the timer in milliseconds.
      timer.advance(seconds * 1000);
      moveSprites(sprites);
    },
    draw: () => pixi.render(stage),
  };
}

/**
 * Figure `i` for three.js, with the model and move that ours has. `share` is a part of the clip
 * and becomes seconds: 0.25 of a clip of 2 s starts it at 0.5 s. Models and skeletons have to be
 * loaded before, which `start` waits for.
 */
function threeOf(models: Sprite3D[], i: number, share: number): ThreeFigure {
  const { name } = models[i % models.length]!;
  const clip = WorldLoader.getRes<AnimationClip>(`model/${name}/${MOVES[i % 3]}.lani`)!;
  const mesh = WorldLoader.getRes<Mesh>(`model/${name}/body.lm`)!;
  return threeFigure(mesh, skeletons.get(name)!, clip, share * clip._duration);
}
function threeWithFigures(
  pixi: WebGLRenderer,
  three: T.WebGLRenderer,
  models: Sprite3D[],
  views: Container[] = [],
): Way {
  const scene = new T.Scene();
  const camera = new T.PerspectiveCamera(60, 1, 0.3, 1000);
  camera.position.set(0, 1, 5);
  const stage = new Container();
  const sprites = addInterface(stage);
  if (views.length) stage.addChild(...views);
  const figures: ThreeFigure[] = [];
  for (let i = 0; i < FIGURES; i++) {
    const figure = threeOf(models, i, i / FIGURES);
    figure.body.position.set(...placeOf(i));
    scene.add(figure.body);
    figures.push(figure);
  }
  return {
    update(seconds) {
      for (const { mixer } of figures) mixer.update(seconds);
      moveSprites(sprites);
    },
    draw() {
      // Each renderer remembers the state of the context and leaves out calls that seem needless.
      // After the other one has drawn, that memory is wrong, so each forgets it before its turn.
      three.resetState();
      three.render(scene, camera);
      pixi.resetState();
      // Without `clear: false` PixiJS would wipe away the figures that three.js has just drawn
      // beneath the interface.
      pixi.render({ container: stage, clear: false });
    },
  };
}

const CROWD = 60;
/** Only the animation: the poses of a crowd for each frame. */
function ourCrowd(models: Sprite3D[]): Way {
  const scene = new Scene3D();
  for (let i = 0; i < CROWD; i++) {
    const animator = Sprite3D.instantiate(models[i % models.length]!, scene, false).getComponent(Animator)!;
    // Nothing of this crowd is ever drawn, so the animators must not depend on being seen.
    animator.cullingMode = Animator.CULLINGMODE_ALWAYSANIMATE;
    animator.play(MOVES[i % 3], 0, i / CROWD);
  }
  // The scene is stepped directly, and `draw` is empty, so the time is that of the step alone.
  return { update: (seconds) => scene._step(seconds), draw() {} };
}
function threeCrowd(models: Sprite3D[]): Way {
  const figures = Array.from({ length: CROWD }, (_, i) => threeOf(models, i, i / CROWD));
  return {
    update(seconds) {
      for (const { mixer } of figures) mixer.update(seconds);
    },
    draw() {},
  };
}

const EMITTERS = 50;
/** Emitters with ten particles each, which is the most that one holds. */
function ourParticles(pixi: WebGLRenderer): Way {
  const stage = new Container();
  const scene = new Scene3D();
  scene.setSize(SIZE, SIZE);
  const camera = new Camera();
  camera.transform.position = camera.transform.position.set(0, 1, 5);
  scene.addChild(camera);
  stage.addChild(scene.view);
  // With a rate of 0 the burst is the only source: ten particles at time 0, as many as
  // `maxParticles` allows. They live for 2, just as long as the duration.
  const burst = { emissionRate: 0, enable: true, bursts: [{ time: 0, min: 10, max: 10 }] };
  const props = { maxParticles: 10, renderMode: 0, startLifetimeConstant: 2, duration: 2, emission: burst };
  const material = new ShurikenParticleMaterial2();
  for (let i = 0; i < EMITTERS; i++) {
    const sparks = new ShuriKenParticle3D2();
    sparks._parse(props as unknown as ParticleProps);
    sparks.particleRenderer.sharedMaterial = material;
    scene.addChild(sparks);
  }
  return { update: (seconds) => timer.advance(seconds * 1000), draw: () => pixi.render(stage) };
}

const VIEWS = 20;
function square(): Mesh {
  // Five numbers a corner: x, y, z, then u, v. The v runs downwards, so the lower left corner (-1,
  // -1, 0) has (0, 1). The declaration below has to list the same parts in the same order.
  const corners = Float32Array.of(-1, -1, 0, 0, 1, 1, -1, 0, 1, 1, -1, 1, 0, 0, 0, 1, 1, 0, 1, 0);
  const declaration = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  ]);
  // Two triangles that share the edge between corners 1 and 2. Both run counterclockwise as seen
  // from positive z, where the camera stands.
  return new Mesh(declaration, new Uint8Array(corners.buffer), Uint16Array.of(0, 1, 2, 2, 1, 3));
}

/**
 * Ten to a row, 7 pixels apart, which leaves one pixel between squares of 6: view 13 lies at (21,
 * 7).
 */
const placeOfView = (i: number): [x: number, y: number] => [(i % 10) * 7, Math.floor(i / 10) * 7];
function iconOf(i: number): Container {
  const icon = new Graphics().rect(0, 0, 6, 6).fill(0x335577);
  icon.position.set(...placeOfView(i));
  return icon;
}

/** Small glows over buttons and icons, each a scene of its own. */
function ourViews(): Container[] {
  const mesh = square();
  const material = new UnlitMaterial();
  return Array.from({ length: VIEWS }, (_, i) => {
    const scene = new Scene3D();
    const camera = new Camera();
    // Clearing depth alone leaves the icon beneath the glow visible.
    Object.assign(camera, { clearFlag: CameraClearFlags.DepthOnly, orthographic: true, orthographicVerticalSize: 2 });
    camera.transform.localPosition = camera.transform.localPosition.set(0, 0, 5);
    const glow = new MeshSprite3D(mesh);
    glow._render.sharedMaterial = material;
    scene.addChild(camera);
    scene.addChild(glow);
    scene.setSize(6, 6);
    scene.view.position.set(...placeOfView(i));
    // Each icon comes right before its view, so the glow lies over it, and drawing has to change
    // between interface and 3D for every single view.
    return [iconOf(i), scene.view];
  }).flat();
}

/** three.js in the middle of PixiJS' drawing: each has to reset its state of the shared context. */
class ThreeView extends RenderContainer {
  constructor(
    private readonly pixi: WebGLRenderer,
    private readonly three: T.WebGLRenderer,
    private readonly scene: T.Scene,
    private readonly camera: T.Camera,
  ) {
    super({});
  }
  /**
   * PixiJS calls this in the middle of its own drawing, when the order of the stage comes to this
   * view. So three.js has to take over the context and give it back within the call.
   */
  override render(): void {
    const { pixi, three } = this;
    const targets = pixi.renderTarget;
    three.resetState();
    // three.js counts from the lower edge, PixiJS from the upper one: a view at y = 7 starts at 72
    // - 7 - 6 = 59. `x` and `y` are relative to the parent, so the view has to lie directly on an
    // unmoved stage.
    three.setViewport(this.x, SIZE - this.y - 6, 6, 6);
    three.setScissor(this.x, SIZE - this.y - 6, 6, 6);
    three.setScissorTest(true);
    // Clears the depth only, and within the scissor: the icon keeps its colours, while the depth
    // of figures drawn before can't hide the square.
    three.clear(false, true, false);
    three.render(this.scene, this.camera);
    three.setScissorTest(false);
    pixi.resetState();
    // The rest of the stage is still to come, so PixiJS needs its target bound again after the
    // reset.
    targets.bind(targets.getBindState());
  }
}

function threeViews(pixi: WebGLRenderer, three: T.WebGLRenderer): Container[] {
  const geometry = new T.PlaneGeometry(2, 2);
  const material = new T.MeshBasicMaterial();
  const camera = new T.OrthographicCamera(-1, 1, 1, -1, 0.3, 100);
  camera.position.z = 5;
  // Geometry, material and camera are shared by all views; each has its own scene, since each is
  // rendered by itself.
  return Array.from({ length: VIEWS }, (_, i) => {
    const scene = new T.Scene();
    scene.add(new T.Mesh(geometry, material));
    const view = new ThreeView(pixi, three, scene, camera);
    view.position.set(...placeOfView(i));
    return [iconOf(i), view];
  }).flat();
}

/** Read from the file: the cached animator doesn't give access to a model's bones. */
const skeletons = new Map<string, Sprite3D>();
/**
 * Builds nodes from the first `Sprite3D` directly below the document's root. `threeOf` reads the
 * map without a check, so this has to be done for each model before any three.js figure is made.
 */
async function loadSkeleton(name: string): Promise<void> {
  const { data } = await readDocument<{ data: NodeData }>(`model/${name}.lhdata`);
  skeletons.set(name, Scene3DUtils._createNodeByJson(data.child!.find((node) => node.type === 'Sprite3D')!));
}

async function start(): Promise<void> {
  const { pixi } = await open();
  device.init(pixi);
  NxLib.init();
  // A second canvas and context for the peer: three.js and this PixiJS share them, while our
  // scenes keep to the first.
  const guest = await open();
  const three = new T.WebGLRenderer({ canvas: guest.canvas, context: guest.context });
  // Otherwise each `render` would clear the colours first and wipe out the icon beneath a view.
  three.autoClear = false;
  const names = ['captain', 'butcher', 'ashblade'];
  const models = await Promise.all(names.map((name) => WorldLoader.load<Sprite3D>(`model/${name}.lhdata`)));
  await Promise.all(names.map(loadSkeleton));
  // The keys are what `run` is asked for: the subject, then `ours` or `peer`. All ways are built
  // here, before any frame, so building is in none of the times. `gl` is the context that the way
  // draws on.
  const ways: Record<string, { gl: WebGL2RenderingContext; way: Way }> = {
    'scene ours': { gl: pixi.gl, way: oursWithFigures(pixi, models) },
    'scene peer': { gl: guest.context, way: threeWithFigures(guest.pixi, three, models) },
    'crowd ours': { gl: pixi.gl, way: ourCrowd(models) },
    'crowd peer': { gl: guest.context, way: threeCrowd(models) },
    'particles ours': { gl: pixi.gl, way: ourParticles(pixi) },
    'views ours': { gl: pixi.gl, way: oursWithFigures(pixi, models, ourViews()) },
    'views peer': {
      gl: guest.context,
      way: threeWithFigures(guest.pixi, three, models, threeViews(guest.pixi, three)),
    },
  };
  const pixel = new Uint8Array(4);
  /** Script time of some frames; waiting for the graphics card isn't measured. */
  const run = (name: string, frames: number): number[] => {
    const { gl, way } = ways[name]!;
    return Array.from({ length: frames }, () => {
      const from = performance.now();
      // A fixed step, so a slow frame doesn't make the next one move further.
      way.update(1 / 60);
      way.draw();
      const spent = performance.now() - from;
      // Reading a pixel back makes the script wait until the card has finished, so its work can't
      // pile up and slow the next frame. It has to come after `spent` is taken.
      gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
      return spent;
    });
  };
  Object.assign(window, { run });
}
start().catch((error: Error) => console.error(error.stack));
