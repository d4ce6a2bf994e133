/*
 * Draws a bond as a list row, in two forms with a common abstract base. The base fills in the
 * heroes, status, effects and reward, and sends the unlock request; when the answer comes, it asks
 * the form to play the story. One form opens a separate story window, while the other unfolds and
 * plays the story in a panel of its own. Unfolding a row folds up its neighbours, so rows of a
 * list act on each other through the list's children.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import type { HeroRelationRow } from '#core/tables/t_hero_relation';
import { Color } from '#core/values/Color';
import type { GTextField } from '#engine/interface/GTextField';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { HeroRelationItem as Fields, HeroRelationItem2 as Fields2 } from '#ui/fields/HeroRelation';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';
import type { HeroItem } from '#widgets/cells/HeroItem';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Bond, heroesOf } from '../HeroRelationCache';

/** Attributes whose growth is a disadvantage: shown without a plus. */
const HARMFUL = [24, 25];
/** Names of heroes who don't count yet; black can't be read on this ground. */
const DIM = '#9ca9c0';
/**
 * Heights of a HeroRelationItem2 row without and with its story.
 */
const CLOSED = 258;
const OPEN = 781;

/**
 * Joins the attributes into one line, with two spaces between them. An attribute named A with
 * value 5 reads "A+5", or "A5" if its type is 24 or 25.
 */
function gainsText(attributes: number[][]): string {
  const infos = AttrUtil.parseByAttributes(attributes);
  return infos.map((info) => `${info.name}${HARMFUL.includes(info.type) ? '' : '+'}${info.attrValue}`).join('  ');
}
export const pictureOf = ({ id }: HeroRelationRow): string =>
  URLManager.getImgUrl(`${id}.png`, PackNameEnum.HeroRelation);
/** The effects of a bond, those for all heroes first. Without `color` the values have the colour of the text. */
export function effectsOf(row: HeroRelationRow, color = '', together = '羁绊英雄同时上阵时：'): string[] {
  // An effect's value is either a skill id, shown by the skill's description, or a list of
  // attributes. A skill that isn't found gives an empty text.
  const textOf = (value: number[][] | number): string =>
    typeof value === 'number' ? (SkillConfig.getSkillById(value)?.desc ?? '') : gainsText(value);
  // At most two effects are returned, as many as a row has text fields for.
  return Cache.heroRelation
    .getRelationEffects(row)
    .slice(0, 2)
    .map(({ type, value }) => {
      const text = textOf(value);
      // The label depends on the type: 0 is for all heroes, anything else for heroes fielded
      // together. Just the value is coloured, not the label.
      return Lang.get(type ? together : '全体英雄：') + (color ? HtmlUtil.addColor(text, color) : text);
    });
}

/** A bond with its heroes, its effects, and its story. */
abstract class RelationRow<F extends Fields> extends ListRenderer<HeroRelationRow, F> {
  /**
   * These three are the looks that a subclass may override; setData reads them each time it draws.
   */
  protected readonly goodColor: string = Color.Color_2;
  protected readonly lockColor: string = Color.Red;
  protected readonly together: string = '羁绊英雄同时上阵时：';

  override initOptUI(): void {
    const { view } = this;
    view.btn_desc.onClick(this, () =>
      ViewManager.showView(ModuleType.Common, PanelType.ModuleDescWindow, { desc: this.getData()!.desc }),
    );
    view.btn_unlock.onClick(this, this.unlock);
    view.list_relationHeroes.on('clickItem', this, () => {
      const hero = view.list_relationHeroes.selectedData as HeroRow;
      ViewManager.showView(ModuleType.HeroIllustration, null, { hero });
    });
  }
  override setData(row: HeroRelationRow): void {
    super.setData(row);
    const { view } = this;
    const { player, heroRelation } = Cache;
    const heroes = heroesOf(row);
    // The same test feeds the count in the title and the greying of the faces, so the two agree.
    const counts = ({ id }: HeroRow): boolean => player.isActivedHero(id, row.needStar);
    const known = heroes.filter(counts).length;
    const status = heroRelation.getRelationStatus(row.id);
    const isFull = known === heroes.length;
    // With 2 of 3 heroes counting, the title ends in a red "2/3"; with all three, "3/3" has the
    // other colour.
    const count = HtmlUtil.addColor(`${known}/${heroes.length}`, isFull ? Color.Color_12 : Color.Red);
    // Only the first reward is shown, and a bond without one leaves the text empty.
    const [reward] = RewardUtil.parseConsumeToItemDatas(row.reward);
    const effects = effectsOf(row, status === Bond.Active ? this.goodColor : '', this.together);
    view.btn_desc.visible = !!row.desc;
    view.txt_name.text = `${row.name}(${count})`;
    view.list_relationHeroes.data = heroes;
    // Cells are matched to heroes by index, so the list must have its data before this runs.
    heroes.forEach((hero, i) => this.showHero(view.list_relationHeroes.getChildAt(i) as HeroItem, row, counts(hero)));
    // The status is used directly as a page index, so the values of Bond and the pages of this
    // controller must stay in the same order.
    view.c_status.selectedIndex = status;
    view.txt_lock.text = row.needStar ? Lang.get('全部{0}星解锁', row.needStar) : '';
    view.txt_lock.color = this.lockColor;
    view.txt_reward.text = reward ? Lang.get('奖励：') + RewardUtil.getHtmlImgTag(reward) : '';
    view.txt_firstEffect.text = effects[0] ?? '';
    view.txt_secondEffect.text = effects[1] ?? '';
    RedTipUtil.setCompRedTip(view.btn_unlock, status === Bond.Due);
  }
  private showHero(cell: HeroItem, { needStar }: HeroRelationRow, counts: boolean): void {
    // Some cells wrap the hero cell in their view, others are the hero cell. Level and star go to
    // the inner one, greying to the outer one.
    const face = (cell.view as { heroItem?: HeroItem }).heroItem ?? cell;
    face.isShowLevel = false;
    face.star = needStar;
    const { txt_name } = cell.view as { txt_name?: GTextField };
    if (txt_name) txt_name.color = counts ? Color.White : DIM;
    cell.setGrayedIcon(!counts);
    cell.setGrayedStarList(!counts);
  }
  private unlock(): void {
    const row = this.getData()!;
    const { txt_firstEffect, txt_secondEffect } = this.view;
    // the row may show another bond when the answer comes
    const news = {
      heros: heroesOf(row),
      effect1: txt_firstEffect.text,
      effect2: txt_secondEffect.text,
      needStar: row.needStar,
    };
    GameProxy.heroRelation.unlock(row.id, () => {
      // Stored before the story starts, because the end of the story reads it to announce the
      // bond. The announcement window clears it when it hides.
      Cache.heroRelation.activeData = news;
      this.playStory(row);
    });
  }
  protected abstract playStory(cfg: HeroRelationRow): void;
}

export class HeroRelationItem extends RelationRow<Fields> {
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_viewStory.onClick(this, () => this.playStory(this.getData()!));
  }
  protected override playStory(cfg: HeroRelationRow): void {
    ViewDelayManager.instance.showView(ModuleType.HeroRelation, PanelType.HeroRelationStoryWindow, { cfg });
  }
}
/** A row with a picture; a press opens it, and the story plays inside. */
export class HeroRelationItem2 extends RelationRow<Fields2> {
  protected override readonly goodColor = Color.Color_12;
  protected override readonly lockColor = Color.Color_12;
  protected override readonly together = '羁绊上阵时：';

  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    view.storyPanel.closed = () => this.showStory(false);
    // These parts answer presses themselves. Unless the event is stopped, the same press would
    // also reach the row and open or close its story.
    for (const part of [view.btn_desc, view.list_relationHeroes])
      part.on('click', this, (event: PointerEvent2D) => (event.stopped = true));
    this.on('click', this, () => {
      // A bond that isn't active yet doesn't unfold when pressed.
      const isOwned = Cache.heroRelation.getRelationStatus(this.getData()!.id) === Bond.Active;
      if (isOwned) this.showStory(!this.isOpen);
    });
  }
  override setData(row: HeroRelationRow): void {
    // Must be read before super.setData replaces the bond. A redraw with the same bond leaves its
    // story playing, while a cell that gets another bond, or its first, is folded up.
    const isSame = this.getData()?.id === row.id;
    super.setData(row);
    this.view.loader_relation.url = pictureOf(row);
    if (!isSame) this.showStory(false);
  }
  protected override playStory(cfg: HeroRelationRow): void {
    // the list may have been filled again since the request
    this.rows.find((row) => row.getData()?.id === cfg.id)?.showStory(true);
  }
  /**
   * The cells of the same list, this one included; empty while the row is in no list.
   */
  private get rows(): this[] {
    return (this.benloneList?.children ?? []) as this[];
  }
  get isOpen(): boolean {
    return this.view.c_story.selectedPage === 'storyShown';
  }
  showStory(isShown: boolean): void {
    const { c_story, storyPanel } = this.view;
    c_story.selectedPage = isShown ? 'storyShown' : 'storyHidden';
    this.height = isShown ? OPEN : CLOSED;
    if (!isShown) {
      // Clears the pending line, which would otherwise still be drawn into the folded row.
      storyPanel.stop();
      return;
    }
    // Keeps one story open at a time. The call can't loop, since folding up returns before this
    // line.
    for (const row of this.rows) if (row !== this && row.isOpen) row.showStory(false);
    storyPanel.play({ cfg: this.getData()! });
    // Comes last, when this row and its neighbours have their new heights.
    this.benloneList?.scrollToView(this.itemIndex, true);
  }
  /**
   * Folding up also stops the player, so no timer goes on for a hidden row.
   */
  override onHide(): void {
    this.showStory(false);
  }
}
