/*
 * Fills the arena's result window with both players' points. The constructor names the pack and
 * the window for FightResultWindow, and updateSpecial turns the record of a finished fight into
 * one update call for each player item. The player's own name and look come from the client, the
 * opponent's from the record.
 */
import { FightResultWindow } from '#battle/results/FightResultWindow';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SCompleteArenaCopy, SCompleteCopy } from '#protocol/copyresult';
import { ownLook } from '#rules/player/ownLook';
import type { ArenaResultWindow as Fields, ArenaResultPlayerItem as ItemFields } from '#ui/fields/Arena';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** One player's points after the fight, and how they changed. */
export class ArenaResultPlayerItem extends BaseComponent<ItemFields> {
  update(icon: number, name: string, score: number, change: number): void {
    const { view } = this;
    view.avatar.headOrHeroId = icon;
    view.txt_name.text = name;
    view.txt_score.text = String(score);
    view.txt_change.text = String(change);
    // The sign picks the page: 15 gives 'up', -12 gives 'down' and 0 gives 'same'. The text above
    // shows a gain without a plus.
    view.c_up.selectedPage = change ? (change > 0 ? 'up' : 'down') : 'same';
  }
}

export class ArenaResultWindow extends FightResultWindow<Fields> {
  constructor() {
    super(PackNameEnum.Arena, 'ArenaResultWindow');
  }
  override updateSpecial(record: SCompleteCopy): void {
    const own = this.view.playerItem_my;
    const other = this.view.playerItem_other;
    // The cast checks nothing at run time, so the record has to be that of an arena fight.
    const done = record as SCompleteArenaCopy;
    own.view.c_my.selectedPage = 'own';
    own.update(ownLook()[1]!, Cache.role.playerInfo?.name ?? '', done.myIntegral, done.myIntegralChange);
    other.update(done.enemyIcon, done.enemyName, done.enemyIntegral, done.enemyIntegralChange);
  }
}
