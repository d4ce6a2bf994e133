/*
 * Shows one boss at a time and leads into the battle against it. currIdx picks the row of the
 * table, and everything else on display follows from that row, the player's data and the VIP
 * level; updateBossInfo draws it after opening, turning or a net event. Rankings are fetched
 * separately, and their answers count only if the same boss is still shown. Once a second the
 * screen checks the opening hours and leaves when they are over. A challenge passes through the
 * checks in challenge and enter before the battle starts.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type CopyMagicFieldRow, copyMagicFieldTable } from '#core/tables/t_copy_magic_field';
import type { CopyMonsterRow } from '#core/tables/t_copy_monster';
import { monsterTable } from '#core/tables/t_monster';
import { Milliseconds } from '#core/time/units';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import type { SMagicFieldRankNode } from '#protocol/magicfield';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { feeOf, magicBossOf } from '#rules/copies/magicField';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { Main as Fields, MagicBossHurtRankItem as RankFields } from '#ui/fields/MagicBoss';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { lookOf } from '#widgets/cells/lookOf';

/**
 * Page names of c_rank by index; their number is also how many places are requested for the list.
 */
const PLACES = ['first', 'second', 'third'];
const SHOP = 6;
/** How full the life bar is while nothing is known about a boss. */
const UNKNOWN = 0.2;

/** One of the first three places, perhaps still free. */
export class MagicBossHurtRankItem extends ListRenderer<SMagicFieldRankNode | 1, RankFields> {
  /**
   * The value 1 marks a place that nobody holds yet. The index has to stay within PLACES.
   */
  override setData(node: SMagicFieldRankNode | 1, index = 0): void {
    super.setData(node);
    const { c_rank, c_player, txt_name, txt_hurt } = this.view;
    c_rank.selectedPage = PLACES[index]!;
    c_player.selectedPage = node === 1 ? 'empty' : 'player';
    // A free place has no player to read from, and its page is already chosen.
    if (node === 1) return;
    // Server 12 gives `[12服]` in front of the player's name.
    txt_name.text = `[${node.serverId}${Lang.get('服]')}${node.playerInfo.name}`;
    txt_hurt.text = `[${StringUtil.formatNumber(node.hurt)}${Lang.get('伤害]')}`;
  }
}

/** One boss at a time, with the players who dealt the most damage. */
export class MagicBossModule extends BaseModule<Fields> {
  /**
   * An index into the table, not the number of the boss, which is `type` in the row.
   */
  private currIdx = 0;

  constructor() {
    super(ModuleType.MagicBoss, PackNameEnum.MagicBoss);
  }
  private get magic(): CopyMagicFieldRow {
    return copyMagicFieldTable.all()[this.currIdx]!;
  }
  private get boss(): CopyMonsterRow | undefined {
    return CopyConfig.getMonsterCfg(this.magic.copyMonsterId);
  }
  /** How many diamonds today's next fights cost. */
  private get fee(): number {
    const { type } = this.magic;
    // Once something has been spent on this boss, no further fee is due. Until baseInfo arrives
    // the fee is worked out as if nothing had been paid.
    return Cache.magic.baseInfo?.spended[type] ? 0 : feeOf(this.magic, Cache.role.vipLevel);
  }

  override initOptUI(): void {
    this.loadBg('magicBg.jpg', 'magicBg');
    const { view } = this;
    view.btn_challenge.onClick(this, this.challenge);
    view.btn_left.onClick(this, () => this.turn(-1));
    view.btn_right.onClick(this, () => this.turn(1));
    view.btn_shop.onClick(this, () =>
      ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, { index: SHOP }),
    );
    view.checkBox.onClick(this, this.switchAuto);
    view.txt_look.on('click', this, () => {
      const copy = CopyConfig.getCfgByGroup(this.magic.copyGroup);
      if (copy) ViewManager.showView(null, PanelType.RewardViewWindow, copy.rewards);
    });
    view.txt_detail.on('click', this, this.openRanking);
    view.txt_reward.on('click', this, () =>
      ViewManager.showView(ModuleType.MagicBoss, PanelType.MagicBossRewardWindow, this.magic.type),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MagicBossInfoUpdate, this, this.updateBossInfo);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateBossInfo);
  }
  /** After a battle the same boss is shown again. */
  override updateAll(data?: unknown): void {
    // Without isBack the screen starts at the first boss.
    if (!(data as { isBack?: boolean } | null)?.isBack) this.currIdx = 0;
    this.updateBossInfo();
    // The hours can end while the screen is open, and this check notices it. onHide has to clear
    // it with the same caller and method.
    timer.loop(Milliseconds.second, this, this.checkOpen);
  }
  override onHide(): void {
    timer.clear(this, this.checkOpen);
    // The next updateBossInfo sets the picture again.
    this.view.bossHeroModel.destroy();
    super.onHide();
  }
  /**
   * A screen left open past closing time tells the player why and then goes back by itself.
   */
  private checkOpen(): void {
    if (Cache.magic.isOpen) return;
    notices.roll(Lang.get('每天12:00至23:30开启'));
    this.goBack();
  }
  /**
   * The button and the hourly end share this way out, which always finishes at the exploration
   * panel.
   */
  protected override goBack(): void {
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeExploreEntranceModule);
  }

  private updateBossInfo(): void {
    const { view, magic, boss } = this;
    const { type, vip, maxBlood, difficulty } = magic;
    const { baseInfo } = Cache.magic;
    // Entering a battle passes no boss along; the function registered in magicboss.ts reads this
    // field, so it has to follow every turn.
    Cache.magic.currMagicType = type;
    // turn checks only the upper end, so hiding this arrow at index 0 is what keeps currIdx from
    // falling to -1.
    view.btn_left.visible = this.currIdx > 0;
    view.btn_right.visible = !this.currIdx || !this.isLast;
    // Without a monster row the number and the arrows are set, and the rest is left alone.
    if (!boss) return;
    const hasVip = Cache.role.vipLevel >= vip;
    // The price waits for baseInfo, since only that tells whether the fee has been paid.
    view.txt_money.visible = !!baseInfo && this.fee > 0;
    const price = `${Lang.get('花费')}${HtmlUtil.color(this.fee, '#c15f00')}${HtmlUtil.addItemImg(magic.costItem)}`;
    view.txt_money.text = `${Lang.get('您非VIP')}${vip}${Lang.get('<br>挑战需')}${price}`;
    view.checkBox.visible = hasVip;
    view.checkBox.selected = !!baseInfo?.autoChallenge[type];
    view.checkBox.title = `${Lang.get('自动挑战vip')}${vip}${Lang.get('激活')}`;
    view.txt_boosName.text = boss.name;
    view.txt_difficulty.text = `${Lang.get('当前难度：')}${HtmlUtil.addColor(difficulty, Color.Color_12)}`;
    view.btn_challenge.title = `V${vip}${Lang.get('挑战')}`;
    view.bar_boss.max = maxBlood;
    // For a boss without an entry the bar is only a guess: a maxBlood of 1000 shows 200.
    view.bar_boss.value = baseInfo?.blood[type] || maxBlood * UNKNOWN;
    const copy = CopyConfig.getCfgByGroup(magic.copyGroup);
    view.rewardList.data = RewardUtil.parseToItemDatas(copy?.rewards ?? '');
    // The first monster stands for the boss: its hero supplies the skills and its look the
    // picture.
    const monsterId = boss.monstersList[0]?.id ?? 0;
    view.skillList.data = SkillConfig.getSkillInfos(
      HeroConfig.getById(monsterTable.get(monsterId)?.heroId ?? 0)?.skills,
    );
    view.bossHeroModel.picture = lookOf(monsterId).picture;
    // The ranking is requested only during the opening hours; outside them the list keeps what it
    // had.
    if (Cache.magic.isOpen)
      GameProxy.magic.getMagicFieldTypeRankInfo(type, PLACES.length, ({ rank }) => {
        // The answer may come after the player has turned or left, so it is compared with the boss
        // now shown. One ranked player gives a list of that node, 1 and 1, so there are three
        // places whatever the answer holds.
        if (this.isShow && type === this.magic.type) view.hurtList.data = PLACES.map((_place, i) => rank[i] ?? 1);
      });
  }
  private openRanking(): void {
    // Kept from before the request, to compare with the boss on display when the answer arrives.
    const { type } = this.magic;
    if (!Cache.magic.isOpen) return;
    GameProxy.magic.getMagicFieldTypeRankInfo(type, 0, ({ rank }) => {
      // whoever has turned to another boss meanwhile looks at that one
      if (this.isShow && type === this.magic.type)
        ViewManager.showView(ModuleType.MagicBoss, PanelType.MagicBossRankWindow, [rank, type]);
    });
  }
  private get isLast(): boolean {
    return this.currIdx === copyMagicFieldTable.all().length - 1;
  }
  private turn(step: number): void {
    // The right arrow is also visible on the first boss when that is the only one, so the end is
    // checked here too.
    if (step > 0 && this.isLast) return;
    // The neighbour is looked up by number while currIdx counts rows. The numbers therefore have
    // to rise by one in the order of the table: from 3, a step right looks for 4.
    const next = magicBossOf(this.magic.type + step);
    // Only the way right can be barred by the cross-server stage; turning left goes without this
    // check. If no neighbour is found, nothing is barred.
    if (step > 0 && next && !Cache.role.isOpenCrossServer(next.crossStage)) {
      notices.roll(Lang.get('跨服活动开启期间，才能挑战该boss'));
      return;
    }
    this.currIdx += step;
    this.updateBossInfo();
  }
  private switchAuto(): void {
    const { checkBox } = this.view;
    // if the server refuses, the box shows the old state again
    GameProxy.magic.setAutoChallenge(this.magic.type, checkBox.selected, (code, text) => {
      // The boss is read again at the time of the refusal. If the player has turned meanwhile, the
      // box gets the state of the boss it now belongs to.
      checkBox.selected = !!Cache.magic.baseInfo?.autoChallenge[this.magic.type];
      Network.showErrorMsg(code, text);
    });
  }

  /**
   * The checks run from the general to the particular: opening hours, a battle under way, then the
   * fee. Only a known fee leads to a question.
   */
  private challenge(): void {
    const { fee, magic } = this;
    // the screen may have stayed open over the end
    if (!Cache.magic.isOpen) {
      notices.roll(Lang.get('活动未开启'));
      return;
    }
    // no attempt can be bought while another boss is being fought
    if (Cache.copy.isInCopyByType(CopyType.MagicField, true)) return;
    // Without a fee there is nothing to confirm. Without baseInfo it isn't known whether one is
    // due, so no question is asked, and enter still compares the diamonds.
    if (!fee || !Cache.magic.baseInfo) {
      this.enter();
      return;
    }
    const price = `${fee}${ItemConfig.getCfg(magic.costItem)?.name ?? ''}`;
    ask(
      `${Lang.get('您未达到VIP')}${magic.vip}${Lang.get('，今日挑战此领域需花费<br>')}${price}${Lang.get('？')}`,
      () => this.enter(),
    );
  }
  /**
   * Fee and boss are read afresh, because time may have passed while the question was open.
   */
  private enter(): void {
    const { fee, boss } = this;
    // A fee of 0 skips the look at the diamonds. Nothing is deducted here.
    if (fee && !ItemUtil.isEnough(MoneyId.diamond, fee, true)) return;
    const copy = CopyConfig.getCfgByGroup(this.magic.copyGroup);
    // The boss's own map goes first; the map of the copy serves when there is no boss row or it
    // names none. Without a copy for the group nothing happens.
    if (copy) Cache.copy.enterCopy(copy.id, boss?.mapId ?? copy.mapId);
  }
}
