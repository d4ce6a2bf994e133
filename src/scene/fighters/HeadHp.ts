import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import type { FightHeroBar } from '#ui/fields/Common';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { sceneLayers } from '../sceneLayers';

/** Between what is said and the edge of the screen. */
const EDGE = 6;

/** Life, name and race of a fighter, over its head. */
export class HeadHp {
  private readonly view: (GComponent & FightHeroBar) | null;
  private tween?: Tween;

  constructor(name: 'FightHeroBar' | 'FightHeroEnemyBar') {
    const view = FuiUtil.createComponent<FightHeroBar>(PackNameEnum.Common, name);
    this.view = view;
    if (!view) return;
    view.setPivot(0.5, 0.5, true);
    view.touchable = false;
    view.talk.visible = false;
    view.buffList.numItems = 0;
    sceneLayers.hpLayer.addChild(view.display);
  }

  updatePos(x: number, y: number, scale = 1): void {
    const { view } = this;
    if (!view) return;
    view.setScale(scale, scale);
    view.setXY(Math.floor(x), Math.floor(y));
    if (!view.talk.visible) return;
    // whoever walks at the edge can be read all the same
    const reach = (view.talk.width / 2 + EDGE) * scale;
    const inside = Math.min(Math.max(x, reach), stage.width - reach);
    view.talk.x = (view.width - view.talk.width) / 2 + (inside - x) / scale;
  }
  updateValue(value: number, max: number, time = 0): void {
    if (!this.view) return;
    this.tween?.stop();
    const scaleX = max > 0 ? Math.min(value, max) / max : 0;
    if (time) this.tween = Tween.to(this.view.bar, { scaleX }, time);
    else this.view.bar.scaleX = scaleX;
  }

  get heroName(): string {
    return this.view?.heroName.text ?? '';
  }
  set heroName(name: string) {
    if (this.view) this.view.heroName.text = name;
  }
  set visible(isVisible: boolean) {
    if (this.view) this.view.visible = isVisible;
  }
  set showHp(isShown: boolean) {
    if (this.view) this.view.hp.visible = isShown;
    this.phyleVisible = isShown;
  }
  set showHeroName(isShown: boolean) {
    if (this.view) this.view.nameObj.visible = isShown;
  }
  set phyle(phyle: number) {
    if (this.view) this.view.fc_phyle.c1.selectedIndex = phyle;
  }
  set phyleVisible(isVisible: boolean) {
    if (this.view) this.view.fc_phyle.visible = isVisible;
  }

  set buffIcons(urls: string[]) {
    if (this.view) this.view.buffList.data = urls;
  }

  /** The fighter says something. */
  setTalk(text: string, done: () => void): void {
    const { view } = this;
    if (!view) return;
    view.talk.visible = true;
    view.talkContent.text = text;
    view.talkAction.play(() => {
      view.talk.visible = false;
      done();
    });
  }

  dispose(): void {
    this.tween?.stop();
    this.view?.dispose();
  }
}
