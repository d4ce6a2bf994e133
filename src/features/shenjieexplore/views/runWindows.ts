/*
 * Shows how a run through the layers stands: rewards for beaten guards, the sum of the buffs, the
 * ranking and the gains of a layer. The ranking is handed to its window as an argument, while the
 * other windows read Cache.shenjieExplore each time they are drawn. Each window turns that data
 * into rows, and the list items here draw one row each. Claiming a reward only sends a request;
 * the list changes when the update event draws the window again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { copyShenjieExploreTable } from '#core/tables/t_copy_shenjie_explore';
import { copyShenjieExploreAttributeTable } from '#core/tables/t_copy_shenjie_explore_attribute';
import type { CopyShenjieExploreTargetRow } from '#core/tables/t_copy_shenjie_explore_target';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SShenJieExploreRankNodeMsg } from '#protocol/shenjie';
import { BUFFED } from '#rules/copies/shenjie';
import { AttrInfo, SHARE } from '#rules/heroes/AttrInfo';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownCard } from '#rules/player/ownCard';
import type {
  ShenJieExploreAttrWindow as AttrFields,
  ShenJieExploreEarningWindow as EarningFields,
  ShenJieExploreEarningItem as GainFields,
  ShenJieExploreRankWindow as RankFields,
  ShenJieExploreRewardWindow as RewardFields,
  ShenJieExploreRewardItem as TargetFields,
  ShenJieExploreRankItem as WhoFields,
} from '#ui/fields/ShenJieExplore';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { showPodium, showRank } from '#widgets/cells/showRank';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/**
 * One target of the reward window. Its state comes from the cache at the moment it is drawn, so it
 * has to be filled again after a claim.
 */
export class ShenJieExploreRewardItem extends ListRenderer<CopyShenjieExploreTargetRow, TargetFields> {
  override initOptUI(): void {
    const { btn_get, btn_go } = this.view;
    // The id is read at the press and not when the handler is set, as the row gets its data later
    // and may be given another target.
    btn_get.onClick(this, () => GameProxy.shenJieExplore.getTargetReward(this.getData()!.id));
    btn_go.onClick(this, () => ViewManager.hideView(ModuleType.ShenJieExplore, PanelType.ShenJieExploreRewardWindow));
  }
  override setData(target: CopyShenjieExploreTargetRow): void {
    super.setData(target);
    const { shenjieExplore } = Cache;
    const { c_show, txt_desc, rewardList, btn_get } = this.view;
    const isClaimed = shenjieExplore.hasGetReward(target.id);
    // Claimed is tested first, so a target whose reward was taken is shown as such even if its
    // number of kills is still reached.
    c_show.selectedPage = isClaimed ? 'claimed' : shenjieExplore.isCanGetReward(target) ? 'claimable' : 'locked';
    const { kills, rewards } = target;
    // With 3 guards beaten of 5 this gives 3/5, and the line below reads 击杀5个守卫(3/5) when
    // untranslated.
    const progress = `${shenjieExplore.getKillBossCount()}/${kills}`;
    txt_desc.text = `${Lang.get('击杀')}${kills}${Lang.get('个守卫(')}${progress})`;
    rewardList.data = RewardUtil.parseConsumeToItemDatas(rewards);
    RedTipUtil.setCompRedTip(btn_get, true);
  }
}
/** Rewards for the number of beaten guards; those that can be claimed come first. */
export class ShenJieExploreRewardWindow extends BaseWindow<RewardFields> {
  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreRewardWindow');
  }
  override addListenerOnShow(): void {
    // A claimed reward changes both the state and the place of its row, so the whole list is built
    // again.
    this.addAutoNetEvent(NetEventName.ShenJieExploreRewardInfoUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { shenjieExplore } = Cache;
    // Sort key: 0 for claimable, 1 for locked, 2 for claimed. Claimed, locked and claimable
    // targets thus come out as claimable, locked, claimed.
    const placeOf = (row: CopyShenjieExploreTargetRow): number =>
      shenjieExplore.hasGetReward(row.id) ? 2 : shenjieExplore.isCanGetReward(row) ? 0 : 1;
    // toSorted returns a new array and leaves the cached targets in their order. Targets with the
    // same key keep their order from the table.
    this.view.list_targets.data = shenjieExplore.targets.toSorted((a, b) => placeOf(a) - placeOf(b));
  }
}

/** The sum of all the run's buffs. */
export class ShenJieExploreAttrWindow extends BaseWindow<AttrFields> {
  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreAttrWindow');
  }
  override updateAll(): void {
    // Maps the id of a buff to the times it was gained; without a run there are no entries and the
    // list stays empty.
    const buffs = Object.entries(Cache.shenjieExplore.shenjieInfo?.buffs ?? {});
    const sums = BUFFED.map(([column, code]) => {
      // Adds up one column over the buffs, each multiplied by its times: a buff of 5 gained twice
      // and one of 10 gained once make 20. An id that the table lacks adds 0.
      const sum = buffs.reduce(
        (total, [id, times]) => total + times * (copyShenjieExploreAttributeTable.get(Number(id))?.[column] ?? 0),
        0,
      );
      // all of these buffs are percentages
      return new AttrInfo(SHARE, code, sum);
    });
    // Attributes that no buff has raised have a sum of 0 and are left out.
    this.view.attrList.data = sums.filter(({ value }) => value).sort((a, b) => a.type - b.type);
  }
}

export class ShenJieExploreRankItem extends ListRenderer<SShenJieExploreRankNodeMsg, WhoFields> {
  /**
   * Has to be set before setData, which passes it on to showRank.
   */
  isOwn = false;

  override initOptUI(): void {
    // Passed as a function, so that a press opens the card of the player whom the row shows by
    // then.
    opensCard(this.view.herohead, () => this.getData()?.playerInfo.entityId);
  }
  /** `index` is -1 for players outside the ranking. */
  override setData(node: SShenJieExploreRankNodeMsg, index = -1): void {
    super.setData(node);
    const { playerInfo, highestLayer, exploratoryDegree } = node;
    const { name, dressShows } = playerInfo;
    // Ranks count from 1: index 0 is rank 1, and -1 gives 0 for a player without a rank.
    showRank(this, index + 1, this.isOwn);
    this.view.txt_name.text = name;
    // after the last layer there is no further one to show
    const isThere = copyShenjieExploreTable.where({ layer: highestLayer }).length > 0;
    // If the table ends at layer 10, a player at 11 is shown with 10. The lower bound keeps a
    // player at layer 0 from reading -1.
    this.view.txt_floor.text = String(isThere ? highestLayer : Math.max(0, highestLayer - 1));
    this.view.txt_exploreNum.text = String(exploratoryDegree);
    this.view.herohead.look = dressShows;
  }
}
/** The players of this server who have come furthest. */
export class ShenJieExploreRankWindow extends BaseWindow<RankFields> {
  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreRankWindow');
  }
  private get own(): ShenJieExploreRankItem {
    return this.view.myRankItem;
  }
  override initOptUI(): void {
    this.own.isOwn = true;
  }
  /**
   * Fills the list, the podium and the player's own row from the same ranking, which has to be
   * sorted already, since places are taken from the array's order.
   */
  override updateAll(ranking: SShenJieExploreRankNodeMsg[]): void {
    this.view.rankList.setVirtualData(ranking);
    showPodium(
      this.view,
      ranking.map(({ playerInfo }) => playerInfo),
    );
    // Gives -1 if the player isn't ranked. ranking[-1] is then undefined, so the own row falls
    // back to a record holding just the player's card and passes -1 on as the index.
    const place = ranking.findIndex(({ playerInfo }) => EntityUtils.isMySelf(playerInfo.entityId));
    this.own.setData(ranking[place] ?? record(SShenJieExploreRankNodeMsg, { playerInfo: ownCard() }), place);
  }
}

export class ShenJieExploreEarningItem extends ListRenderer<ItemData, GainFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    const { txt_name, txt_value, load_icon } = this.view;
    txt_name.text = item.name;
    txt_value.text = String(item.itemAmount);
    load_icon.url = item.getIconRes();
  }
}
/** The rewards of the last layer. */
export class ShenJieExploreEarningWindow extends BaseWindow<EarningFields> {
  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreEarningWindow');
  }
  override updateAll(): void {
    // The keys of the map are item ids and come back as strings, hence the Number below. Without
    // earnings the list is empty.
    const gains = Object.entries(Cache.shenjieExplore.earningInfo?.maps ?? {});
    this.view.rewardList.data = gains.map(([id, count]) => new ItemData(Number(id), count));
    this.ui3dEffect.addEffect3d('UI_jssy', this.view.holderEffect3dUi);
  }
}
