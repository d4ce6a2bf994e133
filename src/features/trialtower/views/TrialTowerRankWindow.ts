/*
 * Shows the server's ranking with a podium, a scrolling list and the player's own row. The window
 * requests the records each time it is updated and feeds the same answer to all three. List rows
 * and the own row share one item class, told apart by isOwn.
 */
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { ownRow, whoseRow } from '#rules/ranks/ownRow';
import { faceOf } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import type { TrialTowerRankWindow as Fields, TrialTowerRankItem as ItemFields } from '#ui/fields/TrialTower';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { showPodium, showRank } from '#widgets/cells/showRank';

export class TrialTowerRankItem extends ListRenderer<TToplist, ItemFields> {
  /**
   * Has to be set before setData, which hands it to showRank.
   */
  isOwn = false;

  override initOptUI(): void {
    // The row is looked up on each click, because a list item can be given another row later.
    opensCard(this.view.avatar, () => whoseRow(this.getData()));
  }
  override setData(row: TToplist): void {
    super.setData(row);
    const { avatar, txt_name, txt_time, txt_floor } = this.view;
    showRank(this, row.rank, this.isOwn);
    const face = faceOf(row);
    avatar.look = face.dressShows;
    txt_name.text = face.name;
    txt_floor.text = String(row.value);
    // Time spent is the limit less value2, which is in milliseconds and rounded up to seconds: a
    // limit of 300 and 45200 give 300 - 46 = 254. A row without floors shows zero.
    const needed = row.value ? Cache.trailTower.copy.timeLimit - Math.ceil(row.value2 / 1000) : 0;
    txt_time.text = DateUtil.formatTime(needed, false, false);
  }
}

/** The ranking of the server by floors. */
export class TrialTowerRankWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TrialTower, 'TrialTowerRankWindow');
  }
  override initOptUI(): void {
    this.view.rankList.animateType = ListAnimation.FadeIn;
    this.view.myRankItem.isOwn = true;
  }
  override updateAll(): void {
    // Drawn without faces first, so that the podium does not depend on the answer.
    showPodium(this.view);
    GameProxy.toplist.getTopList(Toplist.TrialTower, this, ({ records }) => {
      // The window may have been closed while the request was under way.
      if (!this.isShow) return;
      const { rankList, myRankItem } = this.view;
      rankList.setVirtualData(records);
      rankList.scrollToView(0);
      rankList.doAnimateShow();
      showPodium(this.view, records.map(faceOf));
      myRankItem.setData(ownRow(records));
    });
  }
}
