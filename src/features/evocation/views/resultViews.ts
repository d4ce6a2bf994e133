import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { Color } from '#core/values/Color';
import type { Controller } from '#engine/interface/Controller';
import type { GObject } from '#engine/interface/GObject';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { Draw } from '#rules/summon/draws';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import { GROUNDS, SHINES } from '#scene/summonFilm';
import type {
  EvocationRewardEndShowView as EndFields,
  EvocationHeroItem as ItemFields,
  EvocationNewHeroShowView as NewFields,
} from '#ui/fields/Evocation';
import { ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import type { GRichTextField } from '#ui/parts/GRichTextField';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ViewFromData } from '#ui/views/ViewFromData';
import { HeroVoice } from '#widgets/cells/HeroVoice';
import { drawAgain, tellLack } from '../draw';
import { keepDrawn } from '../drawn';
import type { Arrival, Reveal } from '../lotteryC2S';
import { EvocationAlertView } from './EvocationAlertView';

const SECONDS = 5;
/** Heroes with at least so many stars get an entrance effect. */
const BEST = 5;
/** For so many milliseconds the hero is a shadow, then so long the light grows on him. */
const [SHADOW, DAWN] = [750, 130];
/** When light bursts out behind him, so that it is large by then, and how long it lasts. */
const [FLASH, BURST] = [450, 1200];
/** A single hero is drawn larger by this factor. */
const ALONE = 2;
/** Shares of red, green and blue. */
const DARK = [0.05, 0.04, 0.14];
/** Milliseconds for which heroes have been seen before a finger that taps on can pay for more of them. */
const LOOK = 1000;
/** While one of these windows is open, the next hero isn't shown. */
const CLOSER = [PanelType.HeroCommentWindow, PanelType.HeroShareView, ModuleType.HeroIllustration];
/** Opens a hero in the book of heroes; closing it comes back here with the same data. */
function lookAt(hero: HeroRow, panel: PanelType, data: object): void {
  const from = new ViewFromData(hero, ModuleType.EvocationMainView, panel, { ...data });
  ViewManager.showView(ModuleType.HeroIllustration, null, from);
}

/** Shows rare and new heroes one after another. */
export class EvocationNewHeroShowView extends BaseWindow<NewFields> {
  private arrival!: Arrival;
  private turn = 0;
  private left = SECONDS;
  private readonly voice = new HeroVoice();
  private readonly light = { share: 1 };

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationNewHeroShowView');
    this.isPopup = false;
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    const { view } = this;
    this.fillPage();
    this.loadBg(GROUNDS.hero);
    this.ui3dEffect.addEffect3d(SHINES.halo, view.scene);
    view.on('click', this, this.next);
    const wire = (button: GObject, press: () => void): void => {
      button.on('click', this, (event: PointerEvent2D) => {
        event.stopped = true;
        press();
      });
    };
    wire(view.btn_skill, () => {
      const { arrival, turn, left, hero } = this;
      if (!hero) return;
      this.close();
      lookAt(hero, PanelType.EvocationNewHeroShowView, { ...arrival, turn, left });
    });
    wire(view.btn_ping, () => this.openWith(PanelType.HeroCommentWindow));
    wire(view.btn_share, () => this.openWith(PanelType.HeroShareView));
  }
  private get reveal(): Reveal | undefined {
    return this.arrival.worth?.[this.turn];
  }
  private get hero(): HeroRow | undefined {
    return heroTable.get(this.reveal?.heroId ?? 0);
  }
  private openWith(panel: PanelType.HeroCommentWindow | PanelType.HeroShareView): void {
    if (this.owned) ViewManager.showView(ModuleType.Hero, panel, this.owned);
  }
  /** Undefined while the hero is only shown before a choice. */
  private get owned(): TPlayerRole | undefined {
    return Cache.player.roles.findLast(({ heroId }) => heroId === this.reveal?.heroId);
  }

  /** After a visit to the book of heroes the same hero is shown for the rest of their time. */
  override updateAll(arrival: Arrival & { turn?: number; left?: number }): void {
    this.arrival = arrival;
    this.turn = arrival.turn ?? 0;
    timer.loop(1000, this, this.countSecond);
    this.present(arrival.left);
  }
  private countSecond(): void {
    if (CLOSER.some((view) => ViewManager.isShow(view))) return;
    if (--this.left <= 0) this.next();
    else this.tellTime();
  }
  private tellTime(): void {
    this.view.tipTxt.text = Lang.get('点击空白区域关闭（{0}秒）', this.left);
  }
  private next(): void {
    this.turn++;
    this.present();
  }
  private present(left = SECONDS): void {
    this.voice.stopVoice();
    const { reveal, hero, view } = this;
    if (!reveal || !hero) {
      this.end();
      return;
    }
    this.left = left;
    this.tellTime();
    view.btn_ping.enabled = view.btn_share.enabled = !!this.owned;
    view.heroModel.heroId = hero.id;
    this.enter(hero.star >= BEST);
    view.c_new.selectedIndex = reveal.isNew ? 1 : 0;
    view.c_star.selectedIndex = hero.star;
    view.loader_phyle.url = HeroUtil.getPhyleIconUrl(hero.phyle);
    view.txt_heroName.text = hero.name;
    view.txt_positioning.text = hero.positioning;
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(hero.career);
    view.txt_voice.text = this.voice.updateVoice(hero);
  }
  /** Lets a hero appear; the best ones are first a shadow without a name, until light flashes behind them. */
  private enter(isBest: boolean): void {
    const figure = this.view.heroModel;
    Tween.clearAll(figure);
    figure.alpha = 0;
    Tween.to<GObject>(figure, { alpha: 1 }, 400);
    Tween.clearAll(this.light);
    this.light.share = isBest ? 0 : 1;
    this.tint();
    this.view.getTransition('appear')?.play();
    this.view.group_introduction.visible = false;
    timer.clear(this, this.flash);
    timer.clear(this, this.lightUp);
    this.ui3dEffect.removeEffect3d(SHINES.burst);
    if (!isBest) {
      this.tell();
      return;
    }
    timer.once(FLASH, this, this.flash);
    timer.once(SHADOW, this, this.lightUp);
  }
  private tell(): void {
    this.view.group_introduction.visible = true;
    this.view.getTransition('tell')?.play();
  }
  private tint(): void {
    this.view.heroModel.display.tint = DARK.map((part) => part + (1 - part) * this.light.share);
  }
  private flash(): void {
    this.ui3dEffect.addEffect3d(SHINES.burst, this.view.scene, BURST);
    AudioManager.playUISound('lottery_best');
  }
  private lightUp(): void {
    Tween.to(this.light, { share: 1 }, DAWN).onUpdate = () => this.tint();
    this.tell();
  }
  /**
   * Opens the window with all heroes, if there are any. The next window opens before this one closes, so that no press
   * reaches the screen below.
   */
  private end(): void {
    const { worth: _, ...all } = this.arrival;
    if (all.heroes.length)
      ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationRewardEndShowView, all);
    this.close();
  }
  override onHide(): void {
    timer.clear(this, this.countSecond);
    timer.clear(this, this.flash);
    timer.clear(this, this.lightUp);
    this.voice.stopVoice();
    super.onHide();
  }
}

export class EvocationHeroItem extends ListRenderer<Reveal, ItemFields> {
  override clickSound = 'click_hero_card';
  /** It leads away, and lies where the heroes were tapped on one by one. */
  override isDeed = true;

  override setData(reveal: Reveal): void {
    super.setData(reveal);
    const hero = heroTable.get(reveal.heroId);
    if (!hero) return;
    const { view } = this;
    view.loader_heroCard.url = HeroUtil.getCardUrl(hero.id);
    view.loader_camp.url = HeroUtil.getPhyleIconUrl(hero.phyle);
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(hero.career);
    view.img_frameStar.color = HeroUtil.getFrameColor(hero.star);
    view.txt_heroName.text = hero.name;
    view.starDisplay.star = hero.star;
  }
}

/** All results of a draw, with buttons to draw again. */
export class EvocationRewardEndShowView extends BaseWindow<EndFields> {
  private arrival!: Arrival;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationRewardEndShowView');
    this.isPopup = false;
    // it fills the screen: shrinking, it would be a black card
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    const { view } = this;
    this.fillPage();
    this.loadBg(GROUNDS.all);
    view.btn_back.onClick(this, () => {
      this.arrival.after?.();
      this.close();
    });
    view.list_heroes.on('clickItem', this, (item: EvocationHeroItem) => {
      const hero = heroTable.get(item.getData()?.heroId ?? 0);
      if (!hero) return;
      this.close();
      lookAt(hero, PanelType.EvocationRewardEndShowView, this.arrival);
    });
    const again = (kind: Draw) => (): void => {
      if (this.arrival.pool && drawAgain(this.arrival.pool, kind)) this.close();
    };
    const poor = (kind: Draw) => (): void => {
      const { pool } = this.arrival;
      const cost = pool && EvocationUtil.getCostItemIdAndNum(pool, kind);
      this.close();
      if (cost) tellLack(cost);
    };
    // taps that hurry through the heroes don't pay for more of them
    for (const button of [view.once_btn, view.ten_btn]) button.pause = LOOK;
    view.once_btn.onClick(this, again(Draw.Once));
    view.ten_btn.onClick(this, again(Draw.Ten));
    view.once_notenough_btn.onClick(this, poor(Draw.Once));
    view.ten_notenough_btn.onClick(this, poor(Draw.Ten));
  }
  override close(): void {
    // now they have been seen
    keepDrawn([]);
    super.close();
  }
  override updateAll(arrival: Arrival): void {
    const { view } = this;
    const { heroes, pool, condition = '', goods } = arrival;
    if (goods) EvocationAlertView.ins?.roll(goods);
    // shown once: a player who comes back from the book of heroes opens the window with the same data
    this.arrival = { ...arrival, goods: undefined };
    view.loader_title.url = URLManager.getPkgResUrl(PackNameEnum.Evocation, condition ? 'rewardPreview' : 'getRole');
    view.txt_serialLotteryCondition.text = condition;
    view.c1_ten.selectedIndex = heroes.length > 1 ? 1 : 0;
    view.c_isNeedBtn.selectedPage = pool ? 'yes' : 'no';
    view.list_heroes.scale = heroes.length > 1 ? 1 : ALONE;
    view.list_heroes.data = heroes;
    view.list_heroes.animateType = ListAnimation.ScaleIn;
    view.list_heroes.doAnimateShow();
    this.showCost(Draw.Once, view.loader_singleDrawIcon, view.txt_singleDrawAmount, view.once_enough);
    this.showCost(Draw.Ten, view.loader_tenDrawIcon, view.txt_tenDrawAmount, view.ten_enough);
  }
  private showCost(kind: Draw, icon: GLoader, text: GRichTextField, enough: Controller): void {
    const { pool } = this.arrival;
    const cost = pool && EvocationUtil.getCostItemIdAndNum(pool, kind);
    enough.selectedPage = !cost ? 'none' : cost.enough ? 'costCovered' : 'costShort';
    if (!cost) return;
    icon.url = new ItemData(cost.itemId).getIconRes();
    const color = cost.enough ? Color.Green : Color.Red;
    text.text = `<font color='${color}'>${ItemUtil.getItemCount(cost.itemId)}</font>/${cost.num}`;
  }
}
