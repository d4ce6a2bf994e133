/*
 * Gives each ranking its window and its row on top of RankWindow and RankRow. A window hands its
 * component, the name of its list and the ranking's number to the base class, which requests the
 * rows, draws them and then looks for the player's own. ownValue is read from the caches at that
 * moment, and only if the player isn't among the rows. The arena and guild windows also replace
 * some of these steps, because their data has another shape.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { DateUtil } from '#core/time/DateUtil';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { DressType } from '#rules/player/DressType';
import type {
  ArenaRankItem as ArenaFields,
  CheckPointItem as CheckpointFields,
  FightNumItem as CombatFields,
  GuildRankItem as GuildFields,
  RankTianJieItem as TianJieFields,
  CrossShiliantaItem as TowerFields,
} from '#ui/fields/Rank';
import type { Figure } from '#widgets/cells/showRank';
import { rowOfArena } from '../arenaRows';
import { RankRow, RankWindow } from './RankWindow';

export class FightNumItem extends RankRow<CombatFields> {
  protected showValue({ value }: TToplist): void {
    this.view.txt_combat.text = StringUtil.formatNumber(value);
  }
}
export class FightRankView extends RankWindow {
  constructor() {
    super('FightRankView', 'list_fight', 1);
  }
  protected override get ownValue(): number {
    return Cache.role.playerInfo?.combat ?? 0;
  }
}

export class CheckPointItem extends RankRow<CheckpointFields> {
  protected showValue({ value }: TToplist): void {
    // A value the table doesn't know leaves the name blank.
    this.view.txt_checkpointName.text = checkpointTable.get(value)?.name ?? '';
  }
}
export class CheckPointView extends RankWindow {
  constructor() {
    super('CheckPointView', 'list_progrss', 8);
  }
  protected override get ownValue(): number {
    // This has to be the id of a checkpoint and not a count, as the rows look the name up by it.
    return Cache.handup.id;
  }
}

export class ArenaRankItem extends RankRow<ArenaFields> {
  /**
   * The base class bars the player's own row. Here the place decides instead, so the own row opens
   * a card too, unless its rank is 0.
   */
  protected override get hasCard(): boolean {
    return !!this.getData()?.rank;
  }
  protected showValue({ value }: TToplist): void {
    this.view.txt_score.text = String(value);
  }
}
export class ArenaRankView extends RankWindow {
  constructor() {
    super('ArenaRankView', 'list_arena', 4);
  }
  protected override ask(told: (rows: readonly TToplist[]) => void): void {
    // The entries are converted before they are handed on, so the base class can draw, search and
    // count them like the rows of other rankings.
    GameProxy.arena.getRanks(({ ranks }) => told(ranks.map(rowOfArena)));
  }
  protected override get ownValue(): number {
    return Cache.arena.arenaInfo?.integral ?? 0;
  }
}

export class CrossShiliantaItem extends RankRow<TowerFields> {
  protected showValue({ value, value2 }: TToplist): void {
    const limit = CopyConfig.getCfgByCopyType(CopyType.TrialTower)?.timeLimit ?? 0;
    this.view.txt_floors.text = String(value);
    this.view.txt_timeCaption.visible = !!value2;
    // value2 is divided by 1000 to bring it to the unit of the limit, and rounded up before the
    // subtraction: a limit of 300 and a value2 of 12500 give 300 - 13 = 287. With a value2 of 0
    // there is no time to show, so caption and text both disappear.
    this.view.txt_time.text = value2 ? DateUtil.formatTime6(limit - Math.ceil(value2 / 1000)) : '';
  }
}
export class ShiliantaRankView extends RankWindow {
  constructor() {
    super('ShiliantaRankView', 'list_shilianta', 39);
  }
  protected override get ownValue(): number {
    return Cache.trailTower.passLayer;
  }
}

export class RankTianJieItem extends RankRow<TianJieFields> {
  protected showValue({ value }: TToplist): void {
    this.view.txt_value.text = StringUtil.formatNumber(value);
  }
}
export class RankTianJieWindow extends RankWindow {
  constructor() {
    // The list has the same name as the one in FightRankView, but it is looked up within this
    // window's own component.
    super('RankTianJieWindow', 'list_fight', 15);
  }
  protected override get ownValue(): number {
    return Cache.tianJie.tianJieData?.totalStarNum ?? 0;
  }
}

export class GuildRankItem extends RankRow<GuildFields> {
  protected showValue({ property1, property2, property3, value, value2 }: TToplist): void {
    const { view } = this;
    // An empty guild name is how makeOwn() in GuildRankRView marks a player without a guild. The
    // name then gives way to a notice and the other texts are cleared.
    const isNone = !property1;
    view.txt_guildName.text = isNone ? Lang.get('暂未加入联盟') : property1;
    view.txt_leader.text = isNone ? '' : Lang.get('议会长：') + property2;
    view.txt_level.text = isNone ? '' : String(value);
    // `value` is the guild's level and also the key for its member limit, so 12 members at a level
    // that allows 30 read "12/30".
    view.txt_membersLimit.text = isNone ? '' : `${property3}/${guildUpgradeTable.get(value)?.maxMembers ?? 0}`;
    view.txt_totalCombat.text = isNone ? '' : StringUtil.formatNumber(value2);
  }
}
/** A ranking of guilds, each shown with the figure of its president. */
export class GuildRankRView extends RankWindow {
  constructor() {
    super('GuildRankView', 'list_guild', 6);
  }
  /**
   * The row describes a guild, so the podium takes the president's name from property2 and the
   * head from property4, where the base class would read a player's face.
   */
  protected override figureOf({ property2, property4 }: TToplist): Figure {
    return { name: property2, dressShows: { [DressType.Avatar]: Number(property4) } };
  }
  protected override isOwn({ property1 }: TToplist): boolean {
    // Guilds are matched by name. Without a guild the right side is undefined, which no name
    // equals, so the base class goes on to makeOwn().
    return property1 === Cache.guild.myGuildInfo?.guildName;
  }
  /**
   * Serves both a guild that isn't listed and a player without one. The fields follow the layout
   * of the server's rows, so GuildRankItem can draw the result like any other; property3 is a
   * string for that reason.
   */
  protected override makeOwn(): TToplist {
    const { guildName, leaderName, curMemberNum, level, totalCombat } = Cache.guild.myGuildInfo ?? {};
    return record(TToplist, {
      property1: guildName ?? '',
      property2: leaderName ?? '',
      property3: String(curMemberNum ?? 0),
      value: level ?? 0,
      value2: totalCombat ?? 0,
    });
  }
}
