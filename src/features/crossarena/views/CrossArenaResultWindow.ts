/*
 * Shows how a match ended: both players' points, and cards that lie face down until one is turned.
 * updateAll takes the result, forgets the last choice and draws the cards closed. Turning one asks
 * the server; its answer stores the place in Cache.crossArena.chooseCardPos and raises
 * CrossArenaCardUpdate, at which the window draws the whole list open. That cached number ties
 * window and cards together: below 0 the free card is still to be had, otherwise it is the index
 * of the free card. Cards bought later use the same request but change only their own look.
 */
import type { FightResultInfo } from '#battle/results/FightResultInfo';
import { soundOutcome } from '#battle/results/FightResultWindow';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { crossArenaChallengeRewardTable } from '#core/tables/t_cross_arena_challenge_reward';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { Color } from '#core/values/Color';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import type { SCompleteCrossArenaCopy } from '#protocol/copyresult';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { readRewards } from '#rules/items/rewardText';
import { DressType } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import { LOSS } from '#rules/ranks/crossArena';
import type {
  CrossArenaResultRewardItem as CardFields,
  CrossArenaResultWindow as Fields,
  CrossArenaResultPlayerItem as PlayerFields,
} from '#ui/fields/CrossArena';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { lockWhile } from '#ui/parts/lockWhile';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';

/** The card that is turned if the player doesn't choose one. */
const USUAL_CARD = 1;

/** One player's points, and how they changed. */
export class CrossArenaResultPlayerItem extends BaseComponent<PlayerFields> {
  update(icon: number, name: string, score: number, change: number): void {
    const { view } = this;
    view.avatar.headOrHeroId = icon;
    view.txt_name.text = name;
    view.txt_score.text = String(score);
    // A loss keeps its minus sign and a gain gets no plus, so -8 and 12 are shown as they are; the
    // page set below tells the direction, with one of its own for 0.
    view.txt_change.text = String(change);
    view.c_up.selectedPage = change > 0 ? 'up' : change < 0 ? 'down' : 'same';
  }
  set isMy(isOwn: boolean) {
    this.view.c_my.selectedPage = isOwn ? 'own' : 'other';
  }
}

/**
 * What the window tells its cards through the list's extData. It reaches setData as unknown and is
 * cast there, so both ends must keep to this shape.
 */
interface Cards {
  isSucceed: boolean;
  isOpen: boolean;
}
/** Turns a card. The first one is free; the others cost something and can only be turned after it. */
function choose(place: number, done: (turned: number) => void, refused?: Refused): void {
  // The place is stored before done runs, because the redraw compares each card's index with it. A
  // card bought later finds a place of 0 or more and leaves it, so the free card stays the free
  // one.
  const told = (turned: number): void => {
    if (Cache.crossArena.chooseCardPos < 0) Cache.crossArena.chooseCardPos = turned;
    done(turned);
  };
  GameProxy.crossArena.chooseChallengeReward(place, told, refused);
}
/**
 * Drops the turned place, since the cache holds it by now, and lets the window's listener redraw
 * all cards at once.
 */
const turnAll = (): void => Dispatcher.event(NetEventName.CrossArenaCardUpdate);

export class CrossArenaResultRewardItem extends ListRenderer<number, CardFields> {
  /**
   * Set only in showOwned, together with the button and the label; buy refuses a card that has it.
   */
  private isOwned = false;

  override initOptUI(): void {
    this.view.btn_buy.onClick(this, this.buy);
  }
  override setData(id: number, index = 0, _length?: number, cards?: unknown): void {
    super.setData(id);
    const { isOpen, isSucceed } = cards as Cards;
    const { view } = this;
    view.c_open.selectedPage = isOpen ? 'faceUp' : 'faceDown';
    // A closed card needs no content yet: the list is drawn again with isOpen true once the free
    // card is turned.
    if (!isOpen) return;
    const row = crossArenaChallengeRewardTable.get(id);
    // Only the first reward and the first price of the row count. If either is missing, the card
    // lies open but empty.
    const [gain] = readRewards(row?.reward);
    const [price] = readRewards(row?.price);
    for (const part of [view.baseItem, view.btn_buy, view.txt_owned]) part.visible = !!gain && !!price;
    if (!gain || !price) return;
    const isFree = index === Cache.crossArena.chooseCardPos;
    // Only the free card shrinks after a lost match; bought ones give the full count. Were LOSS
    // 0.5, a reward of 5 would become ceil(2.5) = 3.
    const count = isFree && !isSucceed ? Math.ceil(gain.count * LOSS) : gain.count;
    view.baseItem.itemData = new ItemData(gain.id, count);
    view.btn_buy.icon = new ItemData(price.id).getIconRes();
    view.btn_buy.title = String(price.count);
    this.showOwned(isFree);
  }
  private showOwned(isOwned: boolean): void {
    this.isOwned = isOwned;
    this.view.btn_buy.visible = !isOwned;
    this.view.txt_owned.visible = isOwned;
  }
  private buy(): void {
    const [price] = readRewards(crossArenaChallengeRewardTable.get(this.getData() ?? 0)?.price);
    if (!price || this.isOwned || !MoneyUtil.checkEnough(price.id, price.count)) return;
    const question = `${Lang.get('是否消耗')}${HtmlUtil.addItemImg(price.id)}${price.count}${Lang.get('购买？')}`;
    // The index is read again when the answer comes, so a renderer that shows another card by then
    // isn't marked as owned.
    ask(question, () => choose(this.itemIndex, (turned) => turned === this.itemIndex && this.showOwned(true)));
  }
}

/** The end of a match: the new points, and cards of which one is free. */
export class CrossArenaResultWindow extends BaseWindow<Fields> {
  private result!: FightResultInfo;
  /** The free card can't be had any more: at midnight it comes by mail. */
  private isTooLate = false;

  constructor() {
    super(PackNameEnum.CrossArena, 'CrossArenaResultWindow', null, LayerManager.UI_Main);
    // a press beside the window must not close it before the free card was turned
    this.isPopup = false;
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('failedBg.png');
    this.loadBg('succeedBg.png', 'loader_bg2', PackNameEnum.Common);
    // Clicks on the cards themselves are only for the free one. Once a place is stored they do
    // nothing here, and each card's own button does the buying.
    view.list_rewardCards.on('clickItem', this, ({ itemIndex }: CrossArenaResultRewardItem) => {
      if (Cache.crossArena.chooseCardPos < 0) this.turn(itemIndex);
    });
    view.btn_goModule.onClick(this, () => this.leave(true));
    view.btn_ok.onClick(this, () => this.leave(false));
    view.btn_damageStatistics.onClick(this, () =>
      ViewManager.showView(ModuleType.FightResult, PanelType.DamageAndCure, this.result.forceStatistics),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossArenaCardUpdate, this, () => this.showCards(true));
  }
  override updateAll(result: FightResultInfo): void {
    if (!result) return;
    this.result = result;
    const { view } = this;
    // The cache outlives the window. With a place left from an earlier match, clicks would turn
    // nothing and leave would close without the free card.
    Cache.crossArena.chooseCardPos = -1;
    this.isTooLate = false;
    view.c_success.selectedPage = result.isSuccess ? 'won' : 'lost';
    soundOutcome(result.isSuccess);
    view.btn_damageStatistics.visible = result.forceStatistics.length > 0;
    if (result.sCompleteCopy) this.showPoints(result.sCompleteCopy as SCompleteCrossArenaCopy);
    this.showCards(false);
  }
  private showPoints(outcome: SCompleteCrossArenaCopy): void {
    const mine = this.view.myResult;
    const theirs = this.view.rivalResult;
    const { myIntegral, myIntegralChange, enemyIcon, enemyName, enemyIntegral, enemyIntegralChange } = outcome;
    mine.isMy = true;
    // The outcome brings picture and name for the rival only; the player's own come from the look
    // and the cached role.
    mine.update(ownLook()[DressType.Avatar]!, Cache.role.playerInfo?.name ?? '', myIntegral, myIntegralChange);
    theirs.update(enemyIcon, enemyName, enemyIntegral, enemyIntegralChange);
  }
  private showCards(isOpen: boolean): void {
    const { list_rewardCards, txt_freeOpeningsLeft } = this.view;
    txt_freeOpeningsLeft.text = `${Lang.get('免费开启次数：')}${HtmlUtil.color(isOpen ? 0 : 1, Color.Color_12)}`;
    // Set before data, so that cards drawn from the new data get the matching state.
    list_rewardCards.extData = { isSucceed: this.result.isSuccess, isOpen } satisfies Cards;
    // The position in this array becomes the place that is sent to the server. Object.values puts
    // integer keys in ascending order.
    list_rewardCards.data = Object.values(Cache.crossArena.chooseCardMap);
  }
  /** Turns the free card. A press on another one before the answer would buy that. */
  private turn(place: number): void {
    // Any refusal counts as the free card being gone. Without the flag, leave would ask again at
    // each press and the window could never be closed.
    const refused: Refused = (code, text) => {
      this.isTooLate = true;
      Network.showErrorMsg(code, text);
    };
    lockWhile(this.view.list_rewardCards, () => choose(place, turnAll, refused));
  }
  /** Turns the free card if the player hasn't, then closes the window. */
  private leave(toModule: boolean): void {
    // The first press only turns the card and keeps the window open, so that the player sees what
    // came. The next one finds a stored place, or isTooLate after a refusal, and closes. Without
    // any cards the first press closes.
    if (!this.isTooLate && Cache.crossArena.chooseCardPos < 0 && !ArrayUtil.isEmpty(Cache.crossArena.chooseCardMap)) {
      this.turn(USUAL_CARD);
      return;
    }
    if (toModule && !ViewManager.isShow(ModuleType.CrossArena)) ViewManager.showView(ModuleType.CrossArena);
    this.close();
  }
}
