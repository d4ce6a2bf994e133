/*
 * Three windows edit the player's card of the first side, edit the ship of either side, and list
 * written battle actions. The two editors fill their fields from fightTest on an update and write
 * back only when a button is pressed. The log window just shows the lines it is given.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PanelType } from '#core/screens/PanelType';
import type {
  FightTestEditRoleView as CardFields,
  FightTestAttackInfo as LogFields,
  FightTestZhanJianView as ShipFields,
} from '#ui/fields/FightTest';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fightTest } from './FightTestCache';

/**
 * The flag says which side's ship the window edits.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.FightTestZhanJianView]: { up: boolean };
  }
}

/** Name, sex and level of the first side's player. */
export class FightTestEditRoleView extends BaseWindow<CardFields> {
  constructor() {
    super(PackNameEnum.FightTest, 'FightTestEditRoleView');
  }
  override initOptUI(): void {
    const { btn_sureEdit, inputName, inputSex, inputLevel } = this.view;
    btn_sureEdit.onClick(this, () => {
      const name = inputName.text.trim();
      const [sex, level] = [inputSex, inputLevel].map(({ text }) => Number.parseInt(text, 10)) as [number, number];
      // Zero and unreadable text both count as missing, and the first gap in the order name,
      // level, sex is the one reported.
      const missing = !name ? '请输入名字' : !level ? '请输入等级' : !sex ? '请输入性别' : '';
      if (missing) {
        notices.roll(Lang.get(missing));
        return;
      }
      // Reached only when all three values are there, so the card is replaced as a whole or not at
      // all.
      fightTest.up.roleInfo = { name, sex, level };
      this.close();
    });
  }
  override updateAll(): void {
    const { name, sex, level } = fightTest.up.roleInfo;
    this.view.inputName.text = name;
    this.view.inputSex.text = String(sex);
    this.view.inputLevel.text = String(level);
  }
}

/** The ship of a side: its skills and its damage. */
export class FightTestZhanJianView extends BaseWindow<ShipFields> {
  /**
   * Remembers the side for the buttons and for updates without data.
   */
  private isUp = true;

  constructor() {
    super(PackNameEnum.FightTest, 'FightTestZhanJianView');
  }
  override initOptUI(): void {
    const { btn_sure, btn_cancel, inputSkillId, inputDmg } = this.view;
    btn_sure.onClick(this, () => {
      // The window closes even when the skill is missing; the side then keeps its earlier ship.
      // Unreadable damage is stored as 0.
      this.close();
      const skillId = Number.parseInt(inputSkillId.text, 10);
      if (skillId) fightTest.sideOf(this.isUp).zhanJian = { skillId, dmg: Number.parseInt(inputDmg.text, 10) || 0 };
      else notices.roll(Lang.get('请输入战舰技能'));
    });
    // Cancelling takes the ship away from the side, rather than just dropping what was typed.
    btn_cancel.onClick(this, () => {
      fightTest.sideOf(this.isUp).zhanJian = undefined;
      this.close();
    });
  }
  override updateAll({ up } = { up: this.isUp }): void {
    this.isUp = up;
    const ship = fightTest.sideOf(up).zhanJian;
    // Without a ship both fields are left empty instead of showing "undefined".
    this.view.inputSkillId.text = String(ship?.skillId ?? '');
    this.view.inputDmg.text = String(ship?.dmg ?? '');
  }
}

/** Space above and below a line. */
const EDGES = 18;

export class FightTestAtkInfoItem extends ListRenderer<string> {
  override setData(line: string): void {
    super.setData(line);
    this.title = line;
    // The title has to be set first, because its height is read here: a title 40 high gives a row
    // of 58.
    this.height = this.getChild('title')!.height + EDGES;
  }
}

/** The written actions of a battle, or of one fighter. */
export class FightTestAttackInfo extends BaseWindow<LogFields> {
  constructor() {
    super(PackNameEnum.FightTest, 'FightTestAttackInfo');
  }
  override updateAll(lines: readonly string[] = []): void {
    // The list gets a copy, so the caller's read-only lines can't be changed through it.
    this.view.list.setVirtualData([...lines]);
  }
}
