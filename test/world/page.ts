/** A small interface with 3D figures in it. `show` builds it anew for each picture to compare. */
import { ColorMatrixFilter, Container, Graphics, Sprite, type Texture, type WebGLRenderer } from 'pixi.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { GComponent } from '#engine/interface/GComponent';
import { GGraph } from '#engine/interface/GGraph';
import { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Animator } from '#engine/world/animation/Animator';
import { WrapMode } from '#engine/world/drawing/BaseTexture';
import { device } from '#engine/world/drawing/Device';
import { Mesh } from '#engine/world/drawing/Mesh';
import { RenderTexture } from '#engine/world/drawing/RenderTexture';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { BloomEffect } from '#engine/world/effects/BloomEffect';
import { PostProcess } from '#engine/world/effects/PostProcess';
import type { Material } from '#engine/world/materials/Material';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { mirrorCamera } from '#engine/world/scene/mirrorCamera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Script3D } from '#engine/world/scene/Script3D';
import type { SkinnedMeshSprite3D } from '#engine/world/scene/SkinnedMeshSprite3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import '#engine/world/files/readers';
import { NxReflectionMaterial } from '#render/materials/NxReflectionMaterial';
import { NxToonMaterial } from '#render/materials/NxToonMaterial';
import { NxLib } from '#render/NxLib';
import { Render3d_2d } from '#render/Render3d_2d';
import { openPixi } from './openPixi';

/**
 * What `show` builds. The options can be combined, and one that is left out is off.
 */
export interface Options {
  empty?: boolean;
  /** Switches off the drawing of shadows. */
  shadowless?: boolean;
  mask?: boolean;
  grey?: boolean;
  /** Draws through a filter that changes nothing. */
  filter?: boolean;
  bloom?: boolean;
  mirror?: boolean;
  /** Draws into a texture that a sprite shows. */
  texture?: boolean;
  /** Adds a picture that stays compressed on the graphics card. */
  compressed?: boolean;
  /** Draws the scene smaller and elsewhere. */
  small?: boolean;
  /** Draws the scene into a texture once, and shows that from then on. */
  cached?: boolean;
  /** Rows of small scenes, scrolled by half a row; a list cuts off what sticks out. */
  rows?: 'loose' | 'list';
  /** Turns a flat card of the interface in space. */
  turned?: boolean;
}

/** A flat square that mirrors what stands on it. */
function mirrorPlane(): MeshSprite3D {
  // Five numbers for each corner: x, y, z, u, v. The square is 10 units wide and lies at height 0,
  // where the figures stand.
  const corners = [-5, 0, -5, 0, 0, 5, 0, -5, 1, 0, -5, 0, 5, 0, 1, 5, 0, 5, 1, 1];
  const declaration = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  ]);
  const mesh = new Mesh(
    declaration,
    new Uint8Array(Float32Array.from(corners).buffer),
    Uint16Array.of(0, 2, 1, 1, 2, 3),
  );
  const plane = new MeshSprite3D(mesh);
  const material = new NxReflectionMaterial();
  Object.assign(material, { _Color: new Vector4(0, 1, 1, 1) });
  plane._render.sharedMaterial = material;
  plane.layer = 3; // the mirror's own camera must not see it
  return plane;
}

/**
 * Gives the main camera and the cameras of the small rows the same view of the figures.
 * `addMirror` and some options of `show` set another `clearFlag` afterwards or on their own
 * camera.
 */
function aim(camera: Camera): Camera {
  camera.clearFlag = CameraClearFlags.DepthOnly;
  camera.fieldOfView = 35;
  camera.transform.position = new Vector3(0, 1.6, 5);
  camera.transform.lookAt(new Vector3(0, 0.9, 0));
  return camera;
}

/**
 * Sits on the mirror plane and places the mirror's camera anew with each update, from the main
 * camera and the plane's own transform. Both cameras must be assigned right after `addComponent`,
 * before the first update.
 */
class Mirror extends Script3D {
  camera!: Camera;
  main!: Camera;
  override onUpdate(): void {
    mirrorCamera(this.camera, this.main, this.owner.transform);
  }
}

function addMirror(scene: Scene3D, main: Camera): void {
  const camera = new Camera(0, 0.3, 200);
  camera.clearFlag = CameraClearFlags.SolidColor;
  camera.clearColor = new Vector4(0, 0.3, 0.2, 1);
  camera.renderTarget = new RenderTexture(1024, 1024);
  camera.renderTarget.wrapMode = WrapMode.Repeat;
  // The mirror's picture has to be finished before the main camera draws the plane that shows it,
  // hence the lower order.
  camera.renderingOrder = -1;
  // Belongs to layer 3 in `mirrorPlane`. If this camera saw the plane, it would read from the
  // texture into which it is drawing, which WebGL does not allow.
  camera.removeLayer(3);
  const plane = mirrorPlane();
  (plane._render.sharedMaterial as NxReflectionMaterial)._RefTexture = camera.renderTarget;
  scene.addChild(camera);
  scene.addChild(plane);
  Object.assign(plane.addComponent(Mirror), { camera, main });
}

/**
 * Reached as `window.world`. `show` replaces the whole stage, while the model, its material, the
 * compressed picture and the turned card live on between pictures, so what `show` changes on them
 * must be set again each time.
 */
class World {
  private stage = new Container();
  /**
   * Runs while the object is being constructed, so `addCard` must not rely on the constructor's
   * parameters. The card stays in the interface's root for good, and `show` only decides whether
   * that interface is part of the picture.
   */
  private readonly turned = this.addCard();
  constructor(
    readonly pixi: WebGLRenderer,
    private readonly model: Sprite3D,
    private readonly card: Texture,
  ) {}

  show(options: Options): void {
    // Must come before `destroy`, which also destroys all children. The interface's view is needed
    // again and would be lost if it still hung on the old stage.
    stage.view.removeFromParent();
    this.stage.destroy({ children: true });
    this.stage = new Container();
    const view = new Container();
    const scene = new Scene3D();
    scene.setSize(400, 400);
    const camera = aim(new Camera());
    scene.addChild(camera);
    view.addChild(scene.view);
    // the parts of the interface below and above the scene must never change
    this.stage.addChild(new Graphics().rect(0, 0, 400, 60).fill(0x884422), view);
    this.stage.addChild(new Graphics().roundRect(150, 330, 100, 40, 10).fill(0x22aa44));

    // Set on every call, on or off, because the material belongs to the loaded model and would
    // otherwise keep the setting of the picture before.
    this.material.setRenderPass(NxToonMaterial.SHADOW_PASS, !options.shadowless);
    if (!options.empty) this.addFigures(scene);
    if (options.mirror) addMirror(scene, camera);
    if (options.grey || options.filter) {
      // A new ColorMatrixFilter leaves colours as they are, which is what `filter` asks for; only
      // `grey` changes its matrix. With 'inherit' it takes resolution and smoothing from the
      // target it is drawn for, so edges don't get coarser through the filter.
      const filter = new ColorMatrixFilter({ resolution: 'inherit', antialias: 'inherit' });
      if (options.grey) filter.desaturate();
      view.filters = [filter];
    }
    if (options.mask) {
      view.mask = new Graphics().circle(200, 200, 90).fill(0xffffff);
      // As a child of the view the mask moves and shrinks with it. Together with `small` its
      // middle goes from 200, 200 to 60 + 140 = 200 and 40 + 140 = 180.
      view.addChild(view.mask as Graphics);
    }
    if (options.rows) this.addRows(view, options.rows === 'list');
    if (options.small) {
      // The scene of 400 by 400 then covers 280 by 280 pixels, from 60, 40 to 340, 320.
      view.position.set(60, 40);
      view.scale.set(0.7);
    }
    if (options.cached) view.cacheAsTexture(true);
    if (options.bloom) {
      const bloom = Object.assign(new BloomEffect(), { intensity: 12, threshold: 0.5 });
      camera.postProcess = new PostProcess();
      camera.postProcess.addEffect(bloom);
      camera.clearFlag = CameraClearFlags.SolidColor;
      camera.clearColor = new Vector4(0, 0, 0, 1);
    }
    if (options.texture) {
      camera.renderTarget = new RenderTexture(400, 400, true);
      camera.clearFlag = CameraClearFlags.SolidColor;
      // Clears to full transparency, so that the strip below the scene shows through the sprite
      // wherever nothing was drawn.
      camera.clearColor = new Vector4(0, 0, 0, 0);
      view.addChild(new Sprite(camera.renderTarget.texture));
    }
    if (options.turned) this.stage.addChild(stage.view);
    if (options.compressed) {
      const card = this.stage.addChild(new Sprite(this.card));
      card.setSize(60);
      card.position.set(20, 100);
    }
    // after the second time everything has been drawn before, as in the middle of a game
    for (let i = 0; i < 3; i++) this.draw();
  }

  private get material(): Material {
    const body = this.model._findByName('body') as SkinnedMeshSprite3D;
    return body._render.sharedMaterial!;
  }

  /** Whether a press at this point of the page hits the card. */
  meetsCard(x: number, y: number): boolean {
    const spot = stage.fromPage(x, y);
    // True only if the hit object is the card itself; a press that meets another object, or none,
    // gives false.
    return root.hit(spot.x, spot.y) === this.turned;
  }

  draw(): void {
    timer.advance(0);
    this.pixi.render(this.stage);
  }

  /**
   * Takes the graphics context away and gives it back, then draws twice. The promise resolves only
   * after that, so a picture taken afterwards shows what was rebuilt.
   */
  async loseContext(): Promise<void> {
    const lose = this.pixi.gl.getExtension('WEBGL_lose_context')!;
    const wait = (milliseconds: number): Promise<void> => new Promise((done) => setTimeout(done, milliseconds));
    lose.loseContext();
    // Loss and return of the context are announced by events that arrive after the call. The waits
    // leave time for these events to be handled before the next step.
    await wait(200);
    lose.restoreContext();
    await wait(300);
    this.draw();
    this.draw();
  }

  /** The number of calls to the graphics card for one frame. */
  count(): number {
    // Puts a counting function in front of each method of the context for one `draw`. Calls that
    // only set state count as well, not just those that draw.
    const gl = this.pixi.gl as unknown as Record<string, unknown>;
    const own = new Set<string>();
    let calls = 0;
    // `for in` also visits inherited names, which matters here as the methods of the context live
    // on its prototype. Constants are skipped by the check of the type.
    for (const name in gl) {
      const call = gl[name];
      if (typeof call !== 'function') continue;
      own.add(name);
      gl[name] = (...args: unknown[]) => {
        calls++;
        // The methods of a context work only when called on it, so `gl` is passed along as `this`.
        return (call as (...all: unknown[]) => unknown).apply(gl, args);
      };
    }
    this.draw();
    // Deleting the counting function uncovers the method of the prototype again.
    for (const name of own) delete gl[name];
    return calls;
  }

  private addCard(): GObject {
    stage.fit(400, 400);
    const space = root.addChild(new Render3d_2d());
    const card = new GGraph();
    card.color = '#ffdd00';
    // Half the card's size to the left and up, so that its middle is at the origin of `space` and
    // it turns about its middle.
    card.setXY(-200, -300);
    card.setSize(400, 600);
    space.addChild(card);
    space.setValue(new Vector3(0, 0, 100), new Vector3(0, -40, 10), new Vector3(1, 1, 1), { x: 360, y: 640 });
    return card;
  }

  /**
   * Each row has a scene and a camera of its own. The four rows are 400 high in a box of 200, and
   * with `isList` false they stick out of it above and below.
   */
  private addRows(view: Container, isList: boolean): void {
    const rows = new GComponent();
    rows.setXY(100, 100);
    rows.setSize(200, 200);
    for (let i = 0; i < 4; i++) {
      const row = new GObject();
      row.setSize(200, 100);
      row.setXY(0, i * 100);
      const scene = new Scene3D();
      scene.setSize(200, 100);
      scene.addChild(aim(new Camera()));
      this.addFigures(scene);
      row.display.addChild(scene.view);
      rows.addChild(row);
    }
    rows.scrollable = 'y';
    rows.clipped = isList;
    // Measured once all rows are in, and before the position is set, since how far the pane can
    // scroll depends on the height of its content.
    rows.scrollPane!.measure();
    // Half a row: the box then spans the lower half of the first row, the whole second one and the
    // upper half of the third.
    rows.scrollPane!.posY = 50;
    view.addChild(rows.display);
  }

  /** Two figures whose shadows overlap. */
  private addFigures(scene: Scene3D): void {
    for (const x of [-0.35, 0.35]) {
      const figure = Sprite3D.instantiate(this.model, scene, false);
      figure.transform.position = new Vector3(x, 0, 0);
      const animator = figure.getComponent(Animator)!;
      animator.cullingMode = Animator.CULLINGMODE_ALWAYSANIMATE;
      // A fixed point of the animation. `draw` advances the timer by 0, so the pose is the same in
      // every picture.
      animator.play('attack', 0, 0.4);
    }
  }
}

async function start(): Promise<void> {
  const pixi = await openPixi(400, 400, '#304060');
  device.init(pixi);
  NxLib.init();
  const model = await WorldLoader.load<Sprite3D>('model/captain.lhdata');
  const card = (await loader.load<Texture>('card.ktx?v=1&w=6&h=6', 'image'))!;
  // Set last: once `window.world` exists, the model and the card are loaded and `show` can be
  // called.
  Object.assign(window, { world: new World(pixi, model, card) });
}
start().catch((error: Error) => console.error(error.stack));
