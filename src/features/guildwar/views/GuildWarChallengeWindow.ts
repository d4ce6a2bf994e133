/*
 * Shows one stronghold of the other guild and offers the attacks on it. While it stands there are
 * three options with rising stars and scores; once destroyed, the window shows the guild buff and
 * a single attack on the ruin. Both ways end in the GuildWarChallenge event, where the controller
 * checks membership and the player's own count before the battle starts.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { guildBattleBuffTable } from '#core/tables/t_guild_battle_buff';
import { guildBattleScoreTable } from '#core/tables/t_guild_battle_score';
import { guildBattleStarTable } from '#core/tables/t_guild_battle_star';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type { SGuildBattleNodeInfo } from '#protocol/guildbattle';
import { DIFFICULTY, RUIN } from '#rules/guild/guildWar';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  GuildWarBuffAttrItem as BuffFields,
  GuildWarChallengeWindow as Fields,
  GuildWarChallengeItem as ItemFields,
} from '#ui/fields/GuildWar';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { GuildWarStatus, rivalToRoles } from '../GuildWarCache';

/**
 * Keys of the rewards in guildBattleStarTable.
 */
const [OF_RUIN, OF_STRONGHOLD] = [0, 1];
/**
 * Window heights for the two forms.
 */
const [FOR_RUIN, FOR_STRONGHOLD] = [789, 958];

/**
 * An attribute at the present buff level and at the next one. isShare marks values kept in
 * hundredths of a percent.
 */
interface Buff {
  name: string;
  now: number;
  next: number;
  isShare: boolean;
}
export class GuildWarBuffAttrItem extends ListRenderer<Buff, BuffFields> {
  override setData(buff: Buff): void {
    super.setData(buff);
    // A share of 250 is shown as "2.5%", while a plain 250 stays "250".
    const text = (value: number): string => (buff.isShare ? `${value / 100}%` : String(value));
    this.view.txt_name.text = Lang.get(buff.name);
    this.view.txt_value.text = text(buff.now);
    this.view.txt_next.text = text(buff.next);
  }
}

interface Option {
  node: SGuildBattleNodeInfo;
  stars: number;
  score: number;
}
/** A fight for one, two or three stars: more stars mean stronger defenders. */
export class GuildWarChallengeItem extends ListRenderer<Option, ItemFields> {
  override initOptUI(): void {
    // Bound once here instead of in setData; challenge reads the row's data at the moment of the
    // press, so a row that was given new data still sends the right option.
    this.view.btn_ok.onClick(this, this.challenge);
  }
  override setData(option: Option): void {
    super.setData(option);
    const { node, stars, score } = option;
    const { list_star, txt_difficulty, txt_score, iconImg, c_isGray } = this.view;
    list_star.extData = { num: stars };
    list_star.data = ArrayUtil.getNumberList(1, stars);
    // The list of difficulties starts at index 0, so one star reads its first entry.
    txt_difficulty.text = Lang.get('{0}%难度', DIFFICULTY[stars - 1]);
    txt_score.text = Lang.get('+{0}战绩', score);
    iconImg.url = URLManager.getImgUrl(`challengeStar${stars}.png`, PackNameEnum.GuildWar);
    // Grey marks an option that would go beyond the stars still to be won. With RUIN at 3 and 2
    // stars taken, 2 + 1 = 3 stays normal, while 2 + 2 and 2 + 3 turn grey.
    c_isGray.selectedPage = node.star + stars > RUIN ? 'yes' : 'no';
  }
  private challenge(): void {
    const option = this.getData();
    if (!option) return;
    // The window may still be open when the war ends, so the status is read at the press and not
    // when the row was filled.
    if (Cache.guildWar.status !== GuildWarStatus.Fighting) notices.roll(Lang.get('本次联盟竞赛已结束'));
    else Dispatcher.raise(LocalEventName.GuildWarChallenge, { index: option.node.index, star: option.stars });
  }
}

/** A stronghold of the other guild, or its ruin. */
export class GuildWarChallengeWindow extends BaseWindow<Fields> {
  /**
   * Set by updateAll; the button handlers read it when pressed, so they follow the stronghold
   * shown last.
   */
  private node!: SGuildBattleNodeInfo;

  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarChallengeWindow');
  }
  override initOptUI(): void {
    const { btn_ok, btn_view } = this.view;
    btn_ok.onClick(this, this.attackRuin);
    btn_view.onClick(this, () =>
      ViewManager.showView(ModuleType.GuildWar, PanelType.GuildWarDefanseLogWindow, {
        nodeInfo: this.node,
        isMy: false,
      }),
    );
  }
  override updateAll(node: SGuildBattleNodeInfo): void {
    this.node = node;
    const { view } = this;
    const isRuin = node.star >= RUIN;
    view.c_ruin.selectedPage = isRuin ? 'ruin' : 'stronghold';
    view.height = isRuin ? FOR_RUIN : FOR_STRONGHOLD;
    // The picture has no state beyond RUIN, so a higher number is cut down to it.
    view.c_star.selectedIndex = Math.min(RUIN, node.star);
    view.txt_fight.text = String(node.player.publicPlayer.combat);
    view.list_hero.data = rivalToRoles(node.player);
    const rewards = guildBattleStarTable.get(isRuin ? OF_RUIN : OF_STRONGHOLD)?.rewards;
    view.list_item.data = RewardUtil.parseConsumeToItemDatas(rewards);
    view.txt_defanseNum.text = Lang.get('已成功防御{0}次', node.successDefend);
    view.txt_challengeNum.text = Cache.guildWar.leftChallengeCountStr;
    if (isRuin) this.showRuin();
    else {
      // A stronghold without a row in the table still gets its three options, each with a score of
      // 0.
      const { score1 = 0, score2 = 0, score3 = 0 } = guildBattleScoreTable.get(node.index) ?? {};
      view.list_challengeItem.data = [score1, score2, score3].map((score, i) => ({ node, stars: i + 1, score }));
    }
  }
  /**
   * Attacks that this ruin can still take, apart from the player's own count: with a limit of 5
   * and 2 made, 3 are left.
   */
  private get attacksLeft(): number {
    return Cache.guildWar.maxRuinBeAttackCount - this.node.ruinsAttackCount;
  }
  private showRuin(): void {
    const { view } = this;
    const level = Cache.guildWar.battleInfo?.buffLevel ?? 0;
    const now = guildBattleBuffTable.get(level);
    // Past the last level there is no row, so the present one is used again and both columns show
    // the same values.
    const next = guildBattleBuffTable.get(level + 1) ?? now;
    view.txt_beChallengeNum.text = `${this.attacksLeft}/${Cache.guildWar.maxRuinBeAttackCount}`;
    view.progressBar.max = Cache.guildWar.maxBuffLevel;
    view.progressBar.value = level;
    const rows = [
      ['攻击', 'attack'],
      ['防御', 'defence'],
      ['生命', 'life'],
      ['攻速', 'speed'],
    ] as const;
    // Without a row for the present level the values count as 0, so a guild without a buff still
    // sees what the first level would bring.
    view.list_attr.data = rows.map(([name, column]) => ({
      name,
      now: now?.[column] ?? 0,
      next: next?.[column] ?? 0,
      isShare: column !== 'speed',
    }));
  }
  private attackRuin(): void {
    // The limit of the ruin is tested here because the controller does not know the node. A star
    // of 0 tells the server that the attack is on a ruin.
    if (this.attacksLeft <= 0) notices.roll(Lang.get('废墟挑战次数不足'));
    else Dispatcher.raise(LocalEventName.GuildWarChallenge, { index: this.node.index, star: 0 });
  }
}
