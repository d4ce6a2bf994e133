import { Vector3 } from 'three/src/math/Vector3.js';
import { Lang } from '#core/config/Lang';
import { LogUtil } from '#core/device/LogUtil';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Scene3D } from '#engine/world/Scene3D';
import type { Sprite3D } from '#engine/world/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { FuiUtil } from '#ui/FuiUtil';
import { PackNameEnum } from '#ui/PackNameEnum';
import { G } from './G';

/** A node for the film, and the names that lead to its place: "camera/card_01". */
export interface SubEffect {
  name: string;
  node: Sprite3D;
}

/** Where the skip button stands on a screen of 720 by 1280. */
const SKIP = { x: 590, y: 1087 };
const WIDTH = 720;
const HEIGHT = 1280;

/** A film that takes the whole screen for its time; the player may skip it. It brings its own camera. */
export class FullScreenEffect {
  private scene?: Scene3D;
  private skip?: GObject | null;
  private isOver = false;
  private ended!: (isSkipped: boolean) => void;

  private constructor(private readonly subEffects: readonly SubEffect[]) {}

  /** Answers whether the player skipped it. A film that can't be loaded ends after its time all the same. */
  static show(url: string, time: number, subEffects: readonly SubEffect[] = []): Promise<boolean> {
    const film = new FullScreenEffect(subEffects);
    return new Promise((done) => {
      film.ended = done;
      timer.once(time, film, film.end, [false]);
      void WorldLoader.load<Sprite3D>(url).then(
        (model) => film.open(model),
        () => LogUtil.debug(`加载模型失败 ${url}`),
      );
    });
  }
  /** One after another; a skip ends them all. */
  static async showAll(urls: readonly string[], times: readonly number[], nodes: SubEffect[][] = []): Promise<void> {
    await Promise.all(urls.map((url) => WorldLoader.load(url).catch(() => undefined)));
    for (const [i, url] of urls.entries()) if (await FullScreenEffect.show(url, times[i]!, nodes[i])) return;
  }

  private open(model: Sprite3D): void {
    if (this.isOver) return;
    FullScreenEffect.setGameVisible(false);
    this.scene = new Scene3D('film');
    model.transform.localPosition = new Vector3();
    this.scene.addChild(model);
    stage.view.addChild(this.scene.view);
    this.attach(model);

    const scale = stage.height / HEIGHT;
    this.skip = FuiUtil.createObject(PackNameEnum.Common, 'ButtonSkipChinese');
    if (!this.skip) return;
    this.skip.setXY((SKIP.x * stage.width) / WIDTH, SKIP.y * scale + (scale > 1 ? 40 : 0));
    this.skip.on('click', this, () => this.end(true));
    stage.view.addChild(this.skip.display);
  }
  private attach(model: Sprite3D): void {
    for (const { name, node } of this.subEffects) {
      let place: Sprite3D | undefined = model;
      for (const step of name.split('/').filter(Boolean)) {
        place = place.getChildByName(step);
        if (place) continue;
        LogUtil.error(Lang.get('FullScreenEffect.addSubEffect 出差！'), step);
        break;
      }
      place?.addChild(node);
    }
  }
  private static setGameVisible(isVisible: boolean): void {
    root.visible = isVisible;
    G.sceneManager.gameScene.visible = isVisible;
  }

  private end(isSkipped: boolean): void {
    if (this.isOver) return;
    this.isOver = true;
    timer.clearAll(this);
    for (const { node } of this.subEffects) node.destroy();
    this.skip?.dispose();
    this.scene?.destroy();
    FullScreenEffect.setGameVisible(true);
    this.ended(isSkipped);
  }
}
