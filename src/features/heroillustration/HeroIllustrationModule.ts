/*
 * Draws the page of one hero with picture or model, skills, attributes and story button. updateAll
 * decides from the caller's data whether there is a list to leaf through, and showHero then
 * redraws the page for the chosen row; step reuses it for the neighbours. The attributes come
 * later from the server. A ViewFromData is kept so that goBack can reopen the view the player came
 * from.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { HeroRow } from '#core/tables/t_hero';
import { heroStoryTable } from '#core/tables/t_hero_story';
import { GameProxy } from '#net/GameProxy';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import type { Main } from '#ui/fields/HeroIllustration';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ViewFromData } from '#ui/views/ViewFromData';
import { HeroVoice } from '#widgets/cells/HeroVoice';
import { showHeroFacts } from '#widgets/cells/showHeroFacts';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** Shows any hero of the game, at the highest level of its star. */
export class HeroIllustrationModule extends BaseModule<Main> {
  /**
   * Set by showHero; the other methods rely on it, so nothing may read it before the first
   * updateAll.
   */
  private hero!: HeroRow;
  private fromData?: ViewFromData;
  /**
   * Empty unless the page was opened from PlayerIllustration; without entries both arrows stay
   * hidden.
   */
  private heroes: HeroRow[] = [];
  private readonly voice = new HeroVoice();

  constructor() {
    super(ModuleType.HeroIllustration, PackNameEnum.HeroIllustration);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('bg1.jpg', 'loader_bg1', PackNameEnum.Hero);
    view.btn_picture.onClick(this, this.showPic);
    view.btn_model.onClick(this, this.showModel);
    view.btn_left.onClick(this, () => this.step(-1));
    view.btn_right.onClick(this, () => this.step(1));
    view.btn_story.onClick(this, () => {
      // The voice would otherwise go on under the story.
      this.voice.stopVoice();
      ViewManager.showView(ModuleType.HeroStory, null, { hero: this.hero });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroStoryInfoUpdate, this, this.updateHeroStory);
  }
  override onShow(data?: unknown): void {
    // The voice below needs this.hero, so the update has to come first.
    super.onShow(data);
    this.voice.updateVoice(this.hero);
  }
  override updateAll(data: ViewFromData | { hero: HeroRow }): void {
    // A bare hero clears what an earlier opening left, so goBack won't return to an old view.
    this.fromData = data instanceof ViewFromData ? data : undefined;
    const { hero } = data;
    const isBook = this.fromData?.panelType === PanelType.PlayerIllustration;
    this.heroes = isBook ? HeroConfig.getIlluHeros(hero.phyle, 0) : [];
    this.view.c_arrow.selectedIndex = isBook ? 0 : 1;
    this.showHero(hero);
  }
  /**
   * Matches id and star together. A hero who isn't in the list gives 0 instead of -1: with an
   * empty list, 0 > 0 and 0 < -1 both fail, and neither arrow shows.
   */
  private get currentIndex(): number {
    return Math.max(
      0,
      this.heroes.findIndex(({ id, star }) => id === this.hero.id && star === this.hero.star),
    );
  }
  private showHero(hero: HeroRow): void {
    this.hero = hero;
    const { view } = this;
    const limit = HeroConfig.getLevelLimit(hero.star);
    view.btn_left.visible = this.currentIndex > 0;
    view.btn_right.visible = this.currentIndex < this.heroes.length - 1;
    showHeroFacts(view, hero);
    view.txt_level.text = `${limit}/${limit}`;
    // No stage counts as one, so max and value don't fall to 0.
    const stages = HeroConfig.getMaxStage(hero.id, hero.star) || 1;
    view.stageList.max = stages;
    view.stageList.value = stages;
    view.starList.isShowBg = HeroConfig.getMaxStar(hero.id) > hero.star;
    view.starList.star = hero.star;
    view.list_skill.data = SkillConfig.getSkillInfos(hero.skills);
    // A hero without a model opens on the picture; turnTo gives a notice if that is missing too.
    if (hero.skeleton) this.showModel();
    else this.showPic();
    this.updateHeroStory();
    this.updateAttr();
  }
  private updateAttr(): void {
    const { view, hero } = this;
    GameProxy.player.getTujianAttr(hero.id, hero.star, (attributes, combat, skills) => {
      // The player may have stepped on before the answer came; an answer for a hero no longer
      // shown is dropped.
      if (this.hero !== hero) return;
      // Missing attributes count as 0, so each of the four parts below gets a text.
      const values = [attributes[0], attributes[1], attributes[2], attributes[3]].map((value) => String(value ?? 0));
      view.txt_fight.text = String(combat);
      [view.comp_life, view.comp_attack, view.comp_defence, view.comp_attackSpeed].forEach((part, i) => {
        part.txt_value.text = values[i]!;
      });
      // Replaces the skills that showHero took from the hero's row.
      view.list_skill.data = SkillConfig.getSkillInfosByIds(skills);
    });
  }
  private updateHeroStory(): void {
    const { view, hero } = this;
    view.btn_story.visible = heroStoryTable.where({ heroId: hero.id }).length > 0;
    RedTipUtil.setCompRedTip(view.btn_story, Cache.heroStory.isRedHeroStory(hero.id));
  }
  private showPic(): void {
    if (this.turnTo(this.hero.picture, true)) this.view.loader_picture.url = HeroUtil.getPictureUrl(this.hero.id);
  }
  private showModel(): void {
    if (this.turnTo(this.hero.skeleton, false)) this.view.heroModel.heroId = this.hero.id;
  }
  /** Makes room for the picture or the model; returns whether there is one. */
  private turnTo(file: string, isPicture: boolean): boolean {
    const { view } = this;
    if (!file) {
      notices.roll(Lang.get('资源优化中'));
      return false;
    }
    view.c_btn.selectedIndex = isPicture ? 1 : 0;
    view.loader_picture.visible = isPicture;
    view.heroModel.visible = !isPicture;
    return true;
  }
  private step(by: number): void {
    // Past either end there is no row, as with heroes[-1] from the first hero, and the page stays
    // as it is.
    const hero = this.heroes[this.currentIndex + by];
    if (!hero) return;
    this.showHero(hero);
    this.voice.updateVoice(this.hero);
    this.view.heroModel.tweenHeroModel();
  }

  protected override goBack(): void {
    super.goBack();
    const { fromData: from } = this;
    if (from?.isNeedOpenFromViewOnClose) ViewManager.showView(from.moduleType, from.panelType, from.extData);
    // Raised even if no view is reopened; from is undefined when the page was opened with a bare
    // hero.
    Dispatcher.raise(LocalEventName.HeroIllustrationClosed, from);
  }
  override onHide(): void {
    this.voice.stopVoice();
    super.onHide();
  }
}
