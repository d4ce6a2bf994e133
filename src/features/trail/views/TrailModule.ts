/*
 * Draws the entrance of the trail from Cache.trail and leads on to its windows, its claims and the
 * climb. initOptUI wires the buttons; the event TrailCopyInfoUpdated runs updateAll again.
 * updateAll draws the cached progress at once and then asks for the top list, so the ranks are
 * filled in later by the answer. The start button goes through a question if the next floor brings
 * no more cumulative reward today.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { RewardUtil } from '#rules/items/RewardUtil';
import { isOwnRow } from '#rules/ranks/ownRow';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { Main as Fields } from '#ui/fields/Trail';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';

/** The hero whose picture stands at the entrance. */
const GUARD = 10505;

/** The entrance of the trail: the player's highest floor, and the rewards to claim. */
export class TrailModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.Trail, PackNameEnum.Trail);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('bg.jpg');
    view.heroModel.heroId = GUARD;
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.Trail, panel);
    const openRanks = (): void => ViewManager.showView(ModuleType.Trail, PanelType.TrailRankWindow, 0);
    view.btn_rank.onClick(this, openRanks);
    view.rank3Panel.onClick(this, openRanks);
    view.btn_support.onClick(this, open(PanelType.TrailSupportWindow));
    view.btn_viewReward.onClick(this, open(PanelType.TrailRewardWindow));
    view.btn_getFirstReward.onClick(this, () => {
      // The floor is read at the moment of the press, so the request names the one that is nearest
      // by then. With 0 or undefined there is nothing left to claim and no request is sent.
      const { nearestFirstFloor } = Cache.trail;
      if (nearestFirstFloor) GameProxy.trail.getFirstReward(nearestFirstFloor);
    });
    view.btn_start.onClick(this, this.start);
    const { instance } = RedTipManager;
    instance.regComp(RedTip.TrailSupport, view.btn_support);
    instance.regComp(RedTip.TrailStart, view.btn_start);
    instance.regComp(RedTip.TrailFirstReward, view.btn_getFirstReward);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.TrailCopyInfoUpdated, this, this.updateAll);
  }
  override updateAll(): void {
    this.showProgress();
    // The answer can come after the screen was closed; isShow keeps it from drawing then.
    GameProxy.toplist.getTopList(Toplist.Trail, this, ({ records }) => this.isShow && this.showRanks(records));
  }
  private showProgress(): void {
    const { view } = this;
    const { currentMaxFloor, nextFloor, todayMaxFloor, nearestFirstFloor: first, floorsToFirst } = Cache.trail;
    const rewards = Cache.trail.nearestFirstItemData;
    view.btn_record.title = `${currentMaxFloor}${Lang.get('关')}`;
    view.txt_start.text = Lang.get("从第<font color='#58E03D'>{0}</font>关开始", nextFloor);
    view.txt_complete.text = Lang.get("今日已通关<font color='#58E03D'>{0}</font>关", todayMaxFloor);
    view.txt_first.text = first ? Lang.get("(第<font color='#F2F232'>{0}</font>关)", first) : '';
    view.txt_next.text = first
      ? Lang.get("<font color='#58e03d'>{0}</font>关后可领取", floorsToFirst)
      : Lang.get('已全部领取');
    // No nearest floor means that all is taken. Otherwise the distance decides: with floor 20 as
    // the nearest, 0 floors to go is claimable and 3 to go is locked.
    view.c_firstReward.selectedPage = !first ? 'taken' : floorsToFirst === 0 ? 'claimable' : 'locked';
    view.list_firstReward.data = rewards;
    view.c_isOneReward.selectedPage = rewards.length > 1 ? 'no' : 'yes';
  }
  private showRanks(records: readonly TToplist[]): void {
    const { rank3Panel, list_reward, c_rankReward, txt_rank } = this.view;
    // Rank 0 stands for a player who isn't in the list. The text then shows 无, and a rank without
    // a reward row leaves the reward list empty.
    const rank = records.find(isOwnRow)?.rank ?? 0;
    const rewards = RewardUtil.parseConsumeToItemDatas(ToplistConfig.getRankRewardCfg(rank, Toplist.Trail)?.rewards);
    // The first three records are taken as they arrive; nothing is sorted here, so the answer's
    // order decides who is shown.
    rank3Panel.updateRanks(Toplist.Trail, records.slice(0, 3));
    list_reward.data = rewards;
    c_rankReward.selectedPage = rewards.length ? 'reward' : 'none';
    txt_rank.text = `(${Lang.get('排名:')}<font color='#F2F232'>${rank || Lang.get('无')}</font>)`;
  }

  private start(): void {
    const { todayRewardMaxFloor, nextFloor } = Cache.trail;
    const go = (): void => Dispatcher.event(LocalEventName.TrailOpenFormation);
    // Asks only when the rewarded floors reach up to the one before the next. With 10 rewarded,
    // next floor 11 asks because 10 < 10 is false, while next floor 12 starts at once because 10 <
    // 11. A value of 0 starts at once too.
    if (!todayRewardMaxFloor || todayRewardMaxFloor < nextFloor - 1) {
      go();
      return;
    }
    const green = (text: string): string => `<font color='${Color.Color_12}'>${Lang.get(text)}</font>`;
    // The sentence is joined from translated pieces so that the two rewards still open can be
    // coloured; isPaidOut picks its first piece.
    const question = [
      Cache.trail.isPaidOut
        ? Lang.get('本日已不可获得通关累计奖励，但依然可以继续挑战')
        : Lang.get('今日前{0}关的累计奖励已领取，但依然可以继续挑战更高关卡、', todayRewardMaxFloor),
      green('首通奖励'),
      Lang.get('和'),
      green('排行榜排名'),
      Lang.get('，是否确认继续挑战？'),
    ];
    ask(question.join(''), go);
  }
  protected override goBack(): void {
    // If the hall is still open, the usual way back is enough. Otherwise the hall is opened
    // instead, and super.goBack isn't called.
    if (ViewManager.isShow(ModuleType.CopyHall)) super.goBack();
    else ViewManager.showView(ModuleType.CopyHall);
  }
}
