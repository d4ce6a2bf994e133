/*
 * Lists recorded fights under two tabs, the player's own and those of top players, and starts a
 * replay on request. The two kinds of record differ in shape, so sideOf turns either into a common
 * Side before a row is drawn. The window asks the server again on each tab click and drops an
 * answer that belongs to a tab no longer selected.
 */
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { SFightSide, SMapFightPlayer } from '#protocol/fight';
import { type SFightVideoBaseInfo, SSpecialVideoData } from '#protocol/video';
import { CopyType } from '#rules/copies/CopyType';
import type {
  FightRecordWindow as Fields,
  TranscendencyGameFightRecordItem as RowFields,
} from '#ui/fields/TranscendencyGame';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

const MASTERS = 21;
/**
 * The order matters: showTab treats index 0 as the player's own fights and any other index as the
 * top players'.
 */
const TABS = ['我的录像', '大师风采'];

interface Side {
  name: string;
  level: number;
  server: number;
  rank: number;
  dress: Record<number, number>;
}
/**
 * Brings one side of either record to the same form; force is 1 for the left side and 2 for the
 * right. Special records are keyed by force, while the others keep a list of sides that has to be
 * searched. Both sides must be present, or reading the name fails. In the second form a missing
 * outfit becomes an empty one and a missing rank becomes 0, which the row shows as unranked.
 */
function sideOf(fight: SSpecialVideoData | SFightVideoBaseInfo, force: number): Side {
  if (fight instanceof SSpecialVideoData) {
    const { miniPlayer, value } = fight.playerOther[force]!;
    const { name, level, entityId, dressShows } = miniPlayer;
    return { name, level, server: entityId.server, rank: value, dress: dressShows };
  }
  const players = (fight.fightInfo.sides as SFightSide[]).map(({ player }) => player as SMapFightPlayer);
  const { name, level, entityId } = players.find((each) => each.force === force)!;
  const dress = fight.dressShows[force]?.maps ?? {};
  return { name, level, server: entityId.server, rank: fight.value[force] ?? 0, dress };
}

/** A fight of the season, with its replay. */
export class TranscendencyGameFightRecordItem extends ListRenderer<SSpecialVideoData | SFightVideoBaseInfo, RowFields> {
  override initOptUI(): void {
    this.view.btn_recordDesc.onClick(this, () => {
      const fight = this.getData();
      // A special record keeps the replay's id in its first data entry, which may be absent;
      // without an id the click does nothing.
      const id = fight instanceof SSpecialVideoData ? fight.data[0]?.id : fight?.id;
      if (id) watch(id, CopyType.GradeMatch, [ModuleType.TranscendencyGame, PanelType.FightRecordWindow]);
    });
  }
  override setData(fight: SSpecialVideoData | SFightVideoBaseInfo): void {
    super.setData(fight);
    const { view } = this;
    const [left, right] = [sideOf(fight, 1), sideOf(fight, 2)];
    // Ranks count from 1, so 0 or less is shown as not ranked.
    const rank = (value: number): string => (value > 0 ? String(value) : Lang.get('未上榜'));
    // The result is told from the left side's view: victor 1 means that force 1, drawn on the
    // left, has won.
    view.c_victory.selectedPage = fight.victor === 1 ? 'won' : 'lost';
    view.txt_dateTime.text = DateUtil.format('yyyy-MM-dd HH:mm', fight.time);
    view.playerAvatarItem.look = left.dress;
    view.playerAvatarItem1.look = right.dress;
    view.txt_leftPlayerName.text = left.name;
    view.txt_rightPlayerName.text = right.name;
    view.txt_leftPlayerServer.text = left.server + Lang.get('区');
    view.txt_rightPlayerServer.text = right.server + Lang.get('区');
    view.txt_leftPlayerLevel.text = String(left.level);
    view.txt_rightPlayerLevel.text = String(right.level);
    view.txt_leftPlayerRank.text = rank(left.rank);
    view.txt_rightPlayerRank.text = rank(right.rank);
  }
}

/** The player's own fights, and those of the best players. */
export class FightRecordWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TranscendencyGame, 'FightRecordWindow');
  }
  override initOptUI(): void {
    const { list_tab } = this.view;
    list_tab.data = TABS.map((text) => ({ text: Lang.get(text) }));
    list_tab.on('clickItem', this, this.showTab);
  }
  override updateAll(): void {
    this.view.list_tab.setSelectedIndex(0);
    // The first tab's fights are asked for directly here, since showTab otherwise runs on a click.
    this.showTab();
    this.view.txt_myGrade.text = `${Lang.get('当前段位：')}${Cache.transcendencyGame.gradeCfg?.name ?? Lang.get('暂无')}`;
  }
  private showTab(): void {
    const { list_tab, list_fights, txt_none } = this.view;
    // The tab is remembered for the callback: if the player goes from tab 0 to tab 1 before the
    // first answer comes, that answer finds 0 against 1 and is ignored, instead of filling the
    // wrong list.
    const tab = list_tab.selectedIndex;
    const show = (fights: readonly unknown[]): void => {
      if (tab !== list_tab.selectedIndex) return;
      list_fights.setVirtualData(fights);
      txt_none.visible = !fights.length;
    };
    if (tab) GameProxy.video.getVideoPlaybackList(MASTERS, show);
    else GameProxy.video.getPersonalCopySpecialVideoList(CopyType.GradeMatch, show);
  }
}
