import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { dressShowTable } from '#core/tables/t_dress_show';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { ownRow, whoseRow } from '#rules/ranks/ownRow';
import { Toplist } from '#rules/ranks/Toplist';
import type { TrialTowerRankWindow as Fields, TrialTowerRankItem as ItemFields } from '#ui/fields/TrialTower';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showPodium, showRank } from '#widgets/cells/showRank';

export class TrialTowerRankItem extends ListRenderer<TToplist, ItemFields> {
  isOwn = false;

  override initOptUI(): void {
    this.view.avatar.on('click', this, () => {
      // the player's own row stands there before the ranking has come, and may be in none
      const row = this.getData();
      const who = row && whoseRow(row);
      if (who?.id) Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, who);
    });
  }
  override setData(row: TToplist): void {
    super.setData(row);
    const { avatar, txt_name, txt_time, txt_floor } = this.view;
    showRank(this, row.rank, this.isOwn);
    avatar.setData({ headId: Number(row.property3), headBoxId: Number(row.extend) });
    txt_name.text = row.property1;
    txt_floor.text = String(row.value);
    const needed = row.value ? Cache.trailTower.copy.timeLimit - Math.ceil(row.value2 / 1000) : 0;
    txt_time.text = DateUtil.formatTime(needed, false, false);
  }
}

/** Who climbed highest on the server. */
export class TrialTowerRankWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TrialTower, 'TrialTowerRankWindow');
  }
  override initOptUI(): void {
    this.view.rankList.animateType = ListAnimation.FadeIn;
    this.view.myRankItem.isOwn = true;
  }
  override updateAll(): void {
    this.show3([]);
    GameProxy.toplist.getTopList(Toplist.TrialTower, this, ({ records }) => {
      if (!this.isShow) return;
      const { rankList, myRankItem } = this.view;
      rankList.setVirtualData(records);
      rankList.scrollToView(0);
      rankList.doAnimateShow();
      this.show3(records);
      myRankItem.setData(ownRow(records));
    });
  }
  private show3(records: readonly TToplist[]): void {
    showPodium(
      this.view,
      records.slice(0, 3).map(({ property1: name, property3 }) => ({
        name,
        heroId: dressShowTable.get(Number(property3))?.heroId ?? 0,
      })),
    );
  }
}
