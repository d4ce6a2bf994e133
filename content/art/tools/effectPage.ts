/** Shows an effect as the client does, around a figure or alone, at several moments beside each other. */
import { Container, WebGLRenderer } from 'pixi.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { timer } from '#engine/stage/Timer';
import { Animator } from '#engine/world/animation/Animator';
import { device } from '#engine/world/drawing/Device';
import { Camera } from '#engine/world/scene/Camera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import '#engine/world/files/readers';
import { NxLib } from '#render/NxLib';

const SIZE = 200;
/** As bright as most grounds. */
const GROUND = new Vector4(0.33, 0.48, 0.72, 1);
/**
 * Milliseconds of one frame at 60 frames a second.
 */
const FRAME = 1000 / 60;
/** Effects of the interface count in its units. */
const FAR = 800;

async function start(): Promise<void> {
  const canvas = document.createElement('canvas');
  const wanted = { alpha: false, antialias: true, depth: true, stencil: true };
  const context = canvas.getContext('webgl2', wanted) as WebGL2RenderingContext;
  const pixi = new WebGLRenderer();
  await pixi.init({ canvas, context, width: SIZE, height: SIZE, antialias: true });
  device.init(pixi);
  NxLib.init();
  // Loaded once and kept; each strip that needs a figure places its own instance of it.
  const figure = await WorldLoader.load<Sprite3D>('model/captain.lhdata');

  /** Times are seconds, heights metres. The answer is a picture's address. */
  async function strip(url: string, times: readonly number[], height: number, isInterface: boolean): Promise<string> {
    const scene = new Scene3D();
    scene.setSize(SIZE, SIZE);
    const camera = scene.addChild(new Camera());
    Object.assign(camera, { clearColor: GROUND, fieldOfView: 35 });
    // Interface effects are seen head-on from 800 units away, where 35 degrees take in about 504
    // units. Effects of the world are seen from slightly above, at a distance that suits a figure.
    camera.transform.position = isInterface ? new Vector3(0, 0, FAR) : new Vector3(0, 3, 5.5);
    camera.transform.lookAt(new Vector3(0, isInterface ? 0 : 0.9, 0));
    const stage = new Container();
    stage.addChild(scene.view);
    if (!isInterface) {
      const animator = Sprite3D.instantiate(figure, scene, false).getComponent(Animator)!;
      animator.cullingMode = Animator.CULLINGMODE_ALWAYSANIMATE;
      animator.play('idle');
    }
    const effect = Sprite3D.instantiate(await WorldLoader.load<Sprite3D>(url), scene, false);
    effect.transform.localPositionY = height;

    const out = document.createElement('canvas');
    Object.assign(out, { width: SIZE * times.length, height: SIZE });
    const paper = out.getContext('2d')!;
    // Draws the state before any time has passed, so a moment of 0 has a picture to copy.
    pixi.render(stage);
    let now = 0;
    times.forEach((time, i) => {
      // The clock runs on from one moment to the next and can't go back, so times must ascend. It
      // moves in whole frames and stops at the first one that reaches the moment: 0.12 seconds
      // takes 8 frames, about 133 ms.
      for (; now < time * 1000; now += FRAME) {
        timer.advance(FRAME);
        pixi.render(stage);
      }
      // The copy has to follow the render without an await between them: the context doesn't
      // preserve its drawing buffer, so the browser may clear it once the script yields.
      paper.drawImage(canvas, i * SIZE, 0);
    });
    stage.destroy({ children: true });
    return out.toDataURL('image/png');
  }
  // Set last, when the engine and the figure are ready, so a caller can wait for window.strip
  // before using it. If start fails, it never appears.
  Object.assign(window, { strip });
}
start().catch((error: Error) => console.error(error.stack));
