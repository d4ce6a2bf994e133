import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Scene3D } from '#engine/world/scene/Scene3D';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { G } from './G';

/** A node of the film, and the names of the nodes that lead to its place: "camera/card_01". */
export interface SubEffect {
  name: string;
  node: Sprite3D;
}

/** Where the skip button stands on a screen of 720 by 1280. */
const SKIP = { x: 590, y: 1087 };
const WIDTH = 720;
const HEIGHT = 1280;

/** A film that covers the whole screen. The player can skip it. It has a camera of its own. */
export class FullScreenEffect {
  /** How many cover the game: the next one begins before the last has gone. */
  private static covering = 0;
  /** Whether the march was visible before. */
  private static hidesGame = false;
  private scene?: Scene3D;
  private skip?: GObject | null;
  private isOver = false;

  private constructor(
    private readonly subEffects: readonly SubEffect[],
    private readonly ended: (isSkipped: boolean) => void,
  ) {}

  /** Plays films one after another without showing the game in between. Skipping ends all of them. */
  static async showAll(urls: readonly string[], times: readonly number[], nodes: SubEffect[][] = []): Promise<void> {
    await Promise.all(urls.map((url) => WorldLoader.load(url).catch(() => undefined)));
    await new Promise<void>((done) => {
      const show = (i: number): void => {
        const ended = (isSkipped: boolean): void => (isSkipped || i + 1 === urls.length ? done() : show(i + 1));
        FullScreenEffect.createFullScreenEffect(urls[i]!, times[i]!, nodes[i] ?? [], ended);
      };
      show(0);
    });
  }

  /** Plays one film. If it can't be loaded, the end still comes after its usual time. */
  private static createFullScreenEffect(
    url: string,
    time: number,
    subEffects: readonly SubEffect[],
    ended: (isSkipped: boolean) => void,
  ): void {
    const film = new FullScreenEffect(subEffects, ended);
    timer.once(time, film, film.end, [false]);
    const ready = WorldLoader.getRes<Sprite3D>(url);
    if (ready) film.open(ready);
    else {
      void WorldLoader.load<Sprite3D>(url).then(
        (model) => film.open(model),
        () => LogUtil.debug(`加载模型失败 ${url}`),
      );
    }
  }

  private open(model: Sprite3D): void {
    if (this.isOver) return;
    const { gameScene } = G.sceneManager;
    if (!FullScreenEffect.covering++) FullScreenEffect.hidesGame = gameScene.visible;
    root.visible = false;
    gameScene.visible = false;
    this.scene = new Scene3D('film');
    model.transform.localPosition = new Vector3();
    this.scene.addChild(model);
    stage.view.addChild(this.scene.view);
    this.addSubEffect(model);

    const scale = stage.height / HEIGHT;
    this.skip = FuiUtil.createObject(PackNameEnum.Common, 'ButtonSkipChinese');
    if (!this.skip) return;
    this.skip.setXY((SKIP.x * stage.width) / WIDTH, SKIP.y * scale + (scale > 1 ? 40 : 0));
    stage.view.addChild(this.skip.display);
    stage.on('press', this, this.onClickSkip);
  }
  /** The interface is hidden, so presses are handled here. */
  private onClickSkip({ stageX, stageY }: PointerEvent2D): void {
    if (this.skip?.hit(stageX, stageY)) this.end(true);
  }
  private addSubEffect(model: Sprite3D): void {
    for (const { name, node } of this.subEffects) {
      let place: Sprite3D | undefined = model;
      for (const step of name.split('/').filter(Boolean)) {
        place = place.getChildByName(step);
        if (place) continue;
        Framework.logError(Lang.get('FullScreenEffect.addSubEffect 出差！'), step);
        break;
      }
      if (!place) continue;
      node.transform.localPosition = new Vector3();
      node.transform.localRotation = new Quaternion();
      place.addChild(node);
    }
  }
  private end(isSkipped: boolean): void {
    if (this.isOver) return;
    this.isOver = true;
    timer.clearAll(this);
    stage.off('press', this, this.onClickSkip);
    this.ended(isSkipped);
    // the last picture stays until the window that follows is open
    timer.frameOnce(1, this, this.leave);
  }
  private leave(): void {
    for (const { node } of this.subEffects) node.destroy();
    this.skip?.dispose();
    if (!this.scene) return;
    this.scene.destroy();
    if (--FullScreenEffect.covering) return;
    root.visible = true;
    if (FullScreenEffect.hidesGame) G.sceneManager.gameScene.visible = true;
  }
}
