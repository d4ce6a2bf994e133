/*
 * Shows skills in two windows: a sorted list, and a choice among up to three cards. Both ask
 * GameProxy.thunder for ids, turn them into table rows with skillTable.pick, and drop the answer
 * if the window is no longer shown. In the second window a card passes through choose, which has
 * the CardRing bring it forward, and then through mark, which lights it up. The button sends the
 * chosen id together with the point that updateAll was given.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import type { SThunderPoint } from '#protocol/thunder';
import type {
  ThunderSkillWindow as Fields,
  ThunderSkillItem as ItemFields,
  ThunderSkillSelectItem as SelectFields,
  ThunderSkillSelectWindow as SelectWindowFields,
} from '#ui/fields/Thunder';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { CardRing } from '#widgets/CardRing';
import { FlyUtil } from '#widgets/FlyUtil';
import { ThunderModule } from './ThunderModule';

/** Effects around the chosen card, by grade. */
const SHINES = ['UI_xzkp_l', 'UI_xzkp_z', 'UI_xzkp_h'];
/**
 * The centre in global coordinates, so that objects with different parents can serve as two ends
 * of one flight.
 */
const middleOf = (object: GObject): { x: number; y: number } =>
  object.localToGlobal(object.width / 2, object.height / 2);

export class ThunderSkillItem extends ListRenderer<SkillRow, ItemFields> {
  override setData(row: SkillRow): void {
    super.setData(row);
    const { txt_title, txt_desc, c_color, loader_bg, loader_icon } = this.view;
    txt_title.text = row.name;
    txt_desc.text = row.desc;
    // Grades count from 1, but the pages and picture names from 0: grade 3 takes page 2 and
    // skill_bg2.png.
    c_color.selectedIndex = row.grade - 1;
    loader_bg.url = URLManager.getImgUrl(`skill_bg${row.grade - 1}.png`, PackNameEnum.Thunder);
    loader_icon.url = URLManager.getIconUrl(row.icon, 'skill');
  }
}

/** The skills left by beaten guards. */
export class ThunderSkillWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Thunder, 'ThunderSkillWindow');
    this.animateType = Animate.FromLeft;
  }
  override updateAll(): void {
    GameProxy.thunder.getSkills((ids) => {
      if (!this.isShow) return;
      // Higher grades come first and, within a grade, higher ids: grade 2 with id 5, grade 3 with
      // id 1 and grade 2 with id 9 end up as ids 1, 9, 5.
      this.view.list_skill.data = skillTable.pick(ids).sort((a, b) => b.grade - a.grade || b.id - a.id);
      this.view.txt_tip.visible = !ids.length;
    });
  }
}

export class ThunderSkillSelectItem extends BaseComponent<SelectFields> {
  private row?: SkillRow;

  get skill(): SkillRow | undefined {
    return this.row;
  }
  /**
   * Without a row the card is only hidden; its old texts and pictures stay, so test skill and not
   * the view to see if the card is in use.
   */
  set skill(row: SkillRow | undefined) {
    this.row = row;
    this.visible = !!row;
    if (!row) return;
    const { txt_desc, c_color, loader_bg, loader_icon } = this.view;
    this.view.title = row.name;
    txt_desc.text = row.desc;
    c_color.selectedIndex = row.grade - 1;
    loader_bg.url = URLManager.getImgUrl(`skill_select_bg${row.grade - 1}.png`, PackNameEnum.Thunder);
    loader_icon.url = URLManager.getIconUrl(row.icon, 'skill');
  }
  set cSelected(isChosen: boolean) {
    this.view.c_selected.selectedPage = isChosen ? 'chosen' : 'notChosen';
  }
}

/** Chooses one of three skills for the rest of the run. */
export class ThunderSkillSelectWindow extends BaseWindow<SelectWindowFields> {
  private chosen?: ThunderSkillSelectItem;
  private ring!: CardRing;
  private point!: SThunderPoint;

  constructor() {
    super(PackNameEnum.Thunder, 'ThunderSkillSelectWindow');
  }
  /**
   * Builds a new array at each call but from the same three objects, so indexOf and === still find
   * a card.
   */
  private get cards(): ThunderSkillSelectItem[] {
    const { item_1, item_2, item_3 } = this.view;
    return [item_1, item_2, item_3];
  }
  override initOptUI(): void {
    this.ring = new CardRing(this.cards);
    for (const card of this.cards) card.on('click', this, () => this.choose(card));
    this.view.btn_select.onClick(this, () => {
      const { chosen } = this;
      // Nothing is sent while no card is chosen, as between updateAll and the answer with the ids.
      if (!chosen?.skill) return;
      GameProxy.thunder.chooseSkill(chosen.skill.id, this.point);
      // The button may be absent; then only the flight is left out, and the window still closes.
      const { btn_skill } = ThunderModule;
      if (btn_skill) FlyUtil.flyToPos(chosen.view.loader_bg.url, middleOf(btn_skill), middleOf(chosen));
      this.close();
    });
  }
  override updateAll(place: SThunderPoint): void {
    this.point = place;
    this.chosen = undefined;
    this.ring.reset();
    GameProxy.thunder.getRandomSkills((ids) => {
      if (!this.isShow) return;
      const rows = skillTable.pick(ids);
      // With two rows the third card gets undefined and hides itself.
      this.cards.forEach((card, i) => {
        card.skill = rows[i];
      });
      // The rightmost filled card is chosen at first; if no card has a skill, choose gets
      // undefined and only clears the effects.
      const last = this.cards.findLast(({ skill }) => skill);
      this.choose(last);
      // the last card stands in front from the start
      if (last === this.cards.at(-1)) this.mark();
    });
  }
  /**
   * The old effect goes at once, while the new one waits until the ring calls back.
   */
  private choose(card?: ThunderSkillSelectItem): void {
    this.ui3dEffect.clearAllEffect();
    this.chosen = card;
    if (card?.skill) this.ring.bringForward(this.cards.indexOf(card), () => this.mark());
  }
  /**
   * Reads chosen when it runs, not when the movement began, so a late callback lights the card
   * chosen last.
   */
  private mark(): void {
    const { chosen } = this;
    this.ui3dEffect.clearAllEffect();
    for (const each of this.cards) each.cSelected = each === chosen;
    if (chosen?.skill) this.ui3dEffect.addEffect3d(SHINES[chosen.skill.grade - 1]!, chosen.view.cnt);
  }
}
