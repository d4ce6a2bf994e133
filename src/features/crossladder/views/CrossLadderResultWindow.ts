import { FightResultWindow, type ResultParts } from '#battle/results/FightResultWindow';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import type { GObject } from '#engine/interface/GObject';
import type { SCompleteCopy, SCompleteSkyLadder } from '#protocol/copyresult';
import { DressType } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import type {
  CrossLadderResultWindow as Fields,
  CrossLadderResultPlayerItem as RowFields,
} from '#ui/fields/CrossLadder';
import { BaseComponent } from '#ui/parts/BaseComponent';

type Move = 'same' | 'up' | 'down';

/** One player's place after the fight. */
export class CrossLadderResultPlayerItem extends BaseComponent<RowFields> {
  update(icon: number, name: string, rank: number, move: Move): void {
    const { view } = this;
    view.playerAvatarItem2.headOrHeroId = icon;
    view.txt_name.text = name;
    view.txt_rank.text = `${Lang.get('排名:')}${rank || Lang.get('暂无')}`;
    view.c_up.selectedPage = move;
    this.isMy = false;
  }
  set isMy(isOwn: boolean) {
    const { c_my, txt_name, txt_rank } = this.view;
    c_my.selectedPage = isOwn ? 'own' : 'other';
    txt_name.color = txt_rank.color = isOwn ? Color.Color_17 : Color.White;
  }
}

/** The result of a fight on the ladder, with the new places of both players. */
export class CrossLadderResultWindow extends FightResultWindow<Fields & ResultParts> {
  /** The parts that stand in the middle when there was no rival, with their usual places. */
  private own: [part: GObject, x: number][] = [];

  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderResultWindow');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.own = [this.view.myRow, this.view.btn_get].map((part) => [part, part.x]);
  }
  override updateSpecial(outcome: SCompleteCopy): void {
    const { enemyIcon, enemyName, enemyRank, myRank } = outcome as SCompleteSkyLadder;
    const { isSuccess } = this.resultInfo;
    // the record holds the places before the fight; the winner gets the better one
    const isSwapped = isSuccess && ((myRank > enemyRank && enemyRank > 0) || !myRank);
    const [own, rival] = isSwapped ? [enemyRank, myRank] : [myRank, enemyRank];
    const myRow = this.view.myRow;
    const rivalRow = this.view.rivalRow;
    // a free place has no rival, and no fight to look into
    const isFought = enemyRank !== 0;
    myRow.update(ownLook()[DressType.Avatar]!, Cache.role.playerInfo?.name ?? '', own, isSuccess ? 'up' : 'same');
    myRow.isMy = true;
    for (const part of [rivalRow, this.view.txt_versus, this.view.btn_hurt]) part.visible = isFought;
    for (const [part, x] of this.own) part.x = isFought ? x : (part.parent!.width - part.width) / 2;
    if (isFought) rivalRow.update(enemyIcon, enemyName, rival, isSuccess ? 'down' : 'same');
    this.view.txt_outcome.text = Lang.get(isSuccess ? '挑战胜利' : '挑战失败');
    this.view.btn_get.title = Lang.get('回到玩法');
  }
}
