import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SMiniPlayer } from '#protocol/cards';
import type { SRoomInfo } from '#protocol/pvp';
import type {
  Champion4Panel as FinalFields,
  ChampionPlayerNameItem as NameFields,
  Champion32Panel as RoomFields,
} from '#ui/fields/Champion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { isWinner } from '../ChampionCache';

const AVATAR = 1;
const [ROOMS, FINAL] = [0, 1];
const FIRST = 6;
const FIRST_OF_FINAL = 9;
const LAST = 11;

export class ChampionPlayerNameItem extends BaseComponent<NameFields> {
  show(player: SMiniPlayer | undefined, isWinner: boolean): void {
    this.view.txt_name.text = player?.name ?? Lang.get('虚位以待');
    this.view.c_win.selectedPage = isWinner ? 'won' : 'lost';
  }
}

/** Names and lines of a room, from its first round until two are left. */
function drawRoom(panel: GComponent, room: SRoomInfo | undefined, size: number, first: number): void {
  for (let left = size, round = first; left > 1; left /= 2, round++) {
    const players = room?.roomInfo[round]?.participant ?? [];
    for (let slot = 1; slot <= left; slot++) {
      const player = players[slot - 1];
      const hasWon = !!player && isWinner(room, player.entityId, round);
      panel.getChild<ChampionPlayerNameItem>(`nameItem_${left}_${slot}`)!.show(player, hasWon);
      panel.getChild<GObject>(`line_${left}_${slot}_1`)!.visible = hasWon;
    }
  }
}
/** The film of each pair has its button; they come in the order of the fights. */
function wireFilms(panel: GComponent, size: number, index: number, roomOf: () => SRoomInfo | undefined): void {
  let film = 0;
  for (let left = size; left > 1; left /= 2)
    for (let slot = 1; slot < left; slot += 2) {
      const at = film++;
      panel.getChild<GObject>(`btn_${left}_${slot}_${slot + 1}`)!.on('click', panel, () => {
        const videoId = roomOf()?.videoId[at];
        const back = [ModuleType.Champion, PanelType.ChampionKnockoutPanel, { index }] as const;
        if (videoId) watch(videoId, Cache.champion.copyCfg.type, back);
        else notices.roll(Lang.get('比赛尚未开始'));
      });
    }
}

/** One of the four rooms of eight. */
export class Champion32Panel extends BaseComponent<RoomFields> {
  private page = 1;

  private get room(): SRoomInfo | undefined {
    return Cache.champion.roomInfo32?.roomInfos[this.page - 1];
  }
  override initOptUI(): void {
    wireFilms(this, 8, ROOMS, () => this.room);
    this.view.btn_left.onClick(this, () => this.turn(this.page - 1));
    this.view.btn_right.onClick(this, () => this.turn(this.page + 1));
    this.addNetEvent(NetEventName.Champion32Update, this, () => this.turn(this.page));
  }
  updateAll(): void {
    GameProxy.champion.getThirtyTwoRoomInfo(() => this.turn(1));
  }
  private turn(page: number): void {
    this.page = page;
    drawRoom(this, this.room, 8, FIRST);
    this.view.btn_left.enabled = page > 1;
    this.view.btn_right.enabled = page < 4;
  }
}

/** The last four, and who is left of them. */
export class Champion4Panel extends BaseComponent<FinalFields> {
  override initOptUI(): void {
    wireFilms(this, 4, FINAL, () => Cache.champion.roomInfo4);
    this.addNetEvent(NetEventName.Champion4Update, this, this.draw);
  }
  updateAll(): void {
    GameProxy.champion.getFourRoomInfo(() => this.draw());
  }
  private draw(): void {
    const room = Cache.champion.roomInfo4;
    drawRoom(this, room, 4, FIRST_OF_FINAL);
    const champion = room?.roomInfo[LAST]?.participant[0];
    const face = dressShowTable.get(champion?.dressShows[AVATAR] ?? 0);
    this.view.loader_champion.url = face ? URLManager.getIconHeroUrl(face.icon) : '';
  }
}
