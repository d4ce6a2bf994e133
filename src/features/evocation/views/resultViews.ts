import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { heroVoiceTable } from '#core/tables/t_hero_voice';
import { summonPoolTable } from '#core/tables/t_summon_pool';
import { Color } from '#core/values/Color';
import type { GButton } from '#engine/interface/GButton';
import type { GLoader } from '#engine/interface/GLoader';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemUtil } from '#rules/items/ItemUtil';
import { Draw } from '#rules/summon/draws';
import type {
  EvocationRewardEndShowView as EndFields,
  EvocationHeroItem as ItemFields,
  EvocationNewHeroShowView as NewFields,
} from '#ui/fields/Evocation';
import type { GRichTextField } from '#ui/parts/GRichTextField';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { draw } from '../draw';
import { GROUNDS, type Reveal } from '../lotteryC2S';

interface Shown {
  worth: Reveal[];
  heroes: Reveal[];
  poolId: number;
}
const VOICES = 'herovoice';
const INTRODUCTION = 1;
const SECONDS = 5;

/** Heroes worth a moment of their own come one after another. */
export class EvocationNewHeroShowView extends BaseWindow<NewFields> {
  private result!: Shown;
  private turn = 0;
  private left = SECONDS;
  private voice = '';

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationNewHeroShowView');
    this.isPopup = false;
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    this.loadBg(GROUNDS.hero);
    this.view.on('click', this, this.next);
    for (const button of [this.view.btn_skill, this.view.btn_ping, this.view.btn_share]) button.visible = false;
  }
  override updateAll(result: Shown): void {
    this.result = result;
    this.turn = -1;
    this.view.setSize(root.width, root.height);
    timer.loop(1000, this, this.countSecond);
    this.next();
  }
  private countSecond(): void {
    if (--this.left <= 0) this.next();
    this.view.tipTxt.text = Lang.get('点击空白区域关闭（{0}秒）', this.left);
  }
  private next(): void {
    const reveal = this.result.worth[++this.turn];
    this.fallSilent();
    if (!reveal) {
      this.close();
      ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationRewardEndShowView, { ...this.result });
      return;
    }
    const hero = heroTable.get(reveal.heroId)!;
    const { view } = this;
    this.left = SECONDS;
    view.tipTxt.text = Lang.get('点击空白区域关闭（{0}秒）', this.left);
    const figure = view.heroModel;
    figure.heroId = hero.id;
    Tween.clearAll(figure);
    figure.alpha = 0;
    Tween.to<GObject>(figure, { alpha: 1 }, 400);
    view.c_new.selectedIndex = reveal.isNew ? 1 : 0;
    view.c_star.selectedIndex = hero.star;
    view.c_phyle.selectedIndex = hero.phyle;
    view.txt_heroName.text = hero.name;
    view.txt_positioning.text = hero.positioning;
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(hero.career);
    const line = heroVoiceTable.where({ voiceGroup: hero.voiceGroup, type: INTRODUCTION })[0];
    view.txt_voice.text = line?.text ?? '';
    this.voice = line?.sound ?? '';
    if (this.voice) AudioManager.playVoice2(this.voice, VOICES);
  }
  private fallSilent(): void {
    if (this.voice) AudioManager.stopSound(this.voice, VOICES);
    this.voice = '';
  }
  override onHide(): void {
    timer.clear(this, this.countSecond);
    this.fallSilent();
    super.onHide();
  }
}

export class EvocationHeroItem extends ListRenderer<Reveal, ItemFields> {
  override setData(reveal: Reveal): void {
    super.setData(reveal);
    const hero = heroTable.get(reveal.heroId);
    if (!hero) return;
    const { view } = this;
    view.loader_heroCard.url = HeroUtil.getCardUrl(hero.id);
    view.loader_camp.url = HeroUtil.getPhyleIconUrl(hero.phyle, true);
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(hero.career);
    view.img_frameStar.color = HeroUtil.getFrameColor(hero.star);
    view.txt_heroName.text = hero.name;
    view.starDisplay.star = hero.star;
  }
}

/** Everybody who came, and the way to call again. */
export class EvocationRewardEndShowView extends BaseWindow<EndFields> {
  private poolId = 0;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationRewardEndShowView');
    this.isPopup = false;
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg(GROUNDS.all);
    view.loader_title.url = URLManager.getPkgResUrl(PackNameEnum.Evocation, 'getRole');
    view.btn_back.onClick(this, () => this.close());
    const again = (kind: Draw) => (): void => {
      if (draw(summonPoolTable.where({ id: this.poolId })[0]!, kind)) this.close();
    };
    for (const button of [view.once_btn, view.once_notenough_btn]) button.onClick(this, again(Draw.Once));
    for (const button of [view.ten_btn, view.ten_notenough_btn]) button.onClick(this, again(Draw.Ten));
  }
  override updateAll({ heroes, poolId }: Shown): void {
    const { view } = this;
    this.poolId = poolId;
    view.setSize(root.width, root.height);
    view.c1_ten.selectedIndex = heroes.length > 1 ? 1 : 0;
    view.c_isNeedBtn.selectedIndex = 0;
    view.list_heroes.data = heroes;
    view.list_heroes.doAnimateShow();
    this.showCost(Draw.Once, view.loader_singleDrawIcon, view.txt_singleDrawAmount, view.once_btn);
    this.showCost(Draw.Ten, view.loader_tenDrawIcon, view.txt_tenDrawAmount, view.ten_btn);
  }
  private showCost(kind: Draw, icon: GLoader, text: GRichTextField, button: GButton): void {
    const cost = Cache.evocation.costOf(summonPoolTable.where({ id: this.poolId })[0]!, kind);
    button.visible = !!cost;
    icon.visible = !!cost;
    if (!cost) {
      text.text = '';
      return;
    }
    const owned = ItemUtil.getItemCount(cost.id);
    const color = owned >= cost.itemAmount ? Color.Green : Color.Red;
    icon.url = cost.getIconRes();
    text.text = `<font color='${color}'>${owned}</font>/${cost.itemAmount}`;
  }
}
