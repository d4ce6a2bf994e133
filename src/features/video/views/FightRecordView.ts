/*
 * Lists the matches of one kind, the player's own or those of the best players, and leads from
 * each to its rounds or its replay. Selecting a tab makes the view ask the server for the matching
 * list; the answer is drawn if kind and tab are still the same. A row may hold a single fight or a
 * match of several, and sideOf brings both to one shape. The copyType runs through everything: it
 * picks the tabs, the request, the wording of the rows and the way back from a replay.
 */
import { watch } from '#battle/replays/watch';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { DateUtil } from '#core/time/DateUtil';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import type { SFightSide, SMapFightPlayer } from '#protocol/fight';
import { SFightVideoBaseInfo, type SSpecialVideoData } from '#protocol/video';
import type { FightRecordView as Fields, FightRecordItem as ItemFields } from '#ui/fields/FightRecord';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * The values are copy types: they are compared directly with the copyType a view was opened with,
 * so the numbers must stay in step with it.
 */
export enum Match {
  Ladder = 18,
  CrossArena = 23,
  Grade = 24,
}
/** The list of the best players' fights, by kind of match. */
const MASTERS: Partial<Record<Match, number>> = { [Match.Ladder]: 18, [Match.Grade]: 21 };
/**
 * Index of the second entry in the tabs built by updateAll.
 */
const MASTERS_TAB = 1;
/**
 * The two are told apart with instanceof, so they have to be real instances of their classes, not
 * plain objects of the same shape.
 */
type Encounter = SFightVideoBaseInfo | SSpecialVideoData;

interface Side {
  entityId: Identity;
  name: string;
  level: number;
  combat: number;
  dress: Record<number, number>;
  value: number;
}
/** The player of a side, in a single fight or in a match of several. */
function sideOf(encounter: Encounter, force: number): Side | undefined {
  if (!(encounter instanceof SFightVideoBaseInfo)) {
    // A match of several fights keeps its players by force, 1 and 2; a missing one gives
    // undefined.
    const other = encounter.playerOther[force];
    return other && { ...other.miniPlayer, dress: other.miniPlayer.dressShows, value: other.value };
  }
  const players = (encounter.fightInfo.sides as SFightSide[]).map(({ player }) => player as SMapFightPlayer);
  // Looked up by the player's force, so the order of the sides in the record doesn't matter.
  const player = players.find((each) => each.force === force);
  const dress = encounter.dressShows[force]?.maps ?? {};
  // The value is rank or points, depending on the kind of match; a missing one counts as 0.
  return player && { ...player, dress, value: encounter.value[force] ?? 0 };
}
/**
 * The server stands before the name: server 12 and name A give [12服]A before any translation.
 */
export const titleOf = (entityId: Identity, name: string): string => `[${entityId.server}${Lang.get('服')}]${name}`;

/** One match: both players and the result. */
export class FightRecordItem extends ListRenderer<Encounter, ItemFields> {
  private copyType = 0;

  override initOptUI(): void {
    const { btn_detail, ourItem, enemyItem } = this.view;
    btn_detail.onClick(this, this.showDetail);
    ourItem.onClick(this, () => this.showPlayer(1));
    enemyItem.onClick(this, () => this.showPlayer(2));
  }
  override setData(encounter: Encounter, index?: number, _length?: number, place?: unknown): void {
    super.setData(encounter, index);
    // Keeps the earlier kind if the list passes none; rankText and showDetail read it later.
    this.copyType = (place as { copyType?: number } | undefined)?.copyType || this.copyType;
    const { view } = this;
    // In the cross arena the side's value is labelled as points, elsewhere as rank.
    const isPoints = this.copyType === Match.CrossArena;
    const sides = [
      [view.ourItem, view.txt_ourName, view.txt_ourLv, view.txt_ourCombat, view.txt_ourRank],
      [view.enemyItem, view.txt_enemyName, view.txt_enemyLv, view.txt_enemyCombat, view.txt_enemyRank],
    ] as const;
    for (const [i, [face, name, level, combat, rank]] of sides.entries()) {
      const side = sideOf(encounter, i + 1);
      if (!side) continue;
      face.look = side.dress;
      name.text = titleOf(side.entityId, side.name);
      level.text = String(side.level);
      // Fractions are cut off, not rounded: 1234.9 shows 1234.
      combat.text = String(Math.floor(side.combat));
      rank.text = this.rankText(side.value);
    }
    view.txt_type1_1.text = view.txt_type2_1.text = Lang.get(isPoints ? '积分' : '排名');
    view.txt_type1_2.text = view.txt_type2_2.text = Lang.get('等级');
    view.txt_gameName.text = Lang.get('常规赛');
    view.txt_time.text = DateUtil.formatTime9(encounter.time);
    view.c_result.selectedIndex = encounter.victor === 1 ? 0 : 1;
  }
  private rankText(value: number): string {
    // For the ladder and the grade match 0 or less means unranked, while the cross arena shows its
    // 0 as a number. A 3 reads 第3名 on the ladder and a bare 3 in the other two.
    if (value <= 0 && (this.copyType === Match.Ladder || this.copyType === Match.Grade)) return Lang.get('未上榜');
    return this.copyType === Match.Ladder ? Lang.get('第{0}名', value) : String(value);
  }

  private showPlayer(force: number): void {
    const side = sideOf(this.getData()!, force);
    // A press on the player's own side does nothing.
    if (side && !EntityUtils.isMySelf(side.entityId))
      Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, side.entityId);
  }
  /** Opens the rounds of a match; a single fight is replayed at once. */
  private showDetail(): void {
    const { copyType } = this;
    const data = this.getData()!;
    // A match goes to the rounds window, which stays on top of this list. A ladder fight hides the
    // list and returns to the ladder module. The remaining single fights come back to the masters
    // tab, because the first tab of those kinds loads matches of several rounds.
    if (!(data instanceof SFightVideoBaseInfo))
      ViewManager.showView(ModuleType.FightRecord, PanelType.FightRecordVideoWindow, {
        data,
        copyType,
        index: this.itemIndex,
      });
    else if (copyType === Match.Ladder) {
      ViewManager.hideView(ModuleType.FightRecord, PanelType.FightRecordView);
      watch(data.id, copyType, [ModuleType.CrossLadder]);
    } else
      watch(data.id, copyType, [ModuleType.FightRecord, PanelType.FightRecordView, { copyType, tab: MASTERS_TAB }]);
  }
}

/** Matches of one kind: the player's own, and those of the best players. */
export class FightRecordView extends BaseWindow<Fields> {
  private copyType = 0;

  constructor() {
    super(PackNameEnum.FightRecord, 'FightRecordView', ModuleType.FightRecord);
  }
  override initOptUI(): void {
    const { list_tab } = this.view;
    // This handler is what loads a list; updateAll just sets the selected tab.
    list_tab.on('clickItem', this, () => this.load(list_tab.selectedIndex));
  }
  override updateAll({ copyType, tab = 0 }: { copyType: number; tab?: number }): void {
    const { list_tab, c_show, recordList, c_isNull } = this.view;
    // matches of another kind don't stay until the answer comes
    if (copyType !== this.copyType) {
      recordList.data = null;
      c_isNull.selectedIndex = 0;
    }
    // Must be set before the tab is selected, as load reads it from here.
    this.copyType = copyType;
    // The cross arena has no entry in MASTERS, so its second tab is left out.
    const tabs = copyType === Match.CrossArena ? ['我的录像'] : ['我的录像', '大师风采'];
    list_tab.data = tabs.map((text) => ({ text: Lang.get(text) }));
    c_show.selectedIndex = copyType === Match.Ladder ? 1 : 0;
    // Comes last, once kind and tabs are in place, because the loading hangs on the selection.
    list_tab.selectedIndex = tab;
  }
  private load(tab: number): void {
    const { copyType } = this;
    const show = (encounters: readonly Encounter[]): void => {
      const { recordList, c_isNull, list_tab } = this.view;
      // Kind and tab were fixed when the request went out. If the player moves from tab 0 to tab 1
      // before the answer, the late list of tab 0 is dropped here.
      if (this.copyType !== copyType || list_tab.selectedIndex !== tab) return;
      recordList.extData = { copyType };
      recordList.data = encounters;
      // The note for an empty list appears after an answer, not while one is awaited.
      c_isNull.selectedIndex = encounters.length ? 0 : 1;
    };
    const masters = MASTERS[copyType as Match];
    // Ladder 18 asks for list 18 and grade match 24 for list 21. A second tab without such a list
    // asks for nothing.
    if (tab && masters) GameProxy.video.getVideoPlaybackList(masters, show);
    else if (tab) return;
    else if (copyType === Match.Ladder) GameProxy.video.getPersonalCopyVideoList(copyType, show);
    else if (copyType === Match.CrossArena || copyType === Match.Grade)
      GameProxy.video.getPersonalCopySpecialVideoList(copyType, show);
  }
}
