import { CURRENT_LIFE, FightUtil } from '#battle/FightUtil';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { SFightAttribute } from '#protocol/cards';
import { STestFightData, STestFightPlayer } from '#protocol/login';
import { AttrInfo, BASICS } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import { FightTestLog } from './FightTestLog';

const LIFE = 0;
export const SPECIAL = [5, 4, 7, 8, 6, 9, 11, 10, 14, 18, 12, 16, 19, 17, CURRENT_LIFE];
const MOST_CELL = 10;

export interface RoleCard {
  name: string;
  sex: number;
  level: number;
}
type Values = readonly [base: AttrInfo[], special: AttrInfo[]];

/** The fighters of one side by cell, with everything that was changed about them. */
class Side {
  formationId = 1;
  zhanJian?: { skillId: number; dmg: number };
  readonly heros = new Map<number, HeroItemData>();
  readonly skills = new Map<number, number[]>();
  readonly attr = new Map<number, Values>();

  constructor(public roleInfo: RoleCard) {}

  clear(): void {
    for (const each of [this.heros, this.skills, this.attr]) each.clear();
  }
}

/** The line-ups of the test bench. Changes apply to the side that was chosen last. */
export class FightTestCache {
  readonly up = new Side({ name: Lang.get('上'), sex: 1, level: 1 });
  readonly down = new Side({ name: Lang.get('下'), sex: 1, level: 1 });
  /** Whether the first side was chosen last. */
  setUpFromation = true;
  mapId = 302;
  readonly log = new FightTestLog();

  get side(): Side {
    return this.sideOf(this.setUpFromation);
  }
  sideOf(isUp: boolean): Side {
    return isUp ? this.up : this.down;
  }
  clear(): void {
    this.up.clear();
    this.down.clear();
  }

  /** Choosing another layout empties the side. */
  set formationId(id: number) {
    this.side.formationId = id;
    this.side.heros.clear();
  }
  /** The place in the battle, 1 to 5, of a cell of the panel: only even cells have one, the others give 0. */
  cindex2sindex(cell: number): number {
    return cell % 2 || cell > MOST_CELL ? 0 : cell / 2;
  }

  // ---- one fighter

  /** Puts a hero on the cell, with the skills and values of the tables; without a hero the cell is emptied. */
  addHero(hero: HeroItemData | undefined, cell: number): void {
    const { heros, skills, attr } = this.side;
    if (!hero) {
      for (const each of [heros, skills, attr]) each.delete(cell);
      return;
    }
    heros.set(cell, hero);
    this.initSkills(hero.heroId, cell);
    this.initAttr(hero.heroId, cell);
  }
  initSkills(heroId: number, cell: number): void {
    const row = heroTable.get(heroId);
    if (row) this.setHeroSkills(row.skillsList, cell);
  }
  setHeroSkills(ids: number[], cell: number): void {
    this.side.skills.set(cell, ids);
  }
  addSkill(id: number, cell: number): void {
    this.setHeroSkills([...this.getHeroSkills(cell), id], cell);
  }
  /** The list itself, not a copy: removing a skill from it removes it from the hero. */
  getHeroSkills(cell: number): number[] {
    return this.side.skills.get(cell) ?? [];
  }
  initAttr(heroId: number, cell: number): void {
    const hero = heroTable.get(heroId);
    if (!hero) return;
    const known = AttrUtil.parseByAttributesForDic(hero.baseAttributes);
    const infoOf = (code: number): AttrInfo => {
      const info = known.get(code);
      if (info) return info;
      return new AttrInfo(1, code, code === CURRENT_LIFE ? (known.get(LIFE)?.value ?? 0) : 0);
    };
    this.side.attr.set(cell, [BASICS.map(infoOf), SPECIAL.map(infoOf)]);
  }
  getFightAttr(isUp: boolean, cell: number): SFightAttribute & { currentLife: number } {
    const attributes = Object.assign(new SFightAttribute(), { currentLife: 0 });
    for (const { type, value } of this.sideOf(isUp).attr.get(cell)?.flat() ?? [])
      FightUtil.updateAttr(attributes, type, value);
    return attributes;
  }

  // ---- the battle

  getFightInfo(): { player1: STestFightPlayer; player2: STestFightPlayer } {
    return { player1: this.playerOf(true), player2: this.playerOf(false) };
  }
  private playerOf(isUp: boolean): STestFightPlayer {
    const { roleInfo, formationId, heros, zhanJian } = this.sideOf(isUp);
    const cells = [...heros.keys()].sort((a, b) => a - b);
    return record(STestFightPlayer, {
      ...roleInfo,
      arrange: formationId,
      seat: Object.fromEntries(cells.map((cell) => [this.cindex2sindex(cell), cell])),
      zhanjianSkills: zhanJian ? [{ first: zhanJian.skillId, second: zhanJian.dmg }] : [],
      fightDatas: cells.map((cell) => this.fighterOf(isUp, cell)),
    });
  }
  private fighterOf(isUp: boolean, cell: number): STestFightData {
    const { heros, skills } = this.sideOf(isUp);
    const { heroId, level, star, hero } = heros.get(cell)!;
    const fightAttr = this.getFightAttr(isUp, cell);
    return record(STestFightData, {
      roleId: cell,
      heroId,
      level,
      skills: [...(skills.get(cell) ?? []), hero!.basicSkill],
      curLife: fightAttr.currentLife,
      fightAttr,
      entityShows: { 1: heroId, 2: level, 3: star },
    });
  }
}
export const fightTest = new FightTestCache();
// test scripts find it among the other caches
Object.assign(Cache, { fightTest });
