/** Shows each material of the game on a figure or a ground, and compiles every variant of its programs. */
import { Container, type WebGLRenderer } from 'pixi.js';
import { Color } from 'three/src/math/Color.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { timer } from '#engine/stage/Timer';
import { Animator } from '#engine/world/animation/Animator';
import { DefineDatas } from '#engine/world/drawing/DefineDatas';
import { device } from '#engine/world/drawing/Device';
import { Mesh } from '#engine/world/drawing/Mesh';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { Material } from '#engine/world/materials/Material';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { Scene3D } from '#engine/world/scene/Scene3D';
import type { SkinnedMeshSprite3D } from '#engine/world/scene/SkinnedMeshSprite3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import '#engine/world/files/readers';
import { MATERIALS } from '#render/materials/materials';
import { NxLib } from '#render/NxLib';
import { DressedFigure, draw, unrolled } from './dressedFigure';
import { type Example, examples, sky } from './materialExamples';
import { openPixi } from './openPixi';

type Name = keyof typeof MATERIALS;
const SIZE = 300;

/** All combinations if there are few switches; if there are many, only those with a single one on or off. */
function* choices(names: readonly string[]): Generator<readonly string[]> {
  // Five switches give 32 variants, and each further one would double that. The short way grows by
  // only two per switch: six switches give 14 variants.
  if (names.length <= 5) {
    // Each bit of the number stands for one switch: 5, binary 101, picks the first and the third.
    // Without any switches the loop still runs once and yields the empty choice.
    for (let bits = 0; bits < 1 << names.length; bits++) yield names.filter((_, i) => bits & (1 << i));
    return;
  }
  yield [];
  yield names;
  for (const one of names) {
    yield [one];
    yield names.filter((name) => name !== one);
  }
}

/**
 * The flow test reaches this object as `window.gallery`. `show` and `compile` don't depend on each
 * other: one draws a picture, the other only builds programs. The model, the meshes and the
 * examples are loaded once and used for every picture.
 */
class Gallery {
  private stage = new Container();
  readonly names = Object.keys(MATERIALS);

  constructor(
    private readonly pixi: WebGLRenderer,
    private readonly model: Sprite3D,
    private readonly ground: Mesh,
    private readonly figure: DressedFigure,
    private readonly all: Record<Name, Example>,
  ) {}

  /** The graphics card's messages about variants that don't compile. */
  compile(name: Name): string[] {
    const { gl } = this.pixi;
    const programs: [variant: string, program: WebGLProgram][] = [];
    // A new material is made just to reach its shader. Only the passes of the first sub-shader are
    // looked at.
    for (const pass of new MATERIALS[name]()._shader!.subShaders[0]!._passes) {
      for (const chosen of choices(pass.switches)) {
        const defines = new DefineDatas();
        for (const define of chosen) defines.add(Shader3D.getDefineByName(define));
        programs.push([`${name}, pass ${pass.index}, ${chosen.join(' ')}`, pass.withCompile(defines).program]);
      }
    }
    // Linking also fails if one of the two shaders did not compile, so this one question finds
    // both kinds of error.
    const refused = programs.filter(([, program]) => !gl.getProgramParameter(program, gl.LINK_STATUS));
    return refused.map(([variant, program]) => {
      // `getAttachedShaders` returns null after the context is lost. A log that is null becomes an
      // empty text in `join`, so the name of the variant is reported in any case.
      const logs = (gl.getAttachedShaders(program) ?? []).map((part) => gl.getShaderInfoLog(part));
      return [variant, ...logs, gl.getProgramInfoLog(program)].join(' ');
    });
  }

  /**
   * Builds stage and scene from nothing, so no picture depends on the one before. With an empty
   * name nothing is added, which gives the flow test its empty picture.
   */
  show(name: Name | ''): void {
    this.stage.destroy({ children: true });
    this.stage = new Container();
    const scene = new Scene3D();
    scene.setSize(SIZE, SIZE);
    scene.ambientColor = new Color(0.55, 0.58, 0.7);
    scene.reflection = sky();
    scene.reflectionIntensity = 0.5;
    // The only lightmap, number 0, which `add` assigns to the ground. Its alpha is 0.25, and 0.12
    // within a small round spot.
    scene.lightmaps = [draw(64, (u, v) => [0.75, 0.75, 0.8, Math.hypot(u - 0.5, v - 0.35) < 0.06 ? 0.12 : 0.25])];
    const camera = new Camera();
    camera.clearFlag = CameraClearFlags.DepthOnly;
    camera.fieldOfView = 24;
    camera.transform.position = new Vector3(-0.5, 1.6, -4.6);
    camera.transform.lookAt(new Vector3(0, 0.85, 0));
    scene.addChild(camera);
    this.stage.addChild(scene.view);
    if (name) this.add(scene, name);
    // No time passes in `advance(0)`, so both rounds draw the same pose, and the screenshot shows
    // the second.
    for (let i = 0; i < 2; i++) {
      timer.advance(0);
      this.pixi.render(this.stage);
    }
  }

  private add(scene: Scene3D, name: Name): void {
    const { on, values } = this.all[name];
    const material = Object.assign(new MATERIALS[name](), values) as Material;
    if (on === 'figure' || on === 'wrapped') {
      this.addFigure(scene, material, on === 'figure' ? this.figure.mesh : this.figure.wrapped);
      return;
    }
    const mesh = on === 'still' ? this.figure.mesh : on === 'ground' ? this.ground : sheet();
    const object = new MeshSprite3D(mesh);
    object._render.sharedMaterial = material;
    scene.addChild(object);
    if (on === 'still') object.transform.localRotationEulerY = 180;
    if (on === 'ground') {
      // Moves the ground away from the camera, which stands at z -4.6.
      object.transform.localPosition = new Vector3(0, 0, 3);
      object._render.lightmapIndex = 0;
    }
    // The figure stands behind the sheet in its own material, so it can be seen whether the sheet
    // lets it through.
    if (on === 'sheet') this.addFigure(scene);
  }

  /** Without a material the figure keeps its own. */
  private addFigure(scene: Scene3D, material?: Material, mesh?: Mesh): void {
    // A copy for each picture; mesh and material are set on the copy's renderer, and the loaded
    // model stays the pattern for the next one.
    const figure = Sprite3D.instantiate(this.model, scene, false);
    const render = (figure.getChildByName('body') as SkinnedMeshSprite3D)._render;
    if (mesh) render.sharedMesh = mesh;
    if (material) render.sharedMaterial = material;
    // The camera stands at negative z, so the figure has to turn round to face it. In page.ts the
    // camera is on the other side and no turn is needed.
    figure.transform.localRotationEulerY = 180;
    const animator = figure.getComponent(Animator)!;
    animator.cullingMode = Animator.CULLINGMODE_ALWAYSANIMATE;
    // Starts at a fixed point of the animation. As the timer only advances by 0, each picture
    // shows the same pose.
    animator.play('idle', 0, 0.3);
  }
}

/** A flat sheet in front of the figure. */
function sheet(): Mesh {
  // Five numbers for each corner: x, y, z, u, v. At z -0.7 the sheet lies between the camera and
  // the figure at 0. Seen from this camera, x 1 is on the left, where `u` is 0.
  const corners = [1, 2, -0.7, 0, 0, -1, 2, -0.7, 1, 0, 1, 0, -0.7, 0, 1, -1, 0, -0.7, 1, 1];
  const declaration = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  ]);
  const bytes = new Uint8Array(Float32Array.from(corners).buffer);
  return new Mesh(declaration, bytes, Uint16Array.of(0, 2, 1, 1, 2, 3));
}

async function start(): Promise<void> {
  const pixi = await openPixi(SIZE, SIZE, '#34466a');
  device.init(pixi);
  NxLib.init();
  const model = await WorldLoader.load<Sprite3D>('model/captain.lhdata');
  const ground = await WorldLoader.load<Mesh>('ground.lm');
  const body = (model.getChildByName('body') as SkinnedMeshSprite3D)._render.sharedMesh!;
  const figure = new DressedFigure(body);
  // Lays one picture over 12 units of ground, with its middle at the origin: x -6 gives 0, x 0
  // gives 0.5 and x 3 gives 0.75.
  const floor = unrolled(ground, (_, { x, z }) => [x / 12 + 0.5, z / 12 + 0.5]);
  // Comes last, since the flow test waits for `window.gallery` and starts asking for pictures as
  // soon as it exists.
  Object.assign(window, { gallery: new Gallery(pixi, model, floor, figure, examples(figure)) });
}
// The flow test collects console errors, so a failed start is noted there with its stack.
start().catch((error: Error) => console.error(error.stack));
