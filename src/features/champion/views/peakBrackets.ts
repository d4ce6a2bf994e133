/*
 * Draws the peak cup's bracket for a division, as a promotion tab and a final tab. Both tabs share
 * the room and division controls, request their rooms, keep the answer and redraw the current room
 * from it. Each room is cut into groups of four players, and a group is passed to its row as seven
 * places covering three rounds. The row compares neighbouring places to find out who went on, and
 * from that sets names, greying, lines and replay buttons. The final tab also draws the champion.
 */
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import { StringUtil } from '#core/values/StringUtil';
import type { GComboBox } from '#engine/interface/GComboBox';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import type { SMiniPlayer } from '#protocol/cards';
import type { SRoomInfo, SRoomInfos } from '#protocol/pvp';
import { lastOf, leftIn } from '#rules/cups/cups';
import type {
  PeakChampionFinalView as FinalFields,
  PeakChampionPlayerItem as PlayerFields,
  PeakChampionPromotionView as PromotionFields,
  PeakChampionVsItem as VsFields,
} from '#ui/fields/PeakChampion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { opensCard } from '#widgets/cells/opensCard';
import { peakChampion } from '../cups';
import { showStage } from './PeakChampionGuessView';

const { facts, module } = peakChampion;
/**
 * The round whose first participant is the champion; the round before it holds the last two.
 */
const LAST = lastOf(facts);
/** The round with which each part of the bracket begins. */
const [PROMOTION, ROOMS, FINAL] = [7, 9, 12];

/** Places 1 to 4 play in pairs; 5 and 6 are the winners, and 7 is the winner of those two. */
type Group = (SMiniPlayer | undefined)[];
/**
 * Indexes from 0 into a group: 4 is the first place that was won by a fight, 6 the place of the
 * group's winner.
 */
const [FIRST_WON, LAST_PLACE] = [4, 6];
/**
 * What a row needs besides its group: the round in which the group starts and the room it was cut
 * from.
 */
interface Place {
  round: number;
  room?: SRoomInfo;
}
const isSame = (one?: SMiniPlayer, other?: SMiniPlayer): boolean =>
  EntityUtils.isSameEntity(one?.entityId, other?.entityId);

/** A player's place in the bracket, with the replay of the fight won to get there. */
export class PeakChampionPlayerItem extends BaseComponent<PlayerFields> {
  private player?: SMiniPlayer;
  /** The replay of that fight, 0 while there is none. */
  videoId = 0;

  override initOptUI(): void {
    const { avatar, btn_video } = this.view;
    btn_video.onClick(this, () => {
      // Places without a fight behind them have the id 0, for which a click does nothing.
      if (this.videoId) watch(this.videoId, facts.copyType, [module, PanelType.PeakChampionGuessView]);
    });
    // The player is looked up at the tap, since the place is filled again whenever the room
    // changes.
    opensCard(avatar, () => this.player?.entityId);
  }
  set miniPlayer(player: SMiniPlayer | undefined) {
    this.player = player;
    this.view.c_open.selectedPage = player ? 'filled' : 'empty';
    if (player) this.view.avatar.miniPlayer = player;
  }
  /**
   * Reads the player stored by miniPlayer, so that must be assigned first. An empty place shows no
   * name even when asked to.
   */
  set isShowName(isShown: boolean) {
    const { c_showName, txt_name, txt_server } = this.view;
    const named = isShown ? this.player : undefined;
    c_showName.selectedPage = named ? 'shown' : 'hidden';
    txt_name.text = named?.name ?? '';
    txt_server.text = named ? `[S${named.entityId.server}]` : '';
  }
  set isEnable(isEnabled: boolean) {
    this.view.c_gray.selectedPage = isEnabled ? 'normal' : 'grey';
  }
  /** The number of players still in the cup at this place of the bracket. */
  set top(count: number) {
    this.view.txt_top.text = String(count);
  }
  set isShowVideo(isShown: boolean) {
    this.view.c_video.selectedPage = isShown ? 'yes' : 'no';
  }
}

/** Four players and their fights until one is left. */
export class PeakChampionVsItem extends ListRenderer<Group, VsFields> {
  override setData(group: Group, index = 0, _length?: number, extra?: unknown): void {
    super.setData(group);
    // Without the extra data the round is unknown, so the row isn't drawn.
    if (!group || !extra) return;
    const place = extra as Place;
    const films = place.room?.videoId ?? [];
    // The number of fights in the first round of a room, after which those of the second begin: 16
    // players in a promotion room make 8, and 8 players in the other rooms make 4.
    const first = place.round === PROMOTION ? 8 : 4;
    // The first four places were reached in earlier rounds and have no film here. In a promotion
    // room, the group with index 1 takes films 2 and 3 for places 5 and 6, and film 9 for place 7.
    const videos = [0, 0, 0, 0, films[2 * index], films[2 * index + 1], films[first + index]];
    const championPlayer = place.room?.roomInfo[LAST]?.participant[0];
    const [, , , , five, six, seven] = group;
    // For each place, the one its winner moves to: 1 and 2 lead to 5, 3 and 4 to 6, and both of
    // those to 7. Place 7 leads on to the champion only in the last rounds.
    const next = [five, five, six, six, seven, seven, place.round === FINAL ? championPlayer : undefined];
    group.forEach((player, i) => {
      const item = this.getChild<PeakChampionPlayerItem>(`item_${i + 1}`)!;
      const after = next[i];
      // Set before the name, because isShowName reads the player from the item.
      item.miniPlayer = player;
      const isLast = i === LAST_PLACE;
      // A player stays bright until the next place is filled by somebody else. The last place has
      // no fight ahead outside the last rounds, so there it is grey while empty.
      item.isEnable = (!after && (!isLast || !!player)) || isSame(player, after);
      // the winner's name stands at the place that was won, not at the old one
      item.isShowName = !isSame(player, after);
      // For a group starting in round 7, places 1 to 4 belong to round 7, places 5 and 6 to round
      // 8, and place 7 to round 9.
      item.top = leftIn(facts, place.round + (i < 4 ? 0 : i < 6 ? 1 : 2));
      item.isShowVideo = isLast ? !!player : i >= FIRST_WON;
      item.videoId = videos[i] ?? 0;
    });
    this.drawLines(group);
  }
  /**
   * A line is lit when the same player stands at both of its ends. The lines from places 1 to 4
   * consist of two pieces, which are switched together.
   */
  private drawLines([one, two, three, four, five, six, seven]: Group): void {
    const show = (isShown: boolean, ...names: string[]): void => {
      for (const name of names) this.getChild<GObject>(name)!.visible = isShown;
    };
    show(isSame(one, five), 'line_1', 'line_1_5');
    show(isSame(two, five), 'line_2', 'line_2_5');
    show(isSame(three, six), 'line_3', 'line_3_6');
    show(isSame(four, six), 'line_4', 'line_4_6');
    show(isSame(five, seven), 'line_5_7');
    show(isSame(six, seven), 'line_6_7');
  }
}

/** A part of a division's bracket, room by room. */
abstract class BracketTab<Fields extends PromotionFields | FinalFields> extends BaseTabView<Fields> {
  protected roomInfos: SRoomInfos['roomInfos'] = [];
  protected currentRoom = 1;

  /**
   * Subclass fields are set after this constructor has run, so nothing in it may read round, rooms
   * or groups.
   */
  constructor(private readonly roomEvent: (typeof peakChampion.roomEvents)[number]) {
    super(peakChampion.pkg);
  }
  protected abstract readonly round: number;
  protected abstract readonly rooms: number;
  protected abstract readonly groups: number;
  protected abstract request(division: number, done: (rooms: SRoomInfos) => void): void;

  protected get room(): SRoomInfo | undefined {
    // Rooms count from 1 for the player, while the list counts from 0. The result is undefined
    // until an answer has come.
    return this.roomInfos[this.currentRoom - 1];
  }
  private get area(): GComboBox {
    return this.view.cb_area;
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('vs_bg.jpg');
    view.cb_area.on('changed', this, this.ask);
    view.list_num.on('clickItem', this, () => this.showRoom(view.list_num.selectedIndex + 1));
    view.btn_left.onClick(this, () => this.showRoom(this.currentRoom - 1));
    view.btn_right.onClick(this, () => this.showRoom(this.currentRoom + 1));
  }
  override addListenerOnShow(): void {
    // A turn of the cup refreshes the stage display, while the room event below fetches the rooms
    // anew.
    for (const event of peakChampion.turns) this.addAutoNetEvent(event, this, () => showStage(this.view));
    this.addAutoNetEvent(this.roomEvent, this, this.ask);
  }
  override updateAll(): void {
    const { divisions, division } = Cache.peakChampion;
    showStage(this.view);
    this.area.items = divisions.map((number) => Lang.get('第{0}赛区', number));
    // Values and labels are built from the same list, so that the chosen entry maps back to its
    // division number.
    this.area.values = divisions.map(String);
    this.area.value = String(division);
    // Draws the first room at once with whatever rooms are held, and ask then replaces them with
    // those of the chosen division.
    this.showRoom(1);
    this.ask();
  }
  protected ask(): void {
    this.request(Number(this.area.value), ({ roomInfos }) => {
      this.roomInfos = roomInfos;
      // Keeps the current room, so that a refresh doesn't throw the player back to the first.
      this.showRoom(this.currentRoom);
    });
  }
  protected showRoom(number: number): void {
    const { view, rooms, round } = this;
    // Keeps the number from 1 to rooms: with 16 rooms, 0 becomes 1 and 17 becomes 16.
    this.currentRoom = Math.min(Math.max(1, number), rooms);
    // The row of room numbers is built when its length is wrong, as on the first call, and kept
    // otherwise.
    if (view.list_num.numItems !== rooms)
      view.list_num.data = Array.from({ length: rooms }, (_, i) => ({ text: StringUtil.getChineseNum(i + 1) }));
    view.btn_left.enabled = this.currentRoom > 1;
    view.btn_right.enabled = this.currentRoom < rooms;
    view.list_num.setSelectedIndex(this.currentRoom - 1);
    view.list_num.scrollToView(this.currentRoom - 1);
    const { room } = this;
    // Set before the data, because the rows read it as their extra when they are drawn.
    view.list_vs.extData = { round, room } satisfies Place;
    view.list_vs.data = Array.from({ length: this.groups }, (_, group) => groupOf(room, round, group));
  }
}
function groupOf(room: SRoomInfo | undefined, round: number, group: number): Group {
  const of = (later: number, at: number): SMiniPlayer | undefined => room?.roomInfo[round + later]?.participant[at];
  // The group with index 1 takes participants 4 to 7 of the starting round, 2 and 3 of the next,
  // and 1 of the one after. Rounds not reached yet give undefined, so a group has seven entries in
  // any case.
  return [...[0, 1, 2, 3].map((i) => of(0, 4 * group + i)), ...[0, 1].map((i) => of(1, 2 * group + i)), of(2, group)];
}

/** The rounds from 256 players to 64. */
export class PeakChampionPromotionView extends BracketTab<PromotionFields> {
  protected readonly round = PROMOTION;
  /**
   * 256 players in 16 rooms make 16 a room, hence four groups of four.
   */
  protected readonly rooms = 16;
  protected readonly groups = 4;

  constructor() {
    super(peakChampion.roomEvents[0]);
  }
  protected request(division: number, done: (rooms: SRoomInfos) => void): void {
    GameProxy.peakChampion.getPromotionRoomInfo(division, done);
  }
}

/** The rounds from 64 players to 16, and from the last eight to the champion. */
export class PeakChampionFinalView extends BracketTab<FinalFields> {
  /**
   * Eight players a room make two groups, both for the 64 players in eight rooms and for the last
   * eight in one.
   */
  protected readonly rooms = 8;
  protected readonly groups = 2;

  constructor() {
    super(peakChampion.roomEvents[1]);
  }
  private get isFinal(): boolean {
    return this.view.c_stage.selectedPage === 'final';
  }
  /**
   * A getter, because the same tab shows two parts of the bracket and the starting round depends
   * on the stage selected at the moment.
   */
  protected get round(): number {
    return this.isFinal ? FINAL : ROOMS;
  }
  override initOptUI(): void {
    super.initOptUI();
    // the last rounds are all in the first room
    this.view.c_stage.on('changed', this, () => {
      // Reset before asking, since the answer redraws whichever room is current.
      this.currentRoom = 1;
      this.ask();
    });
    this.view.btn_switch.onClick(this, this.ask);
  }
  protected request(division: number, done: (rooms: SRoomInfos) => void): void {
    // The server is asked for part 2 for the last rounds and for part 1 for those from 64 players
    // on.
    GameProxy.peakChampion.getChampionRoomInfo(division, this.isFinal ? 2 : 1, done);
  }
  protected override showRoom(number: number): void {
    // Has to come first: it sets the current room, from which the champion is read below.
    super.showRoom(number);
    const { line_2_1, line_2_2 } = this.view;
    // Outside the last rounds the room is left undefined, so the champion's place is drawn empty.
    const room = this.isFinal ? this.room : undefined;
    const champion = room?.roomInfo[LAST]?.participant[0];
    const [left, right] = room?.roomInfo[LAST - 1]?.participant ?? [];
    const item = this.view.playerItem_winner;
    item.top = 1;
    item.miniPlayer = champion;
    item.isShowName = true;
    item.isEnable = true;
    item.isShowVideo = !!champion;
    // The last film of the room is the deciding fight once there is a champion; before that the
    // button isn't shown.
    item.videoId = room?.videoId.at(-1) ?? 0;
    // The line on the side from which the champion came is lit, by comparison with the two players
    // of the round before.
    line_2_1.visible = isSame(champion, left);
    line_2_2.visible = isSame(champion, right);
  }
}
