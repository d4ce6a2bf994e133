/** Draws one field for every kind of object on the graphics card. */
import { Container, Sprite, type Texture } from 'pixi.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { device } from '#engine/world/drawing/Device';
import { Mesh } from '#engine/world/drawing/Mesh';
import { RenderTexture } from '#engine/world/drawing/RenderTexture';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import type { TextureCube } from '#engine/world/drawing/TextureCube';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { BloomEffect } from '#engine/world/effects/BloomEffect';
import { PostProcess } from '#engine/world/effects/PostProcess';
import { TrailSprite3D } from '#engine/world/effects/TrailSprite3D';
import { Material } from '#engine/world/materials/Material';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { StaticBatchManager } from '#engine/world/scene/StaticBatchManager';
import { WorldLoader } from '#engine/world/WorldLoader';
import { NxReflectionMaterial } from '#render/materials/NxReflectionMaterial';
import { NxLib } from '#render/NxLib';
import { ReflectionCamera } from '#scene/cameras/ReflectionCamera';
import { openPixi } from './openPixi';

/**
 * The test cuts its screenshot by the same size, and counts on four columns as well.
 */
const FIELD = 100;
const COLUMNS = 4;
const stage = new Container();
/**
 * Names in the order of their places; the test matches them by index with the colours it measures.
 */
const fields: string[] = [];

/**
 * Pretends that the graphics card supports the compressed pictures of old phones, which no test machine does: half of
 * each is clear, half blue.
 */
function pretendPhone(): void {
  const PVRTC = 0x8c02;
  // Both kinds of context have methods of their own, so each prototype has to be changed.
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    // The originals are kept before they are replaced, since every other extension and format
    // still goes to them.
    const { getExtension, compressedTexImage2D } = prototype;
    prototype.getExtension = function (this: WebGLRenderingContext, name: string) {
      if (name !== 'WEBGL_compressed_texture_pvrtc') return getExtension.call(this, name as 'OCULUS_multiview');
      return { COMPRESSED_RGBA_PVRTC_4BPPV1_IMG: PVRTC };
    } as typeof getExtension;
    prototype.compressedTexImage2D = function (this: WebGLRenderingContext, ...args: unknown[]) {
      const [target, level, format, width, height] = args as [number, number, number, number, number];
      if (format !== PVRTC) return compressedTexImage2D.apply(this, args as never);
      // The compressed bytes are ignored: each pixel becomes 0, 0, 255, 128, and is uploaded as a
      // plain picture of the same size and level.
      const half = Uint8Array.from({ length: width * height * 4 }, (_, i) => [0, 0, 255, 128][i % 4]!);
      this.texImage2D(target, level, this.RGBA, width, height, 0, this.RGBA, this.UNSIGNED_BYTE, half);
    } as typeof compressedTexImage2D;
  }
}

/**
 * The number of fields so far decides the place, so the order of calls is the order on the stage:
 * with six fields there, the next one goes to 200, 100. The name must be pushed after that.
 */
function place<T extends Container>(name: string, view: T): T {
  view.position.set((fields.length % COLUMNS) * FIELD, Math.floor(fields.length / COLUMNS) * FIELD);
  fields.push(name);
  return stage.addChild(view);
}

/**
 * Returns the camera, so that callers can give it another target, background or effect afterwards.
 */
function scene(name: string, ...content: Sprite3D[]): Camera {
  const scene = new Scene3D(name);
  scene.setSize(FIELD, FIELD);
  const camera = new Camera();
  // Clears no colour, so the background of the stage stays visible around the content.
  camera.clearFlag = CameraClearFlags.DepthOnly;
  camera.fieldOfView = 40;
  camera.transform.position = new Vector3(0, 1, 4);
  for (const each of [camera, ...content]) scene.addChild(each);
  place(name, scene.view);
  return camera;
}

/**
 * Expects four corners of five numbers each: three for the place, two for the picture. Corners 1
 * and 2 are the diagonal that both triangles share.
 */
function quad(material: Material, corners: readonly number[]): MeshSprite3D {
  const declaration = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  ]);
  const vertices = new Uint8Array(Float32Array.from(corners).buffer);
  const sprite = new MeshSprite3D(new Mesh(declaration, vertices, Uint16Array.of(0, 1, 2, 2, 1, 3)));
  sprite._render.sharedMaterial = material;
  return sprite;
}
/**
 * Reaches 0.6 to each side of its middle, so two of them at -0.6 and 0.6 touch without
 * overlapping.
 */
function square(material: Material, x = 0, y = 1): MeshSprite3D {
  const sprite = quad(material, [-1, -1, 0, 0, 1, 1, -1, 0, 1, 1, -1, 1, 0, 0, 0, 1, 1, 0, 1, 0]);
  sprite.transform.position = new Vector3(x, y, 0);
  sprite.transform.localScale = new Vector3(0.6, 0.6, 0.6);
  // Marks it as something that never moves, for the merging in `start`.
  sprite.isStatic = true;
  return sprite;
}
function painted(values: Partial<UnlitMaterial>): UnlitMaterial {
  return Object.assign(new UnlitMaterial(), values);
}

/** Shows one side of the surrounding cube. */
function showSide(cube: TextureCube): Material {
  // The direction has a depth of 2 while x and y stay within 1 on a square, so every pixel looks
  // at the same side of the cube. The last argument picks the first smaller copy instead of the
  // full picture. The shader must be registered before the material names it.
  registerShader('Surroundings', {
    vertex: `attribute vec4 a_Position; uniform mat4 u_MvpMatrix; varying vec3 v_Way;
    void main() { v_Way = vec3(a_Position.xy, 2.0); gl_Position = u_MvpMatrix * a_Position; gl_Position.z = 0.0; }`,
    fragment: `uniform samplerCube u_Cube; varying vec3 v_Way;
    void main() { gl_FragColor = textureCubeLodEXT(u_Cube, v_Way, 1.0); }`,
  });
  const material = new Material();
  material.setShaderName('Surroundings');
  material._shaderValues.setTexture(Shader3D.propertyNameToID('u_Cube'), cube);
  return material;
}

/** A card that floats above a mirroring floor. */
function addMirror(): void {
  const holder = new Sprite3D();
  // Ten units wide, and a fifth of that after scaling: it lies at height 0 and reaches 1 to each
  // side.
  const floor = quad(new NxReflectionMaterial(), [-5, 0, -5, 0, 0, 5, 0, -5, 1, 0, -5, 0, 5, 0, 1, 5, 0, 5, 1, 1]);
  Object.assign(floor._render.sharedMaterial!, { _Color: new Vector4(0, 1, 1, 1) });
  floor.transform.localScale = new Vector3(0.2, 0.2, 0.2);
  holder.addChild(floor);
  const mirror = holder.addComponent(ReflectionCamera);
  // The mirror's camera has to be in the scene as well, so it hangs in the holder beside the
  // floor.
  holder.addChild(mirror.mirrorCamera);
  const card = square(painted({ albedoColor: new Vector4(1, 0.5, 0, 1) }));
  // With 0.6 to each side the card spans heights 0.1 to 1.3, so it floats just above the floor.
  card.transform.position = new Vector3(0.2, 0.7, -0.6);
  // The main camera exists only once `scene` has built everything, so the mirror is told of it
  // afterwards.
  mirror.mainCamera = scene('a mirror', holder, card);
  mirror.mirrorPlane = floor;
}

async function start(): Promise<void> {
  // Must come before the renderer is opened, so that whatever asks the new context for its
  // extensions finds the pretended one.
  pretendPhone();
  const pixi = await openPixi(400, 300, '#304060');
  device.init(pixi);
  NxLib.init();

  scene('a figure', Sprite3D.instantiate(await WorldLoader.load<Sprite3D>('model/captain.lhdata')));
  const red = await WorldLoader.load<Texture2D>('red.ktx');
  scene('a compressed surface', square(painted({ albedoTexture: red })));
  scene('surroundings', square(showSide(await WorldLoader.load<TextureCube>('sky.ltc'))));
  const box = new Sprite3D();
  // One material for both squares, and both are static.
  const green = painted({ albedoColor: new Vector4(0, 1, 0, 1) });
  for (const x of [-0.6, 0.6]) box.addChild(square(green, x));
  scene('merged things', box);
  // Called when the box already hangs in its scene.
  StaticBatchManager.combine(box);

  for (const [name, url] of Object.entries({
    'a small picture': 'red.pvr?v=1&w=4&h=4',
    'a clear picture': 'blue.pvr',
  })) {
    const picture = place(name, new Sprite((await loader.load<Texture>(url, 'image'))!));
    // Both get the same size whatever their files hold, and stay within their field of 100.
    picture.setSize(60);
  }

  const shot = scene('a hidden camera', square(painted({ albedoColor: new Vector4(1, 1, 0, 1) })));
  // From here on the camera draws into this texture, and its own field stays empty; the test takes
  // that field as its measure for the background. The next field shows the texture.
  shot.renderTarget = new RenderTexture(FIELD, FIELD, true);
  shot.clearFlag = CameraClearFlags.SolidColor;
  place('its picture', new Sprite(shot.renderTarget.texture));

  const bright = scene('a glow', square(painted({ albedoColor: new Vector4(1, 0.9, 0.8, 1) })));
  // A black ground instead of the stage's colour: only the card, with parts from 0.8 to 1, is
  // brighter than the threshold of 0.5.
  bright.clearFlag = CameraClearFlags.SolidColor;
  bright.clearColor = new Vector4(0, 0, 0, 1);
  bright.postProcess = new PostProcess();
  const lens = { fastMode: false, dirtTexture: red, dirtIntensity: 4 };
  bright.postProcess.addEffect(Object.assign(new BloomEffect(), { intensity: 12, threshold: 0.5, ...lens }));

  const trail = new TrailSprite3D();
  trail._render.sharedMaterial = painted({ albedoColor: new Vector4(1, 1, 1, 1) });
  trail.trailFilter.time = 100;
  scene('a trail', trail);
  scene('particles', Sprite3D.instantiate(await WorldLoader.load<Sprite3D>('effect/fire_human.lhdata')));

  addMirror();

  // Without an argument time stands still, so the test can draw again after the loss and expect
  // the same picture.
  const draw = (milliseconds = 0): void => {
    timer.advance(milliseconds);
    pixi.render(stage);
  };
  // A trail only appears behind something that moves: it goes from -1 to 0.9 in steps of 0.1. The
  // 600 milliseconds also give the particles time to appear.
  for (let i = 0; i < 20; i++) {
    trail.transform.position = new Vector3(i / 10 - 1, 1, 0);
    draw(30);
  }
  // Set last, because the test waits for it: by then everything is loaded, placed and drawn.
  Object.assign(window, { kinds: { fields, draw, pixi } });
}
start().catch((error: Error) => console.error(error.stack));
