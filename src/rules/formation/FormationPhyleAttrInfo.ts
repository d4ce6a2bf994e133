import { type HeroCampAttrRow, heroCampAttrTable } from '#core/tables/t_hero_camp_attr';

/** Five heroes of five races; it stands beside the races as a sixth. */
export const FUSION = 6;
const RACES = [1, 2, 3, 4, 5, FUSION];

/** A bonus for exactly so many heroes of a race in one line-up. */
export interface FormationAttrInfo {
  phyle: number;
  cfg: HeroCampAttrRow;
  count: number;
  isActivate: boolean;
}

/** All bonuses of one race for a line-up, given how many heroes of each race are in it. */
export class FormationPhyleAttrInfo {
  readonly attrInfos: FormationAttrInfo[];

  constructor(
    readonly phyle: number,
    readonly battleCounts: ReadonlyMap<number, number>,
  ) {
    this.attrInfos = heroCampAttrTable.all().flatMap((cfg) => {
      const [first, ...others] = cfg.conditionList;
      const isFusion = others.length === 4;
      if (!first || (isFusion ? FUSION : first.race) !== phyle) return [];
      const count = isFusion ? 5 : first.count;
      const isActivate = isFusion ? battleCounts.size === 5 : battleCounts.get(phyle) === count;
      return [{ phyle, cfg, count, isActivate }];
    });
  }
  /** How many heroes the bonus needs that acts; 0 if none does. */
  get activateCount(): number {
    return this.attrInfos.findLast(({ isActivate }) => isActivate)?.count ?? 0;
  }
  get isActivate(): boolean {
    return this.activateCount > 0;
  }
  /** The bonuses of all races, first those that act. */
  static of(phyles: readonly number[]): FormationPhyleAttrInfo[] {
    const counts = new Map<number, number>();
    for (const phyle of phyles) counts.set(phyle, (counts.get(phyle) ?? 0) + 1);
    const infos = RACES.map((phyle) => new FormationPhyleAttrInfo(phyle, counts));
    return infos.sort((a, b) => Number(b.isActivate) - Number(a.isActivate));
  }
}
