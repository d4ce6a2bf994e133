/*
 * Shows suggested or searched players and sends friend requests to them. Opening the window asks
 * for suggestions; a search puts its result in their place. Both go through `showPlayers`, which
 * remembers what is listed, so that cache events can hand the same players to the cells again. Two
 * flags keep a refresh and a search from being started by button while either is under way, and
 * hiding the window resets them.
 */
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SFriend } from '#protocol/friend';
import { FriendOper } from '#rules/player/FriendOper';
import type { AddFriendViewUI, SuggestFriendCell as CellFields } from '#ui/fields/Friend';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * Delay before a refresh made by button counts as finished; until then another refresh or a search
 * is turned down.
 */
const PAUSE = 2000;

export class SuggestFriendCell extends ListRenderer<SFriend, CellFields> {
  override initOptUI(): void {
    this.view.addBtn.onClick(this, () => {
      const { entityId } = this.getData()!.miniPlayer;
      if (!Cache.friend.checkBeforeAddFriend()) return;
      // a part of his name finds him, too
      if (Cache.friend.isInBlackList(entityId)) {
        notices.roll(Lang.get('您已拉黑对方'));
        return;
      }
      // who has asked, too, is a friend at once
      if (!Cache.friend.isInApply(entityId)) notices.roll(Lang.get('请求已发送，请耐心等待'));
      // A button that reads '等待同意' can still be pressed: the player is told to wait again, but no
      // second request goes out.
      if (!Cache.friend.isHasApply(entityId)) GameProxy.friend.oper(FriendOper.Request, entityId);
    });
  }
  override setData(friend: SFriend): void {
    super.setData(friend);
    if (!friend) return;
    this.view.base.setData(friend);
    const { entityId } = friend.miniPlayer;
    const isFriend = Cache.friend.isMyFriend(entityId);
    const isAsked = Cache.friend.isHasApply(entityId);
    // Friendship wins over a pending request. Somebody asked gets a grey button that still takes
    // presses; a friend gets a grey one that doesn't.
    this.view.addBtn.title = Lang.get(isFriend ? '已是好友' : isAsked ? '等待同意' : '加为好友');
    this.view.addBtn.grayed = isFriend || isAsked;
    this.view.addBtn.touchable = !isFriend;
  }
}

/** Finds players by name, and suggests some. */
export class AddFriendView extends BaseWindow<AddFriendViewUI> {
  /**
   * What the last refresh brought. A search changes `listed` but not this, and the button that
   * adds everybody goes by this one.
   */
  private suggested: SFriend[] = [];
  /**
   * What the list shows now, be it suggestions or a search result; null before the first answer.
   */
  private listed: SFriend[] | null = null;
  private isRefreshing = false;
  private isSearching = false;

  constructor() {
    super(PackNameEnum.Friend, 'AddFriendViewUI');
  }
  override initOptUI(): void {
    const { playerNameInput, refreshBtn, oneKeyAddBtn, searchBtn } = this.view;
    playerNameInput.promptColor = Color.White;
    refreshBtn.onClick(this, () => {
      if (!this.isBusy) this.suggest();
    });
    oneKeyAddBtn.onClick(this, () => {
      if (!this.suggested.length || !Cache.friend.checkBeforeAddFriend()) return;
      // Friends are skipped here because the list may still hold somebody who became one after it
      // was fetched.
      for (const { entityId } of this.suggested.map(({ miniPlayer }) => miniPlayer))
        if (!Cache.friend.isMyFriend(entityId)) GameProxy.friend.oper(FriendOper.Request, entityId);
    });
    searchBtn.onClick(this, this.search);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.MyFriendListUpdate, this, () => {
      this.showNumber();
      this.showPlayers(this.listed);
    });
    // The players are the same, but the title and colour of a cell's button depend on the cache,
    // so the cells need their data again.
    this.addAutoLocalEvent(LocalEventName.FriendRequestSuccess, this, () => this.showPlayers(this.listed));
    // Somebody just blocked leaves both lists: the shown one, and the one from which everybody is
    // asked. A list that is null stays null.
    this.addAutoLocalEvent(LocalEventName.FriendBlackListUpdate, this, () => {
      const isWelcome = ({ miniPlayer }: SFriend): boolean => !Cache.friend.isInBlackList(miniPlayer.entityId);
      this.suggested = this.suggested.filter(isWelcome);
      this.showPlayers(this.listed?.filter(isWelcome) ?? null);
    });
  }
  override updateAll(): void {
    this.showNumber();
    this.showPlayers(null);
    // Doesn't ask `isBusy`, so opening shows no notice about a refresh, and being the first it
    // sets no pause afterwards.
    this.suggest(true);
  }
  private showNumber(): void {
    const { myFriendList, myFriendNumMax } = Cache.friend;
    this.view.friendNumTxt.setVar('onLineNum', myFriendList.length).setVar('friendNum', myFriendNumMax);
  }
  private showPlayers(players: SFriend[] | null): void {
    this.listed = players;
    this.view.suggestFriendList.data = players;
  }
  /** Whether a request is still under way; if so, says so. */
  private get isBusy(): boolean {
    // Reading this getter can show a notice, so read it once for each press. A refresh is named
    // first if both flags are set.
    if (this.isRefreshing) notices.roll(Lang.get('正在刷新'));
    else if (this.isSearching) notices.roll(Lang.get('正在搜索'));
    return this.isRefreshing || this.isSearching;
  }

  /**
   * `isRefreshing` is set before the request and released by `refreshed`: at once after a failure
   * or the first load, after `PAUSE` otherwise.
   */
  private suggest(isFirst = false): void {
    this.isRefreshing = true;
    const refreshed = (): void => {
      this.isRefreshing = false;
    };
    GameProxy.friend.getSuggestedList(
      (players) => {
        // The answer may come after the window was hidden; `onHide` has already reset the flag by
        // then.
        if (!this.isShow) return;
        // for strangers the server sends no time of their last visit
        for (const player of players) player.online = 1;
        this.suggested = players.map((miniPlayer) => record(SFriend, { miniPlayer }));
        this.view.titleName.text = Lang.get('推荐好友');
        this.showPlayers(this.suggested);
        if (isFirst) refreshed();
        else timer.once(PAUSE, this, refreshed);
      },
      (code) => {
        ErrorCodeConfig.roll(code);
        refreshed();
      },
    );
  }
  /**
   * Settles locally what needs no request: no name, the player's own, a blocked player's or a
   * friend's. Names must match in full: if 'Anna' is blocked, typing 'Anna' ends here, while 'Ann'
   * goes on to the server.
   */
  private search(): void {
    if (this.isBusy) return;
    const name = this.view.playerNameInput.text;
    const hasName = ({ miniPlayer }: SFriend): boolean => miniPlayer.name === name;
    const { friendBlackList, myFriendList } = Cache.friend;
    if (!name) notices.roll(Lang.get('请输入昵称'));
    else if (name === Cache.role.playerInfo?.name) notices.roll(Lang.get('找不到玩家'));
    else if (friendBlackList.some(hasName)) notices.roll(Lang.get('该玩家已被你拉黑'));
    else if (myFriendList.some(hasName)) notices.roll(Lang.get('该玩家已经是你的好友'));
    else this.find(name);
  }
  private find(name: string): void {
    this.isSearching = true;
    // Releases the flag before looking at `isShow`, so that an answer to a hidden window ends the
    // search as well.
    const found = (players: SFriend[]): void => {
      this.isSearching = false;
      if (!this.isShow) return;
      this.view.titleName.text = Lang.get('搜索结果');
      this.showPlayers(players);
    };
    GameProxy.friend.searchPlayerByName(
      name,
      (players) => {
        if (!players.length) notices.roll(Lang.get('找不到玩家'));
        found(players.map(({ miniPlayer, offlineDt }) => record(SFriend, { miniPlayer, offlineDt })));
      },
      (code) => {
        ErrorCodeConfig.roll(code);
        // A failed search empties the list like one without a result, so old players don't stand
        // under the new title.
        found([]);
      },
    );
  }
  override onHide(): void {
    // Also drops a pending `refreshed`, which could otherwise end a refresh of the next opening
    // too early. Since it no longer runs, the flags are reset by hand below.
    timer.clearAll(this);
    this.suggested = [];
    this.isRefreshing = this.isSearching = false;
    this.view.playerNameInput.text = '';
    super.onHide();
  }
}
