import { Framework } from '../device/Framework';
import { notices } from '../device/notices';
import { type OpenKey, type OpenRow, openTable } from '../tables/t_open';
import { ClockManager } from '../time/ClockManager';
import { StringUtil } from '../values/StringUtil';
import { Lang } from './Lang';

/** How an entry looks while its feature is closed. */
export enum ClosedStyle {
  Hidden = 1,
  Grey = 2,
  Labelled = 3,
}

enum Condition {
  Level = 1,
  Checkpoint = 2,
  OpenDay = 3,
  WorldLevel = 4,
  Weekday = 5,
}

/**
 * Which features are open yet. The conditions stand in a table; the families that know the player's progress set the
 * functions below.
 */
export class OpenConfig {
  static progress = {
    level: (): number => 1,
    /** The checkpoint that the idle battle stands before. */
    checkpoint: (): number => 1,
    /** Lost attempts at that checkpoint. */
    failures: (): number => 0,
    worldLevel: (): number => 0,
  };

  static getByOpenKey(openKey: string): OpenRow | undefined {
    return openTable.get(openKey as OpenKey);
  }
  static getById(id: number): OpenRow | undefined {
    return openTable.where({ id })[0];
  }
  static getAll(): readonly OpenRow[] {
    return openTable.all();
  }

  /** `previewCounts` treats closed features that show a label as open. */
  static isOpen(openKey: string, tells = true, previewCounts = false): boolean {
    const row = OpenConfig.getByOpenKey(openKey);
    if (!row?.condition) return true;
    const { condition, condition2, closedStyle, closedText } = row;
    if (OpenConfig.checkOpenByCondition(condition)) return true;
    if (condition2 && OpenConfig.checkOpenByCondition(condition2)) return true;
    if (previewCounts && closedStyle === ClosedStyle.Labelled) return true;
    if (tells && closedText) notices.roll(closedText);
    else if (tells) Framework.logError(Lang.get('功能未开启，未配置提示语'), openKey);
    return false;
  }
  /** The level that a feature asks for, whatever else it does. */
  static levelOf(openKey: string): number {
    const terms = StringUtil.split(OpenConfig.getByOpenKey(openKey)?.condition ?? '');
    return Number(terms.find(([type]) => Number(type) === Condition.Level)?.[1] ?? 0);
  }
  /** Every term of `type#value&type#value` must be met. */
  static checkOpenByCondition(condition: string): boolean {
    return StringUtil.split(condition).every(([type, value]) =>
      OpenConfig.checkByTypeValue(Number(type), Number(value)),
    );
  }
  static checkByTypeValue(type: number, value: number): boolean {
    const { progress } = OpenConfig;
    switch (type) {
      case Condition.Level:
        return progress.level() >= value;
      case Condition.Checkpoint:
        return progress.checkpoint() - 1 >= value;
      case Condition.OpenDay:
        return ClockManager.inst.serverOpenDateNum >= value;
      case Condition.WorldLevel:
        return progress.worldLevel() >= value;
      case Condition.Weekday:
        return ((value >> (ClockManager.inst.getTodayWhichWeekDay() % 7)) & 1) === 1;
      default:
        return true;
    }
  }
}
