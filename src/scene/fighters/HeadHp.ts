import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import type { FightHeroBar } from '#ui/fields/Common';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { sceneLayers } from '../sceneLayers';

/** The smallest horizontal distance between two bars. */
const ACROSS = 104;
const BAR = 9;
const NAME = 35;
/** Keeps speech bubbles off the icons of the march: those on the right have labels. */
const RIGHT = 216;
/** On the left up to three stand in a row, and below it nothing: there bubbles stay with those who speak. */
const leftAt = (top: number): number => (top < stage.inset + 426 ? 268 : 8);

/** Life, name and race of a fighter, over its head. */
export class HeadHp {
  private readonly view: (GComponent & FightHeroBar) | null;
  /** The bar's place over the head, before it makes room for others. */
  private wish = { x: 0, y: 0, scale: 1 };
  private raised = 0;
  private static readonly shown = new Set<HeadHp>();
  private tween?: Tween;

  constructor(name: 'FightHeroBar' | 'FightHeroEnemyBar') {
    const view = FuiUtil.createComponent<FightHeroBar>(PackNameEnum.Common, name);
    this.view = view;
    if (!view) return;
    view.setPivot(0.5, 0.5, true);
    view.touchable = false;
    view.talk.visible = false;
    view.buffList.numItems = 0;
    view.buffList.visible = false;
    sceneLayers.hpLayer.addChild(view.display);
    HeadHp.shown.add(this);
  }

  /** `scale` is 1 for fighters close by, and less for those further away. */
  updatePos(x: number, y: number, scale = 1): void {
    const { view } = this;
    if (!view) return;
    this.wish = { x, y, scale };
    this.raised += (this.wayFor() - this.raised) * 0.3;
    view.setScale(scale, scale);
    view.setXY(Math.floor(x), Math.floor(y - this.raised));
    // words stay as large as others, however far away the fighter is: a phone shows half of it
    view.nameObj.setScale(1 / scale, 1 / scale);
    if (!view.talk.visible) return;
    view.talk.setScale(1 / scale, 1 / scale);
    // keeps speech bubbles of fighters at the edge on the screen
    const half = view.talk.width / 2;
    const left = leftAt(view.talk.localToGlobal(0, 0).y);
    const inside = Math.min(Math.max(x, left + half), stage.width - RIGHT - half);
    view.talk.x = (view.width - view.talk.width) / 2 + (inside - x) / scale;
  }
  /** Moves the bar up if a fighter in front has one at the same place. */
  private wayFor(): number {
    const { x, y, scale } = this.wish;
    const before = [...HeadHp.shown]
      .filter(
        ({ view, wish }) => view?.visible && wish.y > y && Math.abs(wish.x - x) < (ACROSS * (wish.scale + scale)) / 2,
      )
      .sort((a, b) => b.wish.y - b.raised - a.wish.y + a.raised);
    let top = y;
    for (const { view, wish, raised } of before) {
      const room = BAR * scale + (view!.nameObj.visible ? NAME : BAR * wish.scale);
      if (Math.abs(wish.y - raised - top) < room) top = wish.y - raised - room;
    }
    return y - top;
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
    if (!this.view) return;
    // an empty list would still cost a draw call
    this.view.buffList.visible = urls.length > 0;
    this.view.buffList.data = urls;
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
    HeadHp.shown.delete(this);
    this.tween?.stop();
    this.view?.dispose();
  }
}
