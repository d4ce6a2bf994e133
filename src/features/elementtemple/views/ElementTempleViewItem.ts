import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { CopyElementPalaceRow } from '#core/tables/t_copy_element_palace';
import { GameProxy } from '#net/GameProxy';
import { ruleOf } from '#rules/copies/temples';
import { PhyleName } from '#rules/heroes/names';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { ElementTempleViewItem as Fields } from '#ui/fields/ElementTemple';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { tellNeeds } from '../ElementTempleController';
import { buyChallenge } from './buyChallenge';

type FloorState = 'sweep' | 'challenge' | 'buySweep' | 'buyChallenge' | 'locked';
const CAPTIONS = { sweep: '扫荡', challenge: '挑战', buySweep: '扫荡', buyChallenge: '挑战' };

const isSweep = (state: FloorState): boolean => state === 'sweep' || state === 'buySweep';

/** A floor of a temple: a passed one can be swept, the next one can be fought. */
export class ElementTempleViewItem extends ListRenderer<CopyElementPalaceRow, Fields> {
  override initOptUI(): void {
    this.view.fightBtn.onClick(this, this.clickBtn);
  }
  private get floorState(): FloorState {
    const { curPalaceInfo, challenge, price } = Cache.elementTemple;
    const { floor } = this.getData()!;
    const { passLayer = 0, notChallenge = 0 } = curPalaceInfo ?? {};
    const isPaid = challenge <= 0 && price !== undefined;
    if (floor <= passLayer) return isPaid ? 'buySweep' : 'sweep';
    if (!notChallenge || floor > passLayer + 1) return 'locked';
    return isPaid ? 'buyChallenge' : 'challenge';
  }
  override setData(row: CopyElementPalaceRow): void {
    super.setData(row);
    const state = this.floorState;
    const { c_state, fightBtn, levelText, fightingNumText, requireText, itemList } = this.view;
    const { race, least } = ruleOf(row);
    c_state.selectedPage = state;
    if (state !== 'locked') {
      fightBtn.c_state.selectedPage = state;
      const price = state.startsWith('buy') ? Cache.elementTemple.price : '';
      fightBtn.title = `${price}${Lang.get(CAPTIONS[state])}`;
    }
    levelText.text = String(row.floor);
    fightingNumText.text = String(row.combat);
    requireText.text = `${Lang.get('本关需要上阵')}${least}${Lang.get('位')}${Lang.get(PhyleName[race]!)}${Lang.get('英雄')}`;
    itemList.data = RewardUtil.parseConsumeToItemDatas(isSweep(state) ? row.sweepRewards : row.rewards);
  }

  private clickBtn(): void {
    const state = this.floorState;
    const row = this.getData()!;
    const go = (): void => {
      if (isSweep(state)) GameProxy.elementTemple.quickFight(row.phyle, row.floor);
      else Dispatcher.raise(LocalEventName.ElementPalaceOpenFormation, row);
    };
    const { challenge, price = 0 } = Cache.elementTemple;
    const { race, least } = ruleOf(row);
    // nobody pays for a battle that he can't begin
    if (state === 'buyChallenge' && Cache.player.getRolesByPhyle(race).length < least) tellNeeds(row);
    else if (state === 'buySweep' || state === 'buyChallenge') {
      const question = Lang.get('是否花费{0}钻石进行1次{1}？', price, Lang.get(CAPTIONS[state]));
      buyChallenge(question, price, go);
    } else if (challenge > 0) go();
    else notices.roll(Lang.get('挑战次数已用完！'));
  }
}
