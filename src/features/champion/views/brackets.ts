/*
 * Draws the knockout bracket of a league cup in two panels, the rooms with page buttons and the
 * final among the room winners. Both share one routine that fills names and lines from a room, and
 * one that wires the replay buttons. The buttons are wired once but look their room up at each
 * click, so they follow the page shown and data that arrives later. Server answers land in the
 * cup's cache, from which the panels redraw.
 */
import { watch } from '#battle/replays/watch';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import type { SMiniPlayer } from '#protocol/cards';
import type { SRoomInfo } from '#protocol/pvp';
import { bracketOf, FIRST_OF_FINAL, lastOf, ROOM } from '#rules/cups/cups';
import { DressType } from '#rules/player/DressType';
import type {
  Champion4Panel as FinalFields,
  ChampionPlayerNameItem as NameFields,
  Champion32Panel as RoomFields,
} from '#ui/fields/Champion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { isWinner } from '../CupCache';
import { champion, type League } from '../cups';

/**
 * Passed as the index when a replay hands back to the Knockout tab, so that each panel names its
 * own part of the bracket.
 */
const [ROOMS, FINAL] = [0, 1];

export class ChampionPlayerNameItem extends BaseComponent<NameFields> {
  show(player: SMiniPlayer | undefined, isWinner: boolean): void {
    this.view.txt_name.text = player?.name ?? Lang.get('虚位以待');
    this.view.c_win.selectedPage = isWinner ? 'won' : 'lost';
  }
}

/** Writes the names and draws the lines of a room, from its first round until two players are left. */
function drawRoom(panel: GComponent, room: SRoomInfo | undefined, size: number, first: number): void {
  // A room of 8 is drawn as 8, 4 and 2 players in the rounds first, first + 1 and first + 2. The
  // loop ends before 1, so a sole winner gets no name item here.
  for (let left = size, round = first; left > 1; left /= 2, round++) {
    const players = room?.roomInfo[round]?.participant ?? [];
    for (let slot = 1; slot <= left; slot++) {
      const player = players[slot - 1];
      // An empty slot counts as not won, which keeps its line hidden.
      const hasWon = !!player && isWinner(room, player.entityId, round);
      panel.getChild<ChampionPlayerNameItem>(`nameItem_${left}_${slot}`)!.show(player, hasWon);
      panel.getChild<GObject>(`line_${left}_${slot}_1`)!.visible = hasWon;
    }
  }
}
/** Gives each pair its replay button; buttons are in the order of the fights. */
function wireFilms(
  panel: GComponent,
  cup: League,
  size: number,
  index: number,
  roomOf: () => SRoomInfo | undefined,
): void {
  let film = 0;
  for (let left = size; left > 1; left /= 2)
    for (let slot = 1; slot < left; slot += 2) {
      // Counts on across the rounds. With size 8 the first round takes films 0 to 3, the next 4
      // and 5, and the last pair 6, so the loops must run in the order of videoId.
      const at = film++;
      panel.getChild<GObject>(`btn_${left}_${slot}_${slot + 1}`)!.on('click', panel, () => {
        // The room is looked up at the click, not at wiring, because paging and new answers change
        // it.
        const videoId = roomOf()?.videoId[at];
        const back = [cup.module, cup.tab('Knockout'), { index }] as const;
        if (videoId) watch(videoId, cup.facts.copyType, back);
        else notices.roll(Lang.get('比赛尚未开始'));
      });
    }
}

/** One of the rooms of eight. */
export class Champion32Panel extends BaseComponent<RoomFields> {
  private page = 1;

  constructor(readonly cup: League = champion) {
    super();
  }
  /**
   * Pages count from 1, the cached list from 0.
   */
  private get room(): SRoomInfo | undefined {
    return this.cup.cache.roomInfos?.roomInfos[this.page - 1];
  }
  override initOptUI(): void {
    wireFilms(this, this.cup, ROOM, ROOMS, () => this.room);
    this.view.btn_left.onClick(this, () => this.turn(this.page - 1));
    this.view.btn_right.onClick(this, () => this.turn(this.page + 1));
    // An event redraws the page being looked at, whereas updateAll goes back to the first.
    this.addNetEvent(this.cup.roomEvents[0], this, () => this.turn(this.page));
    // until the answer has come nobody is marked as a winner
    this.turn(1);
  }
  updateAll(): void {
    this.cup.proxy.getRooms(() => this.turn(1));
  }
  /**
   * The page isn't clamped here; the two buttons keep it in range by being disabled at the ends.
   * With rooms of 8, a cup of 32 has pages 1 to 4.
   */
  private turn(page: number): void {
    this.page = page;
    drawRoom(this, this.room, ROOM, bracketOf(this.cup.facts));
    this.view.btn_left.enabled = page > 1;
    this.view.btn_right.enabled = page < this.cup.facts.size / ROOM;
  }
}

/** The winners of all rooms, and the fights between them. */
export class Champion4Panel extends BaseComponent<FinalFields> {
  constructor(readonly cup: League = champion) {
    super();
  }
  private get size(): number {
    // One winner comes from each room, so the final has as many players as there are rooms.
    return this.cup.facts.size / ROOM;
  }
  override initOptUI(): void {
    wireFilms(this, this.cup, this.size, FINAL, () => this.cup.cache.finalRoom);
    this.addNetEvent(this.cup.roomEvents[1], this, this.updateAll);
    this.draw();
  }
  updateAll(): void {
    this.cup.proxy.getFinalRoom(() => this.draw());
  }
  private draw(): void {
    const { cache, facts } = this.cup;
    const room = cache.finalRoom;
    drawRoom(this, room, this.size, FIRST_OF_FINAL);
    // The last round has a champion once it lists a single participant; with others beside the
    // first, no new portrait is set.
    const [champion, ...others] = room?.roomInfo[lastOf(facts)]?.participant ?? [];
    const face = dressShowTable.get(champion?.dressShows[DressType.Avatar] ?? 0);
    if (!room?.roomInfo[lastOf(facts)]) this.view.loader_champion.url = '';
    else if (face && !others.length) this.view.loader_champion.url = URLManager.getIconHeroUrl(face.icon);
  }
}
