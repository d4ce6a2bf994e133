/*
 * Displays Valhalla's floors with the attempts left, the next big reward and the player's rank,
 * and starts the fights. Opening draws the cached progress and requests the rank, while later news
 * about the progress only redraws. Each cell measures its distance from the player's floor, and
 * this decides both its look and whether a press can lead to a fight. A fight that passes the
 * checks first records its floor in the cache and then enters the battle.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type CopyValhallaRow, copyValhallaTable } from '#core/tables/t_copy_valhalla';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { FIRST, VALHALLA } from '#rules/copies/valhalla';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { isOwnRow } from '#rules/ranks/ownRow';
import { Toplist } from '#rules/ranks/Toplist';
import type { SpiritGodTempleCell as CellFields, Main as Fields } from '#ui/fields/SpiritGodTemple';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { closesWhenOver } from '#widgets/closesWhenOver';
import { toRecharge } from '#widgets/toRecharge';
import { guardianOf } from '../SpiritGodTempleCache';

const STATES = ['cleared', 'current', 'locked'] as const;
/** How many rows are visible at once. */
const SEEN = 3;

/** A floor with its guardian; only the first unpassed one can be fought. */
export class SpiritGodTempleCell extends ListRenderer<CopyValhallaRow, CellFields> {
  override initOptUI(): void {
    this.view.clickableArea.on('click', this, this.challenge);
    this.view.loader_bg.url = URLManager.getImgUrl('spiritGodFloor1.png', PackNameEnum.SpiritGodTemple);
  }
  /**
   * Distance from the floor to be fought next: negative when cleared, 0 when current, positive
   * when locked. For a player at floor 5, floor 4 gives -1 and floor 7 gives 2. Without progress,
   * floor 1 counts as current.
   */
  private get ahead(): number {
    return this.getData()!.floor - (Cache.spiritGodTemple.spiritGodTempleInfo?.floor ?? 1);
  }
  override setData(row: CopyValhallaRow): void {
    super.setData(row);
    const { view, ahead } = this;
    view.bossHeroModel.heroId = guardianOf(row);
    view.txt_floor.setVar('floor', row.floor);
    // The floor right after the current one still reveals its recommended power. At floor 5, floor
    // 6 shows its number and floor 7 shows "???".
    view.txt_recommendedCombat.setVar('fight', ahead > 1 ? '???' : row.combat);
    view.rewardBaseItem.setData(RewardUtil.parseConsumeToItemDatas(row.reward)[0] ?? null);
    view.bar_bossHp.max = row.bossHp;
    // A blood of 0 is kept; only a missing value falls back to full life.
    view.bar_bossHp.value = Cache.spiritGodTemple.spiritGodTempleInfo?.blood ?? row.bossHp;
    // The sign is -1, 0 or 1, so adding 1 gives an index into STATES, whose order matters here.
    // Two floors ahead gives sign 1, index 2, 'locked'.
    view.c_state.selectedPage = STATES[Math.sign(ahead) + 1]!;
  }
  private challenge(): void {
    const { spiritGodTemple } = Cache;
    const row = this.getData()!;
    if (this.ahead > 0) notices.roll(Lang.get('请先通关前一层'));
    // Any distance but 0 ends here; a cleared floor is ignored without a notice.
    if (this.ahead) return;
    if ((spiritGodTemple.spiritGodTempleInfo?.challengeNum ?? 0) <= 0) {
      notices.roll(Lang.get('挑战次数不足'));
      return;
    }
    const go = (): void => {
      // Set before entering, because the boss bar reads it when the battle starts.
      spiritGodTemple.current = row;
      const map = CopyConfig.getMapId(row.copyMonsterId) ?? 0;
      const entry = { floor: row.floor, challengerType: FIRST };
      Cache.copy.enterCopyByGroup(VALHALLA, map, entry, { isSaveTip: false });
    };
    // An unknown combat power counts as 0, which normally leads to the question.
    if ((Cache.role.playerInfo?.combat ?? 0) >= row.combat) go();
    else ask(Lang.get('当前玩家战力未达到推荐战力，挑战难度较大，是否确认挑战？'), go);
  }
}

/** The floors of Valhalla, the highest at the top. */
export class SpiritGodTempleModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.SpiritGodTemple, PackNameEnum.SpiritGodTemple);
  }
  override initOptUI(): void {
    this.loadBg('bg.jpg');
    this.view.btn_buyChallenge.onClick(this, this.buy);
  }
  override addListenerOnShow(): void {
    // Tied to updateView rather than updateAll, so that news doesn't request the ranking again
    // each time.
    this.addAutoNetEvent(NetEventName.SpiritGodTempleInfo, this, this.updateView);
    closesWhenOver(this);
  }
  override updateAll(): void {
    if (!Cache.spiritGodTemple.spiritGodTempleInfo) {
      notices.roll(Lang.get('未查询到数据'));
      return;
    }
    this.updateView();
    GameProxy.toplist.getTopList(Toplist.Valhalla, this, ({ records }) => {
      // The answer can arrive after the module was closed.
      if (this.isShow) this.view.txt_myRank.text = String(records.find(isOwnRow)?.rank ?? Lang.get('未上榜'));
    });
  }
  private updateView(): void {
    const info = Cache.spiritGodTemple.spiritGodTempleInfo;
    if (!info) return;
    const { view } = this;
    const { floor, challengeNum, challengeBuy } = info;
    view.txt_challengesLeftLimit.text = `${challengeNum}/${ConstConfig.getValue('Valhalla')}`;
    view.txt_buysLeft.setVar('num', Cache.spiritGodTemple.isConquered ? 0 : challengeBuy);
    const floors = copyValhallaTable.all();
    // Takes the first match, so the table has to be in ascending order. The current floor itself
    // counts, as its reward is still to be won.
    const big = floors.find((row) => row.bigReward && row.floor >= floor);
    view.group_nextBigReward.visible = !!big;
    if (big) {
      view.txt_bigFloor.setVar('floor', big.floor);
      view.bigBaseItem.setData(RewardUtil.parseConsumeToItemDatas(big.reward)[0] ?? null);
    }
    view.list_floors.setVirtualData(floors.toReversed());
    // In the reversed list floor f stands at index length - f, so one less puts the current floor
    // second of the three visible rows. With 100 floors and the player at 30, index 69 shows 31,
    // 30 and 29. At floor 1 the result 98 is cut to 97, the last full screen, and at floor 100 the
    // result -1 is raised to 0.
    const top = Math.min(floors.length - SEEN, Math.max(0, floors.length - floor - 1));
    view.list_floors.scrollToView(top, false, true);
  }

  /**
   * The first condition that applies gives the only response, so money is checked last, when a
   * purchase makes sense at all. Only missing diamonds lead to the recharge screen.
   */
  private buy(): void {
    const info = Cache.spiritGodTemple.spiritGodTempleInfo;
    // The same key is read in two ways: as text it holds the price, as a number the full count of
    // attempts.
    const [price] = readRewards(ConstConfig.getStr('Valhalla'));
    if (!info || !price) return;
    const { id, count } = price;
    const name = MoneyUtil.getMoneyName(id);
    const bought = (): void => notices.roll(Lang.get('购买成功'));
    if (Cache.spiritGodTemple.isConquered) notices.roll(Lang.get('所有楼层都已征服，无需购买'));
    else if (info.challengeBuy <= 0) notices.roll(Lang.get('今日可购买次数已用完'));
    else if (info.challengeNum >= ConstConfig.getValue('Valhalla'))
      notices.roll(Lang.get('您的挑战次数已满，无需购买'));
    else if (Cache.role.enoughMoney(id, count, false))
      ask(Lang.get('是否花费{0}{1}购买一次挑战次数', count, name), () =>
        GameProxy.spiritGodTemple.buyChallenge(bought),
      );
    else if (id === MoneyId.diamond) ask(Lang.get('您的钻石不足，是否前往充值？'), () => toRecharge());
    else notices.roll(Lang.get('您的{0}不足', name));
  }
  protected override goBack(): void {
    // An arrow function keeps access to super, so the closing can be handed over as a callback.
    const callBack = (): void => super.goBack();
    // without any activity there is no such screen
    if (Cache.limitActicitie.isAllActiveClose) callBack();
    // it lies over others and doesn't close them
    else
      ViewManager.showView(ModuleType.LimitActivitie, null, { tabType: PanelType.LimitSpiritGodTempleView, callBack });
  }
}
