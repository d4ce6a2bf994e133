/*
 * Draws players in lists: a face in its frame, a worn medal, and a friend's row with the time
 * since he was last online. Dress ids are looked up in the dress table and turned into picture
 * urls; an id without a row there empties its loader. A friend's row hands its mini player on to
 * the avatar inside, which spreads it over look, level and sex. Presses read the cell's data at
 * that moment, so a cell that gets other data needs no new listener.
 */
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { Color } from '#core/values/Color';
import type { SMiniPlayer } from '#protocol/cards';
import type { SFriend } from '#protocol/friend';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { DressType, USUAL_FRAME } from '#rules/player/DressType';
import type { PlayerAvatarItem as AvatarFields, PlayerCell as Fields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { opensCard } from '#widgets/cells/opensCard';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ToolTipShowMedal]: [dress?: number, extData?: unknown];
  }
}

interface Avatar {
  headId?: number;
  headBoxId?: number;
}

/** A player's face in its frame. */
export class PlayerAvatarItem extends ListRenderer<Avatar, AvatarFields> {
  override setData(data: Avatar): void {
    super.setData(data);
    // An id that is missing or 0 is skipped here and leaves the picture as it stands, while `look`
    // passes 0 on to clear it.
    if (data?.headId) this.headId = data.headId;
    if (data?.headBoxId) this.headBoxId = data.headBoxId;
  }
  set headId(id: number) {
    const dress = dressShowTable.get(id);
    this.view.loader_avatar.url = dress ? URLManager.getIconHeroUrl(dress.icon) : '';
  }
  set headBoxId(id: number) {
    const dress = dressShowTable.get(id);
    // The frame's loader may be absent from a view, unlike the one for the face, which is used
    // without a test.
    if (this.view.loader_box)
      this.view.loader_box.url = dress ? URLManager.getDressIconUrl(dress.type, `${dress.icon}.png`) : '';
  }
  /** The frame that everybody has. */
  setDefaultHeadBox(): void {
    this.headBoxId = USUAL_FRAME;
  }
  set heroId(id: number) {
    this.view.loader_avatar.url = URLManager.getIconHeroUrl(HeroConfig.getById(id)?.icon ?? '');
  }
  set headOrHeroId(id: number) {
    // An id is tried as a dress first, so one that exists in both tables shows the dress.
    if (dressShowTable.get(id)) this.headId = id;
    else this.heroId = id;
  }
  set sex(sex: number) {
    this.view.c_sex.selectedIndex = sex;
  }
  set level(level: number) {
    this.view.c_level.selectedIndex = 1;
    this.view.txt_level.text = String(level);
  }
  /** What its player wears, by kind of dress. */
  set look(worn: Record<number, number>) {
    // The fallback to 0 is what empties a loader when the next player wears nothing of that kind.
    this.headId = worn[DressType.Avatar] ?? 0;
    this.headBoxId = worn[DressType.Frame] ?? 0;
  }
  set miniPlayer({ dressShows, level, sex }: SMiniPlayer) {
    this.look = dressShows;
    this.level = level;
    this.sex = sex;
  }
}
export class PlayerAvatarItem2 extends PlayerAvatarItem {}

/** A worn medal; a press tells more about it. */
export class PlayerMedalItem extends ListRenderer<number> {
  override initOptUI(): void {
    this.on('click', this, () => Dispatcher.raise(LocalEventName.ToolTipShowMedal, this.getData()));
  }
  override setData(id: number): void {
    super.setData(id);
    const dress = dressShowTable.get(id);
    this.icon = dress ? URLManager.getDressIconUrl(dress.type, `${dress.icon}.png`) : '';
  }
}

function onlineText({ miniPlayer, offlineDt }: SFriend): string {
  const away = ClockManager.inst.nowMillisecond - offlineDt;
  if (miniPlayer.online > 0) return '在线';
  // The first bound that fits wins, so they must stay in rising order. Ninety minutes fail the
  // first and pass the second, giving '1小时前'; three days give '1天前', and from seven days on the
  // text stays the same.
  if (away < Milliseconds.hour) return '1小时内';
  if (away < 2 * Milliseconds.hour) return '1小时前';
  if (away < Milliseconds.day) return '2小时前';
  return away < 7 * Milliseconds.day ? '1天前' : '7天前';
}

/** A friend in a list. */
export class PlayerCell extends ListRenderer<SFriend, Fields> {
  override initOptUI(): void {
    opensCard(this.view.roleImg, () => this.getData()?.miniPlayer);
  }
  override setData(friend: SFriend): void {
    super.setData(friend);
    // A row without a friend keeps its former texts, since nothing below can be read from it.
    if (!friend) return;
    const { miniPlayer } = friend;
    const { roleNameTxt, lvTxt, combatTxt, onlineTxt, roleImg } = this.view;
    roleNameTxt.text = miniPlayer.name;
    lvTxt.text = String(miniPlayer.level);
    combatTxt.text = String(miniPlayer.combat);
    onlineTxt.text = Lang.get(onlineText(friend));
    onlineTxt.color = miniPlayer.online > 0 ? Color.Green : Color.Gray;
    roleImg.miniPlayer = miniPlayer;
  }
}
