/*
 * Displays the top three of the ladder and lets the player worship them. Both the players and the
 * marks of whom the player has worshipped are read from Cache.crossLadder, so getWorkShip has to
 * be answered before updateAll draws. A tap on the like button sends the request; its success
 * event leads to onWorshipped, which fetches the data again and announces the gain.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { GameProxy } from '#net/GameProxy';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { guildText } from '#rules/guild/guildText';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import type { CrossLadderTempleWindow as Fields, CrossLadderTempleItem as ItemFields } from '#ui/fields/CrossLadder';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { heroOfFace } from '#widgets/cells/showRank';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

const PLACES = [1, 2, 3] as const;
/**
 * Pages of c_rank by index, so the order must match PLACES.
 */
const PAGES = ['first', 'second', 'third'];
/** The size of the second and the third beside the first. */
const SMALLER = 5 / 6;

/** One of the three strongest players. */
export class CrossLadderTempleItem extends ListRenderer<SRivalPlayerInfo, ItemFields> {
  override initOptUI(): void {
    // Looked up at the tap and not at setup, since a cell may get another player later. An empty
    // cell gives undefined, and no request is sent.
    const who = () => this.getData()?.publicPlayer.entityId;
    this.view.btn_like.onClick(this, () => {
      const id = who();
      if (id) GameProxy.crossLadder.workShip(id);
    });
    opensCard(this.view.btn_look, who);
  }
  /**
   * Accepts undefined for a place without a player. Index 0 is the first place, which gets the
   * larger base and the full-size model.
   */
  override setData(rival: SRivalPlayerInfo | undefined, index = 0): void {
    super.setData(rival);
    const { view } = this;
    this.visible = true;
    view.c_show.selectedPage = rival ? 'player' : 'empty';
    view.c_rank.selectedPage = PAGES[index]!;
    view.c_pos.selectedPage = index ? 'other' : 'first';
    view.baseBG.scale = index ? 1.2 : 1.5;
    // An empty place counts as worshipped, which disables its button and clears its red dot. For a
    // player, a missing entry in myWorkShip compares as not above 0, so worship is still possible.
    const isWorshipped = !rival || Cache.crossLadder.myWorkShip![rival.publicPlayer.entityId.sign]! > 0;
    view.btn_like.enabled = !isWorshipped;
    RedTipUtil.setCompRedTip(view.btn_like, Number(!isWorshipped));
    if (!rival) return;
    const { name, guildName, dressShows } = rival.publicPlayer;
    view.txt_name.text = name;
    view.txt_guild.text = guildText(guildName);
    view.btn_like.title = String(rival.extra);
    view.btn_like.icon = URLManager.getImgUrl('img_like.png', PackNameEnum.CrossLadder);
    view.heroModel.heroId = heroOfFace(dressShows);
    view.heroModel.scale = index ? SMALLER : 1;
  }
}

/** The three strongest of the ladder, each to be worshipped once a day. */
export class CrossLadderTempleWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderTempleWindow');
  }
  override initOptUI(): void {
    this.loadBg('heroTempleBg.jpg', 'load_bg');
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.CrossLadderGiveLikeSucceed, this, this.onWorshipped);
    // Worship is counted by day, so the marks are fetched anew when the date changes.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.reload);
  }
  private reload(): void {
    GameProxy.crossLadder.getWorkShip(() => this.updateAll());
  }
  override updateAll(): void {
    const { rivalInfos = [] } = Cache.crossLadder;
    // The lowest careerLevel comes first: 3, 1, 2 turns into 1, 2, 3. toSorted returns a copy,
    // which keeps the cached list in its order.
    const best = rivalInfos.toSorted((a, b) => a.publicPlayer.careerLevel - b.publicPlayer.careerLevel);
    for (const place of PLACES)
      this.getGObject<CrossLadderTempleItem>(`rankItem${place}`)!.setData(best[place - 1], place - 1);
  }
  private onWorshipped(): void {
    this.reload();
    // The amount is read from configuration, not from the answer. Only the first reward is
    // announced, with the icon fixed to ladder coins.
    const [gain] = readRewards(ConstConfig.getMap('SkyLadderWorkship'));
    if (gain) notices.roll(`${Lang.get('膜拜成功， 获得')}${HtmlUtil.addItemImg(MoneyId.ladder)}${gain.count}`);
  }
}
