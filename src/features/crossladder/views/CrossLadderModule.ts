/*
 * Draws the ladder's main page and starts what can be done from it. Opening the page, an hour
 * change or a VIP change requests the ladder info, whose answer runs through showInfo and
 * showPositions into the five CrossLadderItem cells; a refresh brings positions by a second
 * request. A tap on a cell either challenges at once or fetches the rival for the challenge
 * window. Cells and module share Cache.crossLadder, which holds the open state, the attempts left
 * and the refresh wait.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { shopTable } from '#core/tables/t_shop';
import { type SkyLadderRow, skyLadderTable } from '#core/tables/t_sky_ladder';
import { Color } from '#core/values/Color';
import { EntityUtils } from '#core/values/EntityUtils';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { type SSkyLadderInfo, SSkyLadderPlayer } from '#protocol/ladder';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { closesToday, serverMoment } from '#rules/hours';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopCode } from '#rules/shops/ShopConfig';
import type { Main as Fields, CrossLadderItem as ItemFields } from '#ui/fields/CrossLadder';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { viewChanges } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { buyEntry, entryQuestion } from '#widgets/buyEntry';
import { heroOfFace } from '#widgets/cells/showRank';

const POSITIONS = [1, 2, 3, 4, 5];
/**
 * Seconds to wait between two manual refreshes. Keep it below 10, since showCooldown puts a fixed
 * 0 before the digit.
 */
const REFRESH_WAIT = 5;

/**
 * Tests and, on failure, also shows the notice, so callers simply return. With ladder info present
 * and lefttime above 0 the ladder is running but this player isn't admitted; otherwise the notice
 * names the opening time.
 */
const isOpen = (): boolean => {
  const { isOpen, ladderInfo, lefttime } = Cache.crossLadder;
  const isForOthers = !!ladderInfo && lefttime > 0;
  if (!isOpen) notices.roll(Lang.get(isForOthers ? '未达参赛条件' : '每周六00:00开启跨服排位赛'));
  return isOpen;
};
/**
 * Shows its own notice, too. Callers ask isOpen first, so a closed ladder gives one message and
 * not two.
 */
const hasChallenge = (): boolean => {
  const isLeft = Cache.crossLadder.challengesLeft > 0;
  if (!isLeft) notices.roll(Lang.get('无挑战次数'));
  return isLeft;
};
/**
 * A rank of 0 means no place and yields the text given as none.
 */
const rankText = (rank: number, none: string): string => (rank > 0 ? Lang.get('第{0}名', rank) : Lang.get(none));

/** One of the positions that can be taken, with its holder if there is one. */
export class CrossLadderItem extends ListRenderer<SSkyLadderPlayer, ItemFields> {
  // where nobody holds the place, the fight begins
  override isDeed = true;

  override initOptUI(): void {
    this.onClick(this, this.challenge);
  }
  /**
   * Index and length go unused. The heroId is a real id only for the placeholders of
   * showPositions; for actual players it is 0.
   */
  override setData(position: SSkyLadderPlayer, _index?: number, _length?: number, heroId?: unknown): void {
    super.setData(position);
    const { view } = this;
    // the places come later than the screen, maybe under a finger that still taps
    if (!this.visible) viewChanges(this);
    this.visible = true;
    const { rank, name, combat, dressShow } = position;
    // While the ladder is closed no position counts as held, even if its data still carries a
    // name.
    const isHeld = Cache.crossLadder.isOpen && !!name;
    view.c_show.selectedPage = !Cache.crossLadder.isOpen ? 'closed' : isHeld ? 'held' : 'free';
    view.txt_closed.text = Lang.get(Cache.crossLadder.lefttime > 0 ? '未达参赛条件' : '暂未开启');
    view.c_has.selectedPage = isHeld ? 'hero' : 'none';
    // With heroId 0 the model is derived from the holder's dressShow.
    view.heroModel.heroId = isHeld ? Number(heroId) || heroOfFace(dressShow) : 0;
    view.txt_combat.text = String(combat);
    view.txt_rank.text = rankText(rank, '未上榜');
    view.txt_name.text = name;
  }

  private challenge(): void {
    // isOpen stands last because it may roll a notice, which a cell without data or a running
    // fight must not trigger.
    const position = this.getData();
    // a fight that is still on is shown as what it is
    if (!position || Cache.copy.isInCopyByType(CopyType.SkyLadder, true) || !isOpen()) return;
    const { rank, name, playerId } = position;
    const own = Cache.role.entityId;
    // The own place is tested before the attempts, so a player without attempts still learns the
    // real reason. Ids are compared together with the server, as an equal id alone doesn't prove
    // the same player. A nameless place has nobody to show and is challenged directly.
    if (playerId.id === own?.id && EntityUtils.isSameServer(playerId, own)) notices.roll(Lang.get('不能挑战自己'));
    else if (!hasChallenge()) return;
    else if (!name) GameProxy.crossLadder.challenge(CopyConfig.getCfgByCopyType(CopyType.SkyLadder)!.group, rank);
    else
      GameProxy.crossLadder.getRivalInfo(rank, (data) => {
        Cache.crossLadder.enemyFightInfo = data;
        ViewManager.showView(ModuleType.CrossLadder, PanelType.CrossLadderChallengeWindow, { rank, data });
      });
  }
}

/** The weekend's ladder: the player's place, five positions to fight for, and buttons for ranking, rewards and shop. */
export class CrossLadderModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.CrossLadder, PackNameEnum.CrossLadder);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('crossLadderBg.jpg', 'load_bg', PackNameEnum.CrossLadder);
    // Returns a handler rather than opening at once; meant for panels that take no arguments.
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.CrossLadder, panel);
    redDots.attach(PanelType.CrossLadderTempleWindow, view.btn_temple);
    view.btn_refresh.onClick(this, this.redraw);
    view.btn_onkey.onClick(this, this.settleAtOnce);
    view.btn_add.onClick(this, this.buyChallenge);
    view.btn_camp.onClick(this, this.openFormation);
    // The temple opens from the answer's callback, because its cells read myWorkShip from the
    // cache without a fallback.
    view.btn_temple.onClick(this, () => GameProxy.crossLadder.getWorkShip(open(PanelType.CrossLadderTempleWindow)));
    view.btn_grand.onClick(this, () =>
      ViewManager.showView(ModuleType.FightRecord, PanelType.FightRecordView, { copyType: CopyType.SkyLadder }),
    );
    view.btn_reward.onClick(this, open(PanelType.CrossLadderRewardWindow));
    view.btn_shop.onClick(this, this.openShop);
    view.btn_rank.onClick(this, () =>
      GameProxy.crossLadder.getRanks((rankList, rank) =>
        ViewManager.showView(ModuleType.CrossLadder, PanelType.CrossLadderRankWindow, { rankList, rank }),
      ),
    );
  }
  override addListenerOnShow(): void {
    // Raised by the defend button of CrossLadderChallengeWindow, which leaves the opening of the
    // formation to this module.
    this.addAutoLocalEvent(LocalEventName.CrossLadderFormation, this, this.openFormation);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showBalance);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.reload);
    // for those who have the page open when the ladder opens or closes
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, this.reload);
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CrossBattle);
  }

  /**
   * The wait lives in the cache and not in the view, so it is drawn first to show one left over
   * from an earlier visit.
   */
  override updateAll(data?: unknown): void {
    this.showCooldown();
    // after a won fight other positions are in reach
    if ((data as { isRedrawn?: boolean } | null)?.isRedrawn) this.refresh();
    else this.reload();
    this.showBalance();
  }
  private reload(): void {
    GameProxy.crossLadder.getSkyLadderInfo((info) => this.showInfo(info));
  }
  /**
   * The last table row for the player's VIP level. Without a row showInfo draws nothing, and
   * buyChallenge takes the limit as 0.
   */
  private get tier(): SkyLadderRow | undefined {
    return skyLadderTable.where({ vip: Cache.role.vipLevel }).at(-1);
  }
  private showInfo(info: SSkyLadderInfo): void {
    const { view, tier } = this;
    if (!tier) return;
    const green = (text: string | number): string => HtmlUtil.color(text, Color.Color_12);
    view.txt_count.text = `${Cache.crossLadder.challengesLeft}/${ConstConfig.getValue2('SkyLadder')}`;
    // With a buyMax of 5 and 2 bought, 3 remain.
    view.txt_buy.text = Lang.get('(剩余购买次数：{0})', green(tier.buyMax - info.buyCount));
    view.txt_rank.text = Lang.get('排名：{0}', green(rankText(info.rank, '暂无')));
    view.txt_condition.text = Lang.get('参赛条件：竞技场排名前{0}名', green(ConstConfig.getValue('SkyLadder')));
    this.showPositions(info.players);
  }
  /**
   * Fills the five cells from either request. An empty list gives placeholders in all of them,
   * with the first five heroes of the table as models. A list that is merely short leaves the
   * remaining cells as they are: with 3 players, places 4 and 5 aren't touched.
   */
  private showPositions(players: readonly SSkyLadderPlayer[]): void {
    const nobody = (): SSkyLadderPlayer => record(SSkyLadderPlayer, { name: Lang.get('虚位以待') });
    for (const place of POSITIONS) {
      const position = players.length ? players[place - 1] : nobody();
      const item = this.getGObject<CrossLadderItem>(`item${place}`)!;
      if (position)
        item.setData(position, place - 1, POSITIONS.length, players.length ? 0 : heroTable.all()[place - 1]?.id);
    }
  }
  private showBalance(): void {
    this.view.moneyIcon.url = new ItemData(MoneyId.ladder).getIconRes();
    this.view.txt_money.text = String(ItemUtil.getItemCount(MoneyId.ladder));
  }

  /**
   * The button's way to a refresh, checked for opening and wait. updateAll calls refresh directly
   * after a won fight and so skips both checks.
   */
  private redraw(): void {
    if (!isOpen()) return;
    if (Cache.crossLadder.coolTime > 0) notices.roll(Lang.get('冷却中'));
    else this.refresh();
  }
  private refresh(): void {
    // somebody may have taken the player's place meanwhile; asked first, since its answer brings positions, too
    this.reload();
    GameProxy.crossLadder.refresh(({ players }) => {
      // The wait begins with the answer, not with the tap.
      Cache.crossLadder.coolTime = REFRESH_WAIT;
      this.showCooldown();
      this.showPositions(players);
    });
  }
  /**
   * Only draws the wait from the cache and calls itself again each second until it reaches 0;
   * nothing is subtracted here.
   */
  private showCooldown(): void {
    const { view } = this;
    const left = Cache.crossLadder.coolTime;
    view.img_cooldownBacking.visible = view.txt_cooldown.visible = left > 0;
    view.btn_refresh.grayed = left > 0;
    view.txt_cooldown.text = `00:00:0${left}`;
    // Drops a pending tick first, since updateAll and refresh call this as well and would
    // otherwise add a second chain of ticks.
    timer.clear(this, this.showCooldown);
    if (left > 0) timer.once(1000, this, this.showCooldown);
  }

  private settleAtOnce(): void {
    if (!isOpen() || !hasChallenge()) return;
    // Becomes part of the text handed to Lang.get below, so changing the break or the nine spaces
    // changes that text, too.
    const line = `<br>${'&nbsp;'.repeat(9)}`;
    const question = Lang.get(`一键挑战将直接获得奖励，是否继续？${line}(消耗一次挑战次数)`);
    ask(`${question}${line}${Lang.get('(排名不会提升)')}`, () =>
      GameProxy.crossLadder.onKeyChallenge(() => this.reload()),
    );
  }
  private buyChallenge(): void {
    const info = Cache.crossLadder.ladderInfo;
    if (!isOpen() || !info) return;
    // Prices are stored by the number of the purchase: after 2 purchases the row with ordinal 3
    // applies.
    const price = skyLadderTable.where({ ordinal: info.buyCount + 1 })[0]?.price;
    const isSoldOut = info.buyCount >= (this.tier?.buyMax ?? 0);
    // A missing price is accepted only when the limit is reached, as buyEntry then gets a refusal.
    // That is also why the price falls back to 0 in the question.
    if (!price && !isSoldOut) return;
    buyEntry({
      price,
      refusal: isSoldOut ? Lang.get('已达到最大购买次数') : '',
      question: entryQuestion(MoneyUtil.getPriceText(price ?? 0), closesToday(serverMoment())),
      buy: () => GameProxy.crossLadder.buyChallengeCount(() => this.reload()),
    });
  }
  private openFormation(): void {
    ViewManager.showView(ModuleType.Formation, null, {
      copyCfg: CopyConfig.getCfgByCopyType(CopyType.SkyLadder),
      isSave: true,
    });
  }
  private openShop(): void {
    // Without a row for the shop the required level is 0, which lets everybody in.
    const level = shopTable.get(ShopCode.Ladder)?.level ?? 0;
    if (Cache.role.level < level) notices.roll(Lang.get('{0}级开启', level));
    else ViewManager.showView(ModuleType.CrossLadder, PanelType.CrossLadderShopWindow);
  }
}
