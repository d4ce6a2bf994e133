/*
 * Shows one floor and lets the player fight it, sweep it, or buy an entry and sweep at once. The
 * floor number given on opening selects the table row, which the button handlers then work on.
 * Texts and rewards are drawn at once from tables and cache, while the recorded fights follow when
 * the server answers. Buying goes through an event that TrialTowerModule handles, so that module
 * has to be listening.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type CopyTowerRow, copyTowerTable } from '#core/tables/t_copy_tower';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { CopyConfig } from '#rules/copies/CopyConfig';
import type { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { TrialTowerChallengeWindow as Fields, TrialTowerRewardItem as RewardFields } from '#ui/fields/TrialTower';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { lookOf } from '#widgets/cells/lookOf';
import { challenge } from '../challenge';
import type { Passes } from '../TrialTowerProxy';

/** Room for each reward of a first victory, and where the usual ones stand without any. */
const [FIRST_WIDTH, ALONE_AT] = [135, 33] as const;

export class TrialTowerRewardItem extends ListRenderer<ItemData, RewardFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    // The cell can be set without an item despite the declared type; its content is then left
    // alone.
    if (item) this.view.baseItem.setData(item);
  }
}

/** A floor with its monsters, its rewards, and the best recorded fights. */
export class TrialTowerChallengeWindow extends BaseWindow<Fields> {
  private row?: CopyTowerRow;
  /**
   * Undefined from the moment a floor is drawn until the server has sent its recorded fights.
   */
  private passes?: Passes;

  constructor() {
    super(PackNameEnum.TrialTower, 'TrialTowerChallengeWindow');
  }
  override initOptUI(): void {
    const { btn_challenge, btn_sweep, btn_sweepDia, btn_video } = this.view;
    this.loadBg('challengeBg.jpg', 'challengeBg');
    btn_challenge.onClick(this, this.fight);
    btn_sweep.onClick(this, () => {
      const { baseInfo, price } = Cache.trailTower;
      // the window stays as it was drawn when the last one is gone
      if (!baseInfo?.challenge && price === undefined) notices.roll(Lang.get('今日扫荡次数已达上限'));
      else if (this.row) this.sweep(this.row);
    });
    btn_sweepDia.onClick(this, this.buyAndSweep);
    btn_video.onClick(this, this.showReplays);
  }
  override updateAll(floor: number): void {
    const row = copyTowerTable.get(floor);
    const foes = row && CopyConfig.getMonsterCfg(row.copyMonsterId);
    this.row = row;
    // Dropped before the new request, or the replay button would offer the fights of the floor
    // shown before.
    this.passes = undefined;
    if (!foes) return;
    const { view } = this;
    const isPassed = this.isPassed(row);
    this.title = `${Lang.get('第')}${floor}${Lang.get('层')}`;
    view.txt_combat.text = String(row.combat);
    view.txt_monsterDesc.text = foes.desc;
    // Rewards of a first victory are no longer offered once the floor is passed.
    const firstRewards = isPassed ? [] : RewardUtil.parseConsumeToItemDatas(row.firstRewards);
    view.rewardList1.data = firstRewards;
    view.rewardList2.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    // The usual rewards stand right behind the first ones: two first rewards put them 2 * 135 =
    // 270 to the right of rewardList1. With none they move to 33, so no gap stays open.
    view.rewardList2.x = firstRewards.length ? view.rewardList1.x + firstRewards.length * FIRST_WIDTH : ALONE_AT;
    // parseInt reads only the number at the start of the text, so the model shown is that of the
    // first monster listed.
    view.heroModel.picture = lookOf(Number.parseInt(foes.monsters, 10)).picture;
    this.showButtons(isPassed);
    view.txt_fast.text = view.txt_minCombat.text = '';
    GameProxy.trailTower.enterCopy(floor, (passes) => {
      // The answer can come late, when the window is closed or already shows another floor; it
      // must not overwrite that floor's names.
      if (this.row !== row || !this.isShow) return;
      this.passes = passes;
      this.showPass(passes.fastPass.playerName, passes.minCom.playerName);
      // A replay window opened before the answer was given null, so it is shown again with the
      // real fights.
      if (ViewManager.isShow(PanelType.TrialTowerVideoWindow)) this.showReplays();
    });
  }
  private showReplays(): void {
    ViewManager.showView(ModuleType.TrialTower, PanelType.TrialTowerVideoWindow, this.passes ?? null);
  }
  private isPassed({ floor }: CopyTowerRow): boolean {
    return floor <= Cache.trailTower.passLayer;
  }
  private showButtons(isPassed: boolean): void {
    const { baseInfo, price } = Cache.trailTower;
    const { c_show, btn_sweepDia } = this.view;
    // With floor 12 as the highest passed, floor 12 shows 'sweep' while entries are left and
    // 'buySweep' when they are used up but one can be bought. Floor 13 shows 'challenge' whatever
    // the entries, and so does a passed floor with neither entries nor a price.
    if (isPassed && baseInfo && baseInfo.challenge > 0) c_show.selectedPage = 'sweep';
    else c_show.selectedPage = isPassed && price !== undefined ? 'buySweep' : 'challenge';
    // The label is found by its position as the third child, so reordering the button's parts
    // would write the price elsewhere or nowhere.
    const label = btn_sweepDia.children[2] as GTextField | undefined;
    if (label) label.text = `${price ?? ''}${Lang.get('扫荡')}`;
  }
  private showPass(fastest: string, weakest: string): void {
    // An empty name means that nobody holds the record yet, and a placeholder takes its place.
    const vacant = Lang.get('虚位以待');
    this.view.txt_fast.text = `${Lang.get('最快通过：')}${fastest || vacant}`;
    this.view.txt_minCombat.text = `${Lang.get('最低战力：')}${weakest || vacant}`;
  }

  private fight(): void {
    const { row } = this;
    if (!row) return;
    // Entries matter only for floors already passed; the first victory on a new floor can be tried
    // without any. Missing base info counts as no entries.
    if (this.isPassed(row) && (Cache.trailTower.baseInfo?.challenge ?? 0) <= 0) {
      notices.roll(Lang.get('挑战次数不足'));
      return;
    }
    challenge(row, true);
    this.close();
  }
  private sweep({ floor }: CopyTowerRow): void {
    // The window closes only when the server has answered the sweep.
    GameProxy.trailTower.sweepCopy(floor, () => this.close());
  }
  private buyAndSweep(): void {
    const { row } = this;
    const { price } = Cache.trailTower;
    if (!row || price === undefined) return;
    // Checked before the question is asked, so a player who cannot pay never gets to confirm.
    if (!Cache.role.enoughMoney(MoneyId.diamond, price)) {
      notices.roll(Lang.get('钻石不足！'));
      return;
    }
    const question = Lang.get('是否消耗{0}扫荡一次副本？', MoneyUtil.getPriceText(price));
    // TrialTowerModule buys the entry and calls back after the answer, so the sweep is not
    // requested before there is an entry for it. The row is captured here, which keeps the sweep
    // on the floor the question was about.
    ask(question, () => Dispatcher.raise(LocalEventName.TrailTowerBuyChallenge, () => this.sweep(row)));
  }
}
