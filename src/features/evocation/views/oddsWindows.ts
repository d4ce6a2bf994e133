/*
 * Shows how likely each hero is, in two windows. The description window lists a text and the open
 * pools with their chances by star; the button of a pool's section opens the second window with
 * that pool's row. There the lottery rows are split into featured heroes and others, and the
 * others are grouped by star. Cells set their own height from their content, so the lists can
 * stack sections of different length.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { type SummonLotteryRow, summonLotteryTable } from '#core/tables/t_summon_lottery';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { campsOf, getHeroRateNum, getPoolHeroRateByStar } from '#rules/summon/draws';
import { percentOf } from '#rules/summon/shareOf';
import type {
  EvocationDescWindow as DescFields,
  EvocationPoolHeroItem as GroupFields,
  EvocationRewardShowView as OddsFields,
  EvocationHeroRateItem as RateFields,
  EvocationDescComCell as SectionFields,
  EvocationDescComTxtCell as StarFields,
} from '#ui/fields/Evocation';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * Indexed by the star itself, so the empty entry fills place 0 and the highest star with a name is
 * 5.
 */
const NUMBERS = ['', '一', '二', '三', '四', '五'];
/** The group of the featured heroes. */
const FEATURED = 6;
const BEST = 5;
/**
 * The height of one row of heroes, of which IN_LINE stand side by side; GROUP_TOP is the room
 * above them in a group.
 */
const LINE = 118;
const IN_LINE = 4;
const GROUP_TOP = 66;

/** A hero with the chance of drawing them. */
export class EvocationHeroRateItem extends ListRenderer<SummonLotteryRow, RateFields> {
  override initOptUI(): void {
    this.on('click', this, () => {
      const hero = heroTable.get(this.getData()?.heroId ?? 0);
      if (!hero) return;
      // The odds window is hidden before the hero opens, and only once the hero's row is found; an
      // unknown id leaves everything as it is.
      ViewManager.hideView(ModuleType.EvocationMainView, PanelType.EvocationRewardShowView);
      ViewManager.showView(ModuleType.HeroIllustration, null, { hero });
    });
  }
  override setData(row: SummonLotteryRow): void {
    super.setData(row);
    this.view.heroItem.setData(row.heroId);
    this.view.heroItem.isShowLevel = false;
    this.view.txt_chancePercent.text = percentOf(getHeroRateNum(row), 4);
  }
}

interface Group {
  pool: SummonPoolRow;
  star: number;
  rows: SummonLotteryRow[];
}
/** The heroes of one star level; the list is as high as its rows. */
export class EvocationPoolHeroItem extends ListRenderer<Group, GroupFields> {
  override setData(group: Group): void {
    super.setData(group);
    const { pool, star, rows } = group;
    const { view } = this;
    view.starList.star = star;
    // The rate comes in hundredths of a percent: 250 is shown as 2.5%.
    const rate = getPoolHeroRateByStar(pool.kind, star) / 100;
    view.txt_starChance.text = `${NUMBERS[star]}${Lang.get('星出现的概率：')}${rate}%`;
    // A row begun counts as a full one: 9 heroes need 3 rows, so the list is 354 high and the
    // whole group 420.
    view.list_starHeroes.height = Math.ceil(rows.length / IN_LINE) * LINE;
    view.list_starHeroes.data = rows;
    this.height = view.list_starHeroes.height + GROUP_TOP;
  }
}

/** The heroes of a pool with their chances. */
export class EvocationRewardShowView extends BaseWindow<OddsFields> {
  /** Where the others begin when somebody is featured. */
  private below = 0;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationRewardShowView');
  }
  override initOptUI(): void {
    this.below = this.view.group_others.y;
  }
  override updateAll(pool: SummonPoolRow): void {
    const { view } = this;
    const rows = summonLotteryTable.where({ poolId: pool.id });
    const featured = rows.filter(({ camp }) => camp >= FEATURED);
    const others = rows.filter(({ camp }) => camp < FEATURED);
    // Each star level once, the highest first; this order is the order of the groups in the list.
    const stars = [...new Set(others.map(({ star }) => star))].sort((a, b) => b - a);
    view.c.selectedPage = featured.length ? 'specialCamp' : 'noSpecial';
    // Without featured heroes the others move up into their place and grow by the distance moved,
    // so their lower edge stays put. With the places at 200 and 500, the height gains 300 and y
    // becomes 200; the next pool with featured heroes takes the 300 off again. Repeating the same
    // case changes nothing, as the distance is then 0.
    const top = featured.length ? this.below : view.group_featured.y;
    view.group_others.height += view.group_others.y - top;
    view.group_others.y = top;
    view.txt_starGroupTitle.text = Lang.get(featured.length ? '其他英雄概率' : '英雄概率');
    if (featured.length) {
      view.starList.star = BEST;
      const camps = campsOf(pool.id, BEST);
      const weight = camps.find(({ camp }) => camp === FEATURED)?.weight ?? 0;
      const all = camps.reduce((sum, camp) => sum + camp.weight, 0);
      // The featured camp's part of all five-star weight: 30 out of 100 gives 30%. If the weights
      // add up to 0, dividing by 1 gives 0% and not NaN.
      view.txt_fiveStarShare.text = `${Lang.get('占5星出率的')}${(100 * weight) / (all || 1)}%`;
    }
    view.list_specialCampHeroes.data = featured.map(({ heroId, star }) => ({ heroId, star, isNew: false }));
    view.list_normal.data = stars.map(
      (star): Group => ({ pool, star, rows: others.filter((row) => row.star === star) }),
    );
    view.list_normal.scrollToView(0, false, true);
  }
}

type Section = { text: string } | { pool: SummonPoolRow };
const STAR_LINE = 32;
const SECTION_TOP = 36;

export class EvocationDescComTxtCell extends ListRenderer<{ star: number; weight: number }, StarFields> {
  override setData(line: { star: number; weight: number }): void {
    super.setData(line);
    this.view.txt_starName.text = `${line.star}${Lang.get('星英雄')}`;
    // Weights are hundredths of a percent here too: 1234 becomes 12.34%.
    this.view.txt_chancePercent.text = `${(line.weight / 100).toFixed(2)}%`;
  }
}
/** An explanation of summoning, or the chances of a pool by stars. */
export class EvocationDescComCell extends ListRenderer<Section, SectionFields> {
  override initOptUI(): void {
    this.view.detailBtn.onClick(this, () => {
      const section = this.getData();
      // Only a section with a pool has odds to open; one with a text ignores the press.
      if (section && 'pool' in section)
        ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationRewardShowView, section.pool);
    });
  }
  override setData(section: Section): void {
    super.setData(section);
    const { view } = this;
    let { height } = view.txt_help;
    if ('text' in section) {
      view.c_state.selectedPage = 'helpText';
      view.txt_title.text = Lang.get('掉落概率');
      view.txt_help.text = section.text;
      // Read after the text is set, since the height follows from the new text.
      height = view.txt_help.textHeight;
    } else {
      const { pool } = section;
      view.c_state.selectedPage = 'poolIts';
      view.txt_title.text = Lang.get(pool.name);
      // One line for each star weight: 5 of them make 160, and the cell is 196 high with its top.
      height = pool.starWeightsList.length * STAR_LINE;
      view.itemList.height = height;
      view.itemList.data = pool.starWeightsList;
    }
    this.height = SECTION_TOP + height;
  }
}
/** The rules of summoning, and the chances of all pools. */
export class EvocationDescWindow extends BaseWindow<DescFields> {
  constructor() {
    super(PackNameEnum.Evocation, 'EvocationDescWindow');
  }
  override updateAll({ desc }: { desc: string }): void {
    const { pools: open } = Cache.evocation;
    // The pools keep the order of the table. includes compares by identity, so the cache must hold
    // the table's own row objects, not copies. At most four pools follow the text.
    const pools = summonPoolTable.all().filter((pool) => open.includes(pool));
    this.view.list_sections.data = [{ text: desc }, ...pools.slice(0, 4).map((pool) => ({ pool }))] satisfies Section[];
  }
}
