/*
 * Shows the best three players beside the player's own rank, best rank and reward. The own part is
 * drawn at once from the cached arena info, while the three places wait for the server's ranking.
 * Without cached info nothing is drawn or asked for; CrossArenaDataUpdate then runs updateAll
 * again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { CrossHonourPanel as Fields } from '#ui/fields/CrossArena';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { placeText } from './CrossArenaPanel';
import type { CrossArenaPlayerItem } from './CrossArenaPlayerItem';

const PLACES = [1, 2, 3];

/** The best three players, and the reward of the player's own place. */
export class CrossHonourPanel extends BaseTabView<Fields> {
  override initOptUI(): void {
    const open = (): void => ViewManager.showView(ModuleType.CrossArena, PanelType.CrossArenaRewardWindow);
    this.view.btn_find.onClick(this, open);
    this.view.btn_reward.onClick(this, open);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossArenaDataUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const info = Cache.crossArena.crossArenaInfo;
    if (!info) return;
    const { view } = this;
    const band = ToplistConfig.getRankRewardCfg(info.rank, Toplist.CrossArena);
    view.txt_currentRank.text = `${Lang.get('当前排名：')}${placeText(info.rank)}`;
    view.txt_bestRank.text = `${Lang.get('历史最高排名：')}${placeText(info.maxRank)}`;
    // A rank outside all bands has no reward, so the panel changes to its empty page.
    view.c_show.selectedPage = band ? 'rewards' : 'empty';
    view.list_currentRankRewards.data = RewardUtil.parseConsumeToItemDatas(band?.rewards);
    GameProxy.crossArena.getTopList(() => {
      const { topThreeList } = Cache.crossArena;
      // Places count from 1 and the list from 0: place 2 fills playerItem2 with topThreeList[1]
      // and passes index 1. With fewer than three players an item gets undefined, which its
      // setData must be able to take.
      for (const place of PLACES)
        this.getGObject<CrossArenaPlayerItem>(`playerItem${place}`)!.setData(topThreeList[place - 1], place - 1);
    });
  }
}
