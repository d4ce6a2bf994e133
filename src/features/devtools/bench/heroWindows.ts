/*
 * These windows choose a hero for the battle bench and show or change one fighter's attributes and
 * skills. A window is opened for a cell, keeps that cell, and reads the fighter from fightTest, or
 * from testBattle while a battle runs. Typed values go straight into the attribute objects that
 * the cache holds, so no separate saving step exists. Buttons and list rows mostly report through
 * dispatcher events, to which the open window itself listens.
 */
import { CURRENT_LIFE } from '#battle/FightUtil';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { AttrInfo, BASICS } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import type {
  FightTestSelectHeroView as ChoiceFields,
  FightTestSelectHeroItem as HeroFields,
  FightTestHeroInfo as InfoFields,
  FightTestSkillItem as SkillFields,
  FightTestSkillView as SkillsFields,
  FightTestHeroAttrItem as ValueFields,
} from '#ui/fields/FightTest';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fightTest, SPECIAL } from './FightTestCache';
import { testBattle } from './TestBattle';

/**
 * Gives the event its argument type, so that raising it and listening to it are checked by the
 * compiler.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.FightTestDelectSkill]: [skill: SkillRow];
  }
}
/**
 * Ties the panels to the data that showView takes for them and that their updateAll receives.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The window reads just the index, which is the cell.
     */
    [PanelType.FightTestHeroInfo]: { heroId: number; index: number };
    /** The cell of the fighter. */
    [PanelType.FightTestSkillView]: number;
    /**
     * The lines to show, already written out.
     */
    [PanelType.FightTestAttackInfo]: readonly string[];
  }
}

// ---- choosing a hero

export class FightTestSelectHeroItem extends ListRenderer<HeroItemData, HeroFields> {
  override setData(hero: HeroItemData): void {
    super.setData(hero);
    this.view.item.heroItemData = hero;
    this.title = hero.hero!.name;
  }
}

/**
 * New objects are built at each call, at level 1 and with the star from the table.
 */
const everybody = (): HeroItemData[] =>
  heroTable.all().map(({ id, star }) => new HeroItemData(record(TPlayerRole, { heroId: id, star, level: 1 })));

/** All heroes of the game, found by name or id. */
export class FightTestSelectHeroView extends BaseWindow<ChoiceFields> {
  constructor() {
    super(PackNameEnum.FightTest, 'FightTestSelectHeroView');
  }
  override initOptUI(): void {
    const { heroList, selectBtn } = this.view;
    selectBtn.onClick(this, this.search);
    // The choice is announced before the window closes; whoever listens puts the hero into the
    // line-up.
    heroList.on('clickItem', this, () => {
      Dispatcher.raise(LocalEventName.FightTestOnSelectHero, heroList.selectedData as HeroItemData);
      this.close();
    });
  }
  override updateAll(): void {
    this.view.inputTextField.text = '';
    this.view.heroList.data = everybody();
  }
  /**
   * A search goes through the whole table again, not through the rows left by an earlier search.
   * When nothing is found, the list stays as it was.
   */
  private search(): void {
    const text = this.view.inputTextField.text.trim();
    if (!text) {
      notices.roll(Lang.get('请输入英雄名字或id'));
      return;
    }
    console.log('查找英雄', text);
    // Text that doesn't begin with a number gives NaN and is compared with the full names. "10101"
    // is compared as an id, and so is "10101x", because parsing stops at the first other
    // character.
    const id = Number.parseInt(text, 10);
    const found = everybody().filter(({ hero, heroId }) => (id ? heroId === id : hero!.name === text));
    if (found.length) this.view.heroList.data = found;
    else notices.roll(Lang.get('不存在这个英雄'));
  }
}

// ---- one hero

const MOST = 2_000_000_000;
/** Whether an attribute counts hundredths of a percent. */
const isShare = (code: number): boolean => code >= 5 && code !== CURRENT_LIFE;

/** An attribute whose value can be typed. */
export class FightTestHeroAttrItem extends ListRenderer<AttrInfo, ValueFields> {
  /**
   * A typed value is taken when the field loses the focus, not at each key.
   */
  override initOptUI(): void {
    this.view.txt_value.on('focusOut', this, this.take);
  }
  override setData(info: AttrInfo): void {
    super.setData(info);
    const { loader_icon, txt_name, txt_value } = this.view;
    loader_icon.url = URLManager.getCommonRes(`attr_${info.type}`);
    txt_name.text = info.name;
    txt_value.text = FightTestHeroAttrItem.textOf(info);
  }
  /**
   * Shares are stored in hundredths of a percent: 1250 is shown as 12.5%, while a plain value of
   * 1250 stays 1250.
   */
  private static textOf({ type, value }: AttrInfo): string {
    return isShare(type) ? `${value / 100}%` : String(value);
  }
  /**
   * Works on the very object given to setData, so before a battle the change lands in the cached
   * line-up.
   */
  private take(): void {
    const info = this.getData();
    if (!info) return;
    if (testBattle.isFighting) {
      notices.roll(Lang.get('战斗中无法修改属性'));
      return;
    }
    // only whole percents can be typed, so an unchanged text doesn't change the value
    if (this.view.txt_value.text === FightTestHeroAttrItem.textOf(info)) return;
    console.log('改变属性值');
    // Parsing stops at the percent sign or the decimal point: "15%" gives 15 and is stored as
    // 1500, and "12.5%" gives 12 and is stored as 1200.
    const typed = Number.parseInt(this.view.txt_value.text, 10);
    // Text without a leading number leaves the value alone. Larger numbers are cut to the limit,
    // so 3000000000 becomes 2000000000.
    if (!Number.isNaN(typed)) info.value = Math.min(MOST, typed * (isShare(info.type) ? 100 : 1));
    // Draws the row again from the stored value, which also replaces text that couldn't be read.
    this.setData(info);
  }
}

/**
 * Only the shown title is translated; the data stays the original key, by which the fighter's
 * window looks up the event.
 */
export class FightTestAddItem extends ListRenderer<string> {
  override setData(title: string): void {
    super.setData(title);
    this.title = Lang.get(title);
  }
}

/** What can be done with a fighter, by the titles of the buttons: before a battle, and always. */
const CHANGES = { 清除英雄: LocalEventName.FightTestClearHero, 修改技能: LocalEventName.FightTestModifySkill } as const;
const REPORTS = { 攻击信息: LocalEventName.FightTestFightLog, 受伤信息: LocalEventName.FightTestHurtLog } as const;

/** Attributes, skills and actions of one fighter. During a battle they show the present state and can't be changed. */
export class FightTestHeroInfo extends BaseWindow<InfoFields> {
  /**
   * Kept so that an update without data, and the button events, still refer to the same fighter.
   */
  private cell = 0;

  constructor() {
    super(PackNameEnum.FightTest, 'FightTestHeroInfo');
  }
  override initOptUI(): void {
    const { list_addition: list } = this.view;
    // The selected entry is a key of one of the two maps, and its value there is the event to
    // send.
    list.on('clickItem', this, () =>
      Dispatcher.event({ ...CHANGES, ...REPORTS }[list.selectedData as keyof typeof CHANGES | keyof typeof REPORTS]),
    );
  }
  override addListenerOnShow(): void {
    const { log } = fightTest;
    // This window just closes when the hero is cleared; it doesn't remove the hero itself.
    this.addAutoLocalEvent(LocalEventName.FightTestClearHero, this, this.close);
    this.addAutoLocalEvent(LocalEventName.FightTestModifySkill, this, () =>
      ViewManager.showView(ModuleType.FightTest, PanelType.FightTestSkillView, this.cell),
    );
    this.addAutoLocalEvent(LocalEventName.FightTestFightLog, this, () => this.showDeeds((id) => log.getAtkLog(id)));
    this.addAutoLocalEvent(LocalEventName.FightTestHurtLog, this, () => this.showDeeds((id) => log.getHurtLogById(id)));
  }
  override updateAll({ index }: { index: number } = { index: this.cell }): void {
    this.cell = index;
    const { view } = this;
    const { isFighting } = testBattle;
    // A cell without attributes yields neither list, and both views then keep their contents.
    const [base, special] = (isFighting ? this.live() : fightTest.side.attr.get(index)) ?? [];
    if (base) view.list_attrBase.data = base;
    if (special) view.list_attrSpec.data = special;
    // During a battle the two changing buttons are left out and the two reports remain.
    view.list_addition.data = Object.keys({ ...(isFighting ? {} : CHANGES), ...REPORTS });
  }
  /**
   * Builds new attribute objects from the fighter on the field, so these rows aren't connected to
   * the cached line-up.
   */
  private live(): [AttrInfo[], AttrInfo[]] | undefined {
    const fighter = testBattle.fighterOn(fightTest.setUpFromation, this.cell);
    // A missing fighter and one without totals end in the same error branch.
    const { totalAttr, hp = 0 } = fighter ?? {};
    if (!totalAttr) {
      console.error('战斗测试：查看英雄，找不到英雄', this.cell);
      return undefined;
    }
    // The present life is taken from hp, the other values from the totals under the name that
    // attrMap gives for the code.
    const infoOf = (code: number): AttrInfo =>
      new AttrInfo(1, code, code === CURRENT_LIFE ? hp : totalAttr[AttrUtil.attrMap[code]!]);
    return [BASICS.map(infoOf), SPECIAL.map(infoOf)];
  }
  /**
   * The caller passes the reader for attacks or for injuries. Without a fighter nothing opens; a
   * fighter with no entries yet opens an empty list.
   */
  private showDeeds(of: (id: { readonly sign: string }) => string[] | undefined): void {
    const fighter = testBattle.fighterOn(fightTest.setUpFromation, this.cell);
    if (!fighter) return;
    ViewManager.showView(ModuleType.FightTest, PanelType.FightTestAttackInfo, of(fighter.entityId) ?? []);
  }
}

// ---- its skills

export class FightTestSkillItem extends ListRenderer<SkillRow, SkillFields> {
  override initOptUI(): void {
    // The skill is read at the click, because a row can be given other data after this handler is
    // set.
    this.view.delectBtn.onClick(this, () => Dispatcher.raise(LocalEventName.FightTestDelectSkill, this.getData()!));
  }
  override setData(skill: SkillRow): void {
    super.setData(skill);
    this.title = skill.name;
    this.view.content.text = skill.desc;
  }
}

/** The fighter's skills besides the basic attack. */
export class FightTestSkillView extends BaseWindow<SkillsFields> {
  /**
   * The cell whose skills are listed, added to and deleted from.
   */
  private cell = 0;

  constructor() {
    super(PackNameEnum.FightTest, 'FightTestSkillView');
  }
  override initOptUI(): void {
    const { addBtn, inputTextField } = this.view;
    addBtn.onClick(this, () => {
      const id = Number.parseInt(inputTextField.text, 10);
      // Only ids with a row in the skill table are added; anything else brings the notice.
      if (skillTable.get(id)) {
        fightTest.addSkill(id, this.cell);
        this.fill();
      } else notices.roll(Lang.get('不存在这个技能'));
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FightTestDelectSkill, this, ({ id }) => {
      // The splice relies on getHeroSkills handing out the stored array itself, since fill reads
      // the list anew through the same method. The first match goes: with [5, 7, 5], deleting
      // either 5 leaves [7, 5].
      const skills = fightTest.getHeroSkills(this.cell);
      skills.splice(skills.indexOf(id), 1);
      this.fill();
    });
  }
  override updateAll(cell = this.cell): void {
    this.cell = cell;
    this.fill();
  }
  private fill(): void {
    // Ids without a row in the table are left out of the view but stay among the fighter's skills.
    this.view.skillList.data = fightTest
      .getHeroSkills(this.cell)
      .map((id) => skillTable.get(id))
      .filter((skill) => !!skill);
  }
}
