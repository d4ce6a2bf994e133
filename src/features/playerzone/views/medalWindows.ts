/*
 * Covers the medal collection: its level, sharing it in the chat, looking at a shared one, and
 * choosing which medals are worn. The level windows take their figures from the helpers of the
 * medal panel and look up names and pictures in the medal table. The dressing window draws from
 * the cache and sends its changes to the server, then redraws when events report them. Its field
 * `waiting` links two clicks: first a new medal, then the worn one that it replaces.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { medalTable } from '#core/tables/t_medal';
import { root } from '#engine/interface/GRoot';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { DressType, MEDAL_SLOTS } from '#rules/player/DressType';
import type {
  PlayerZoneMedalDetailWindow as DetailFields,
  PlayerZoneMedalDressWindow as DressFields,
  PlayerZoneMedalItemWindow as SharedFields,
  PlayerZoneMedalShareView as ShareFields,
} from '#ui/fields/PlayerZone';
import { BaseWindow } from '#ui/views/BaseWindow';
import { BaseToolTipView } from '#widgets/tooltips/BaseToolTipView';
import { PlayerZoneDressItem } from './dressItems';
import { levelPicture, medalCount, medalExp, shownLevel } from './PlayerZoneMedalPanel';

/** The level of the collection, and the conditions for the next one. */
export class PlayerZoneMedalDetailWindow extends BaseWindow<DetailFields> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneMedalDetailWindow');
  }
  override updateAll(): void {
    const { view } = this;
    const level = shownLevel();
    // The next level is simply the row with the following number: at level 4 it is row 5. If that
    // row is absent, the top is reached and c_max goes to page 1.
    const [row, next] = [medalTable.get(level), medalTable.get(level + 1)];
    view.txt_playerName.text = Cache.role.playerInfo?.name ?? '';
    view.txt_activeMedals.text = String(medalCount());
    view.txt_medalExp.text = String(medalExp());
    view.c_max.selectedIndex = next ? 0 : 1;
    if (!row) return;
    view.loader_levelIcon.url = levelPicture(row);
    view.txt_levelName.text = row.name;
    if (!next) return;
    view.loader_nextLevelIcon.url = levelPicture(next);
    view.txt_nextLevelName.text = next.name;
    view.txt_nextLevelRequired.text = String(next.exp);
  }
}

/** A collection that a player has shared in the chat. */
export class PlayerZoneMedalItemWindow extends BaseWindow<SharedFields> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneMedalItemWindow');
  }
  /**
   * The four values arrive as text, so the level is converted before the lookup. They are the same
   * four that share() joins for its message. An unknown level gives an empty name and icon, while
   * the other texts are still shown.
   */
  override updateAll({ name, level, exp, num }: { name: string; level: string; exp: string; num: string }): void {
    const { view } = this;
    const row = medalTable.get(Number(level));
    view.txt_playerName.text = name;
    view.loader_levelIcon.url = row ? levelPicture(row) : '';
    view.txt_levelName.text = row?.name ?? '';
    view.txt_exp.text = exp;
    view.txt_medals.text = num;
  }
}

/** Shares the player's collection in a chat channel. */
export class PlayerZoneMedalShareView extends BaseToolTipView<ShareFields> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneMedalShareView');
  }
  override initOptUI(): void {
    const { btn_shareCrossServer, btn_shareWorldChannel, btn_shareGuildChannel } = this.view;
    btn_shareCrossServer.onClick(this, () => this.share(ChatChannel.CrossServer));
    btn_shareWorldChannel.onClick(this, () => this.share(ChatChannel.World));
    btn_shareGuildChannel.onClick(this, () => this.share(ChatChannel.Guild));
  }
  override updateAll(): void {
    // Keeps a gap of 80 to the right edge: on a root 1280 wide, a view of 300 is placed at x 900.
    this.setXY(root.width - this.width - 80, 140);
  }
  /**
   * Sends a readable text plus a JSON attachment with the raw figures. For a player Mo at level 3
   * with 120 points and 5 medals the value is "Mo,3,120,5", so the order of these parts must not
   * change. Without a row for the level nothing is sent, but the view closes all the same.
   */
  private share(channel: ChatChannel): void {
    const row = medalTable.get(shownLevel());
    const name = Cache.role.playerInfo?.name ?? '';
    if (row) {
      const str = `${name},${row.name}`;
      const value = [name, row.level, medalExp(), medalCount()].join(',');
      const extend = JSON.stringify([{ str, type: 'MEDAL', value }]);
      if (ChatUtils.sendMsg(channel, str, extend)) notices.roll(Lang.get('分享成功'));
    }
    this.close();
  }
}

/** A medal that can be put on. */
export class PlayerZoneMedalShowItem extends PlayerZoneDressItem {
  override isDeed = true;
  override setData(row: DressShowRow): void {
    super.setData(row);
    this.title = row.name;
    // Replaces the worn mark set by the base class, since medals are looked up with their own
    // method, isDressedMedal().
    this.view.c_use.selectedIndex = Cache.playerZone.isDressedMedal(row.id) ? 1 : 0;
  }
}
/** Chooses the three medals that other players see. */
export class PlayerZoneMedalDressWindow extends BaseWindow<DressFields> {
  /** The chosen medal, which waits for a place to be pressed; 0 for none. */
  private waiting = 0;
  /**
   * The position last clicked in the list of medals, or -1 before the first click. It is needed
   * because showMedals() gives the list new data, after which the selection is put back.
   */
  private lastIndex = -1;

  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneMedalDressWindow');
  }
  override initOptUI(): void {
    const { list_activeMedals: list, list_threeWornSlots: slots } = this.view;
    list.on('clickItem', this, () => this.choose(list.selectedData as DressShowRow));
    slots.on('clickItem', this, () => this.replace(slots.selectedData as DressShowRow | null));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PlayerDressShowUpdate, this, this.showMedals);
    this.addAutoLocalEvent(LocalEventName.PlayerZoneDressMedalSuccess, this, () => {
      this.showMedals();
      this.view.list_activeMedals.setSelectedIndex(this.lastIndex);
    });
  }
  override updateAll(): void {
    this.showMedals();
  }
  /**
   * Starts the waiting for a place, or ends it with id 0. The field, the page of c_replace and the
   * tooltips of the slots change together here, so they can't disagree. While a medal waits the
   * tooltips are off, as a press on a slot then means a replacement.
   */
  private wait(id: number): void {
    this.waiting = id;
    this.view.c_replace.selectedIndex = id ? 1 : 0;
    this.view.list_threeWornSlots.extData = { isEnableToolTip: !id };
    this.showMedals();
  }
  private showMedals(): void {
    const { list_threeWornSlots, list_activeMedals, txt_hintMedalActive } = this.view;
    const worn = Cache.playerZone.dressedMedals;
    // An empty slot becomes null and keeps its position, so the list has as many places as there
    // are slots.
    list_threeWornSlots.data = Array.from(
      { length: MEDAL_SLOTS },
      (_, slot) => dressShowTable.get(worn[slot] ?? 0) ?? null,
    );
    const medals = Cache.playerZone.getActivedDressShows(DressType.Medal);
    list_activeMedals.data = medals;
    txt_hintMedalActive.visible = !medals.length;
  }

  /**
   * A worn medal is taken off and an unworn one is put on if a slot is free. When all slots are
   * taken, the medal waits until replace() learns which one has to go. With three slots, two worn
   * medals lead to a request at once and three lead to waiting.
   */
  private choose(row: DressShowRow): void {
    const { playerZone } = Cache;
    this.lastIndex = this.view.list_activeMedals.selectedIndex;
    // Read before any request goes out, because it decides both the direction of the change and
    // whether a waiting medal is dropped.
    const isWorn = playerZone.isDressedMedal(row.id);
    playerZone.see(row);
    if (isWorn) this.wait(0);
    // Empty slots hold 0 and must not count: 41, 0, 57 are two worn medals.
    const worn = playerZone.dressedMedals.filter(Boolean).length;
    if (isWorn || worn < MEDAL_SLOTS) GameProxy.playerZone.equipMedal(row.id, !isWorn);
    else this.wait(row.id);
  }
  private replace(worn: DressShowRow | null): void {
    // Copied first, since wait(0) below clears the field while the id is still needed for the
    // second request.
    const id = this.waiting;
    // A press counts only while a medal waits, and only on a slot that holds one.
    if (!id || !worn) return;
    this.wait(0);
    // The slots are full at this point, so the new medal is sent from the callback of the request
    // that takes the old one off.
    GameProxy.playerZone.equipMedal(worn.id, false, () => GameProxy.playerZone.equipMedal(id, true));
  }
}
