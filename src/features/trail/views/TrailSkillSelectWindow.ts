import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import { MathUtil } from '#core/values/MathUtil';
import { timer } from '#engine/stage/Timer';
import { CopyType } from '#rules/copies/CopyType';
import { TRAIL_BUFFS } from '#rules/copies/trail';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import type { TrailSkillSelectWindow as Fields, TrailSkillSelectItem as ItemFields } from '#ui/fields/Trail';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { CardRing } from '#widgets/CardRing';

const PATIENCE = 120_000;
/** The card that stands in front at first. */
const FRONT = 2;

export class TrailSkillSelectItem extends ListRenderer<SkillRow, ItemFields> {
  override setData(skill: SkillRow): void {
    super.setData(skill);
    this.title = skill.name;
    this.view.txt_desc.text = skill.desc;
    this.view.loader_icon.url = URLManager.getIconUrl(skill.icon, 'skill');
  }
  set isChosen(isChosen: boolean) {
    this.view.c_selected.selectedPage = isChosen ? 'selected' : 'notSelected';
  }
}

/** Chooses one of three buffs for the climb; without a choice it is the first one. */
export class TrailSkillSelectWindow extends BaseWindow<Fields> {
  private cards: TrailSkillSelectItem[] = [];
  /** It chooses by itself even after it was closed. */
  override readonly isKept = true;
  private ring!: CardRing;
  private chosen = FRONT;
  private entry = { employRolePos: 0, isBackground: false };

  constructor() {
    super(PackNameEnum.Trail, 'TrailSkillSelectWindow');
    this.isShowCloseObj = false;
  }
  override initOptUI(): void {
    const { item_1, item_2, item_3, btn_select } = this.view;
    this.cards = [item_1, item_2, item_3];
    this.ring = new CardRing(this.cards);
    for (const [i, card] of this.cards.entries()) card.on('click', this, () => this.choose(i));
    btn_select.onClick(this, () => this.confirm(this.cards[this.chosen]));
    // if the player gives up, the climb doesn't go on
    Dispatcher.on(LocalEventName.TrailExitCopy, this, () => timer.clear(this, this.confirmFirst));
  }
  override updateAll({ employRolePos = 0, isBackground = false }): void {
    this.entry = { employRolePos, isBackground };
    this.draw();
    this.ring.reset();
    this.mark(FRONT);
    this.showHeroes();
    timer.once(PATIENCE, this, this.confirmFirst);
  }
  private draw(): void {
    const rest = [...skillTable.where(TRAIL_BUFFS)];
    for (const card of this.cards) card.setData(rest.splice(MathUtil.random(0, rest.length - 1), 1)[0]!);
  }
  /** Shows the heroes of the climb with their remaining life. */
  private showHeroes(): void {
    const { trail, formation } = Cache;
    const lives = trail.getEntitys();
    const hired = this.entry.employRolePos > 0 ? trail.employFriendRole : undefined;
    const saved = formation.getRoles(CopyType.Trail);
    // whoever has fallen on an earlier floor isn't on the field any more
    const fallen = trail.isWaitingSelectSkill && lives.size ? { hp: 0, maxHp: 1 } : undefined;
    const heroes = [...(hired ? [hired] : []), ...saved].map((role) => {
      const life = role.roleId ? (lives.get(role.roleId) ?? fallen) : undefined;
      const item = new HeroItemData(role);
      return life ? Object.assign(item, { value: life.hp, max: life.maxHp, isGrayOnZero: true }) : item;
    });
    // a page that is opened anew in the middle of a climb hasn't seen what is left of them
    this.view.list_role.extData = { isShowBar: !trail.isWaitingSelectSkill || lives.size > 0, titleType: 'percent' };
    this.view.list_role.data = heroes;
  }

  private mark(index: number): void {
    this.chosen = index;
    for (const [i, card] of this.cards.entries()) card.isChosen = i === index;
  }
  private choose(index: number): void {
    this.chosen = index;
    this.ring.bringForward(index, () => this.mark(index));
  }
  private confirmFirst(): void {
    this.confirm(this.cards[0]);
  }
  private confirm(card?: TrailSkillSelectItem): void {
    const skill = card?.getData();
    if (!skill) return;
    const { trail, copy } = Cache;
    const { employRolePos } = this.entry;
    // whoever has closed the choice and gone elsewhere stays there
    const backgrond = this.entry.isBackground || (!this.isShow && copy.copyId !== trail.copyCfg.id);
    const floor = trail.currentFloor || trail.startFloor;
    trail.selectedSkill = skill;
    trail.isWaitingSelectSkill = false;
    timer.clearAll(this);
    this.close();
    copy.enterCopy(
      trail.copyCfg.id,
      trail.mapOf(floor),
      { skillId: skill.id, employRolePos },
      { showFormat: false, backgrond },
    );
    notices.roll(Lang.get('选择成功'));
  }
  override onHide(): void {
    super.onHide();
    Cache.trail.tellWaiting();
  }
}
