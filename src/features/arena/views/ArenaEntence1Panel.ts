/*
 * Fills the arena's page and keeps it current while it is open. updateAll draws what Cache.arena
 * already holds and then asks the server; the answer returns as an event and runs showInfo again.
 * New rivals and taken rewards have events of their own, which redraw just their list. What
 * addListenerOnShow and updateAll start with PackSubscriber and the timer has to be ended in
 * onHide.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { arenaRewardTable } from '#core/tables/t_arena_reward';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import type { SArenaFightInfo, SArenaInfo } from '#protocol/arena';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { BagKey } from '#rules/items/BagKey';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownLook } from '#rules/player/ownLook';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { ArenaEntence1Panel as Fields } from '#ui/fields/Arena';
import type { GList } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { PackSubscriber } from '#widgets/subscribers';
import { showSeasonLeft } from './showSeasonLeft';

const REST = 3;
const ARENA_SHOP = 1;
/** Milliseconds that the tab needs to open before another window may open over it. */
const SETTLES = 500;

/** The arena's page: the player's place, the rivals, and the rewards for fights and places. */
export class ArenaEntence1Panel extends BaseTabView<Fields> {
  constructor() {
    super(PackNameEnum.Arena);
  }
  override initOptUI(): void {
    const { view } = this;
    // Returns a handler with the panel bound to it, so the three buttons below share one way of
    // opening.
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.Arena, panel);
    view.btn_reward.onClick(this, open(PanelType.ArenaRewardWindow));
    view.btn_rank.onClick(this, open(PanelType.ArenaRankWindow));
    view.btn_record.onClick(this, open(PanelType.ArenaRecordWindow));
    view.btn_record.visible = !Paramas.getParam('isBanShu');
    view.btn_shop.onClick(this, () => {
      if (ModuleUtil.isModuleOpen(ModuleType.ShopMarket))
        ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, { index: ARENA_SHOP });
    });
    view.btn_add.onClick(this, () =>
      ViewManager.showView(ModuleType.Shop, PanelType.ShopBuyWindow, { itemData: Cache.arena.costItemData }),
    );
    view.btn_defense.onClick(this, () => {
      const info: FormationSelectInfo = { copyCfg: Cache.arena.copyCfg };
      ViewManager.showView(ModuleType.Formation, null, { ...info });
    });
    view.btn_refresh.onClick(this, this.refreshRivals);
    view.costItem.isShowCost = false;
  }
  override addListenerOnShow(): void {
    // The key, the owner, the filter, the caller and the handler must stay the same as in onHide,
    // which uses them to unsubscribe.
    PackSubscriber.subscribe(BagKey.items, ItemUtil, ItemUtil.isArenaTicket, null, this, this.showTickets);
    this.addAutoLocalEvent(LocalEventName.ArenaInfoRequestSuccess, this, this.showInfo);
    // for those who have the page open when a season ends and the next one begins
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, () => GameProxy.arena.getArenaInfo());
    // The proxy has marked the reward in the cache before this event, so drawing the chests again
    // is enough and no request is needed.
    this.addAutoLocalEvent(LocalEventName.ArenaGetRewardSuccess, this, this.showChests);
    // A refresh brings only rivals here; place, points and rewards stay as showInfo left them.
    this.addAutoLocalEvent(LocalEventName.ArenaRefreshSuccess, this, ({ fights }) => this.showRivals(fights));
  }
  override updateAll(data?: { second?: PanelType } | null): void {
    const { view } = this;
    const second = data?.second;
    // Set when the player comes back from a replay, so that the record window opens again. If the
    // page is hidden within the 500 ms, clearAll in onHide drops the call.
    if (second) timer.once(SETTLES, this, () => ViewManager.showView(ModuleType.Arena, second));
    view.playerAvatarItem.look = ownLook();
    view.txt_name.text = Cache.role.playerInfo?.name ?? '';
    this.showTickets();
    // Shows the last known season at once instead of leaving the page unfilled until the answer;
    // before the first answer there is none to show.
    if (Cache.arena.arenaInfo) this.showInfo(Cache.arena.arenaInfo);
    GameProxy.arena.getArenaInfo();
  }

  private showTickets(): void {
    this.view.costItem.setData(Cache.arena.costItemData);
  }
  private showInfo({ rank, integral, challengeCount, fights }: SArenaInfo): void {
    const { view } = this;
    // Both -1 (no place) and 0 count as unranked, so a rank of 12 shows the number, while -1 shows
    // the text.
    view.txt_rank.text = Lang.get('排名：') + (rank > 0 ? rank : Lang.get('未上榜'));
    view.txt_score.text = Lang.get('积分：') + integral;
    view.txt_fight.text = String(Cache.role.playerInfo?.combat ?? 0);
    view.txt_num.text = String(challengeCount);
    this.showRivals(fights);
    // Both lists must be filled before the two tips below, whose visibility is read from the
    // lists' data.
    this.showRankReward(view.list_day_reward, rank, Toplist.ArenaDay);
    this.showRankReward(view.list_week_reward, rank, Toplist.ArenaSeason);
    view.txt_day_tip.visible = !view.list_day_reward.data?.length;
    view.txt_week_tip.visible = !view.list_week_reward.data?.length;
    this.showChests();
    view.bar_reward.value = challengeCount;
    showSeasonLeft(view.txt_lefttime);
  }
  private showChests(): void {
    // The rows are the same table rows each time. What changes is the state in Cache.arena, so the
    // list is assigned again to draw it anew.
    this.view.list_count_reward.data = arenaRewardTable.all();
  }
  private showRivals(rivals: readonly SArenaFightInfo[]): void {
    this.view.list_player.data = rivals;
  }
  private showRankReward(list: GList, rank: number, type: number): void {
    // A rank for which the table has no row gives an empty reward text instead of an error.
    list.data = RewardUtil.parseConsumeToItemDatas(ToplistConfig.getRankRewardCfg(rank, type)?.rewards ?? '');
  }
  private refreshRivals(): void {
    this.view.btn_refresh.start(REST);
    // somebody may have beaten the player meanwhile; asked first, since its answer brings rivals, too
    GameProxy.arena.getArenaInfo();
    // The notice waits for the answer. The rivals themselves don't pass through this callback but
    // arrive with ArenaRefreshSuccess.
    GameProxy.arena.refresh(() => notices.roll(Lang.get('刷新成功')));
  }
  override onHide(): void {
    PackSubscriber.unsubscribe(BagKey.items, ItemUtil, ItemUtil.isArenaTicket, this, this.showTickets);
    // Also cancels a second window that is still waiting to open; otherwise it would appear after
    // the player has left the page.
    timer.clearAll(this);
    super.onHide();
  }
}
