/*
 * Draws the guild's daily sign-in window: the ways to sign in, the chests opened by the guild's
 * shared activity with the bar beneath them, and the guild's level. The window turns two config
 * strings into list data once, and the cells work out their state from Cache.guild when they are
 * drawn. Presses send requests through GameProxy.guild and don't mark anything as signed or
 * claimed themselves. The change appears when a net event makes the window redraw the part
 * concerned.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { Color } from '#core/values/Color';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { readSignChests, readSignTiers, type SignChest, type SignTier, TIERS } from '#rules/guild/guildWork';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import { MoneyId } from '#rules/player/MoneyId';
import type {
  GuildSignRewardProgressBar as BarFields,
  GuildSignRewardItem as ChestFields,
  GuildSignViewUI as Fields,
  GuildSignCell as TierFields,
} from '#ui/fields/Guild';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { lockWhile } from '#ui/parts/lockWhile';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { ask } from '#ui/views/ask';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { LayerManager } from '#ui/views/LayerManager';
import { toRecharge } from '#widgets/toRecharge';

const GLOW = 'UI_czjmxz_01';
const SWING = 500;
/**
 * How far the box moves to each side of its rest position. The first stroke covers 6, each later
 * one 12, from one end to the other, in the same time.
 */
const HEIGHT = 6;
const RISING = 500;
/** Where the chests stand along the bar. */
const MARKS = [1000, 2000, 3000];
/**
 * Width of the bar's section before each mark, so it needs one entry for each of MARKS. The marks
 * end at 100, 277 and 455.
 */
const WIDTHS = [100, 177, 178];

/**
 * Closes this window before going to the recharge page.
 */
function recharge(): void {
  ViewManager.hideView(ModuleType.Guild, PanelType.GuildSign);
  toRecharge();
}

/** One of the ways to sign in. */
export class GuildSignCell extends ListRenderer<SignTier, TierFields> {
  override initOptUI(): void {
    this.view.btn_sign.clickSound = 'guild_sign';
    this.view.btn_sign.onClick(this, this.sign);
  }
  override setData(tier: SignTier): void {
    super.setData(tier);
    // The list may hand over no data; the cell then keeps what it showed before.
    if (!tier) return;
    const { view } = this;
    const { cost, gain, exp, type } = tier;
    const gains = ({ id, count }: typeof gain): string =>
      `${new ItemData(id).name}:${HtmlUtil.color(`+${count}`, Color.Color_15)}`;
    view.loader_tier.url = URLManager.getPkgResUrl(PackNameEnum.Guild, TIERS[type]!);
    view.txt_tierName.text = Lang.get(`${TIERS[type]}签到`);
    view.costItem.setData(new ItemData(cost.id, cost.count), 0, 0, false);
    view.personActivationTxt.text = gains(exp);
    view.giftTxt.text = gains(gain);
    this.showSigned();
  }
  /**
   * The window calls this by its name through callItemsFunc, so renaming it means changing that
   * string too. Only the way that was used gets the mark, while the buttons of all ways are
   * disabled once the player has signed in.
   */
  showSigned(): void {
    const { hasSign, myGuildInfo } = Cache.guild;
    const isOwn = hasSign && myGuildInfo?.signType === this.getData()!.type;
    this.view.hasSign.selectedPage = String(isOwn);
    this.view.btn_sign.enabled = !hasSign;
  }

  /**
   * Diamonds are spent only after a confirmation, other costs at once. The balance is checked
   * inside go, so it is looked up after the player has answered and not when the question appears.
   */
  private sign(): void {
    const { type, cost, gain, exp, activity } = this.getData()!;
    const isInDiamonds = cost.id === MoneyId.diamond;
    const go = (): void => {
      if (!ItemUtil.isEnough(cost.id, cost.count)) {
        notices.roll(Lang.get(isInDiamonds ? '钻石不足' : '金币不足'));
        if (isInDiamonds) ask(Lang.get('您的钻石不足，是否前往充值？'), recharge);
        else showSources(cost.id);
        return;
      }
      // Stored before the request goes out, so the amounts are already in the cache when the
      // answer arrives.
      Cache.guild.signRewardNum = { exp: exp.count, contr: gain.count, selfActive: activity };
      GameProxy.guild.sign(type);
    };
    if (isInDiamonds) ask(Lang.get('是否消耗钻石{0}进行签到？', cost.count), go);
    else go();
  }
}

/**
 * These are also the page names of the c_get controller, so both must change together.
 */
type ChestState = 'notMeet' | 'hasGet' | 'canGet';
/**
 * Reaching the need exactly is enough: with an activity of 2000, a chest that needs 2000 can be
 * claimed and one that needs 3000 is notMeet. Without guild info the activity counts as 0.
 */
const stateOf = ({ need }: SignChest): ChestState => {
  if (need > (Cache.guild.myGuildInfo?.signActivity ?? 0)) return 'notMeet';
  return Cache.guild.isGetSignReward(need) ? 'hasGet' : 'canGet';
};

/** A chest that is opened by all members' sign-ins together. It swings when it can be claimed. */
export class GuildSignRewardItem extends ListRenderer<SignChest, ChestFields> {
  /**
   * The y of the icon before it first moved; each stroke is measured from here.
   */
  private rest?: number;
  private swings = false;

  override setData(chest: SignChest): void {
    super.setData(chest);
    if (!chest) return;
    const state = stateOf(chest);
    this.title = String(chest.need);
    this.view.c_get.selectedPage = state;
    this.swing(state === 'canGet');
  }
  private swing(swings: boolean): void {
    const box = this.getChild<GObject>('icon')!;
    // Taken only once. A later setData may come in the middle of a stroke, and reading y again
    // would shift the rest position.
    this.rest ??= box.y;
    // A redraw with an unchanged state stops here, otherwise every redraw would start a second
    // chain of strokes.
    if (swings === this.swings) return;
    this.swings = swings;
    if (swings) this.move(-1);
  }
  /**
   * Moves the box one stroke and calls itself with the other direction when that ends. Once the
   * chest may no longer swing, or has left the stage, the next call brings the box back to rest
   * and the chain ends.
   */
  private move(way: number): void {
    const box = this.getChild<GObject>('icon')!;
    const isOn = this.swings && this.onStage;
    // Clearing the flag lets a later setData start the swinging again after the chest was off the
    // stage.
    if (!isOn) this.swings = false;
    Tween.to(box, { y: this.rest! + (isOn ? way * HEIGHT : 0) }, SWING, 'linear', () => isOn && this.move(-way));
  }
  /**
   * Asks for the reward only if it can be claimed now; a chest that isn't reached yet shows its
   * contents instead.
   */
  open(): void {
    const chest = this.getData()!;
    const state = stateOf(chest);
    if (state === 'canGet') GameProxy.guild.getSignGift(chest.need);
    else if (state === 'hasGet') notices.roll(Lang.get('已领取'));
    else
      Alert.show(
        {
          alertStr: Lang.get('当前签到活跃度奖励'),
          itemDatas: chest.rewards.map(({ id, count }) => new ItemData(id, count)),
        },
        { btnTypes: [AlertType.YES], isPopup: true },
      );
  }
}

/** The bar under the chests; between two chests it grows evenly. */
export class GuildSignRewardProgressBar extends BaseComponent<BarFields> {
  /**
   * Finds the section that the value lies in and adds its share to the widths before it. For 1500
   * the section is 1, from is 1000 and before is 100, so the mask is 100 + 0.5 * 177 = 188.5 wide.
   * A value on a mark still belongs to the section that ends there.
   */
  set value(value: number) {
    const found = MARKS.findIndex((each) => value <= each);
    // Above the last mark findIndex gives -1, and the last section is used.
    const section = found < 0 ? MARKS.length - 1 : found;
    const from = MARKS[section - 1] ?? 0;
    const before = WIDTHS.slice(0, section).reduce((sum, width) => sum + width, 0);
    const { com_bar } = this.view;
    com_bar.mask.width = before + ((value - from) / (MARKS[section]! - from)) * WIDTHS[section]!;
    com_bar.mask.visible = value > 0;
    this.title = String(value);
  }
}

/** The daily sign-in, the chests, and the guild's progress. */
export class GuildSignView extends BaseWindow<Fields> {
  /**
   * The level drawn last; undefined means that there is nothing to compare with yet.
   */
  private lastLevel?: number;

  constructor() {
    super(PackNameEnum.Guild, 'GuildSignViewUI', null, LayerManager.UI_Special2);
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { list_tiers, list_chests, btn_desc } = this.view;
    list_tiers.data = readSignTiers(ConstConfig.getStr('GuildSign'));
    list_chests.data = readSignChests(ConstConfig.getStr('GuildSignRewards'));
    list_chests.on('clickItem', this, (chest: GuildSignRewardItem) => lockWhile(chest, () => chest.open()));
    btn_desc.onClick(this, () => openHelp(ModuleType.Guild, PanelType.GuildSign));
  }
  override addListenerOnShow(): void {
    // after midnight or a reconnect the page is drawn anew
    this.addAutoNetEvent(NetEventName.MyGuildInfoUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.GuildSignRewardGetUpdate, this, this.showChests);
    this.addAutoNetEvent(NetEventName.GuildSignActivationUpdate, this, this.showChests);
    this.addAutoNetEvent(NetEventName.GuildLvUpdate, this, this.showLevel);
    this.addAutoNetEvent(NetEventName.MyGuildSignInfoUpdate, this, this.showTiers);
  }
  override updateAll(): void {
    // Forgetting the level keeps a full redraw from playing the level-up picture.
    this.lastLevel = undefined;
    this.rest();
    this.showLevel();
    this.showTiers();
    this.showChests();
  }
  private showTiers(): void {
    this.view.list_tiers.callItemsFunc('showSigned');
  }
  private showChests(): void {
    const { list_chests, bar_reward, todayNum } = this.view;
    const activity = Cache.guild.myGuildInfo?.signActivity ?? 0;
    // The items must hold their current data before the loop below reads it.
    list_chests.redraw();
    for (const item of list_chests.children as GuildSignRewardItem[]) {
      // Removed from each item first, so a repeated update doesn't add a second glow and a claimed
      // chest loses its own.
      this.ui3dEffect.removeEffect3d(GLOW, item);
      if (stateOf(item.getData()!) === 'canGet') this.ui3dEffect.addEffect3d(GLOW, item, 0, 0, -20);
    }
    bar_reward.value = activity;
    todayNum.text = String(activity);
  }

  private showLevel(): void {
    const { view } = this;
    const { level = 0, exp = 0 } = Cache.guild.myGuildInfo ?? {};
    const row = guildUpgradeTable.get(level);
    // There is no row after the highest level, which is how the top is recognised.
    const next = guildUpgradeTable.get(level + 1);
    for (const text of [view.guildLvTxt, view.lvTxt]) text.setVar('lv', level);
    view.lvIconLoader.url = GuildUtil.getGuildLevelImgUrl(level);
    view.curMemberTxt.text = String(row?.maxMembers ?? 0);
    view.curSenatorTxt.text = String(row?.senators ?? 0);
    view.c_max.selectedPage = next ? 'belowTop' : 'topLevel';
    if (row && next) {
      // A number is coloured only if the next level raises it: 30 to 35 is coloured, 5 to 5 stays
      // white.
      const grown = (now: number, then: number): string => (then > now ? Color.Color_12 : Color.White);
      view.nextMemberTxt.text = String(next.maxMembers);
      view.nextMemberTxt.color = grown(row.maxMembers, next.maxMembers);
      view.nextSenatorTxt.text = String(next.senators);
      view.nextSenatorTxt.color = grown(row.senators, next.senators);
      view.openFunTxt.text = next.openList[0]?.words ?? '';
      if (this.lastLevel !== undefined && this.lastLevel !== level) this.rise();
    }
    // Set only after the comparison above, which needs the former level.
    this.lastLevel = level;
    view.progressTxt.text = `${exp}/${row?.exp ?? 0}`;
    view.activationProgress.max = row?.exp ?? 0;
    view.activationProgress.value = exp;
  }
  private rise(): void {
    this.view.levelUpImg.visible = true;
    this.view.c_levelUp.selectedIndex = 1;
    // Hides the picture again through rest, which updateAll also uses to clear one that is still
    // showing.
    timer.once(RISING, this, this.rest);
  }
  private rest(): void {
    this.view.levelUpImg.visible = false;
    this.view.c_levelUp.selectedIndex = 0;
  }
}
