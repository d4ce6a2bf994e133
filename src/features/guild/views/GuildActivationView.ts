/*
 * Shows the player's activity in the guild: the missions that raise it, the level reached with its
 * attributes for heroes, and the gift of the next level. updateAll draws everything, and later
 * each event redraws its own part from Cache.guild. showOwn compares the level with the one it
 * drew last and on a change starts a rising text, which passes through a queue run by a timer.
 * Hiding the window or drawing it anew empties that queue.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { guildActivityTable } from '#core/tables/t_guild_activity';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { haloLevel } from '#rules/guild/guildWork';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { GuildActivationCell as CellFields, GuildActivationViewUI as Fields } from '#ui/fields/Guild';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { goToWhere } from '#widgets/goToWhere';

/**
 * The value of `period` that is labelled as daily; others are labelled weekly.
 */
const DAILY = 2;
/**
 * Milliseconds from the start of one rising text to the next.
 */
const RISING = 500;
/**
 * Milliseconds that have to pass between two taps on the gift button.
 */
const GIFT_PAUSE = 500;

/**
 * Halos count from 1 but their pictures from 0: halo 1 is huoyue0.png.
 */
export const haloPicture = (halo: number): string => URLManager.getImgUrl(`huoyue${halo - 1}.png`, PackNameEnum.Guild);

/** The missions in the list; of a series only the last step. */
const missions = (): MissionRow[] => {
  const rows = missionTable.where({ type: MissionType.Guild });
  // Relies on the steps of a series standing next to each other in the table, in order. With three
  // rows of one series, the first two are followed by the same series and drop out, and the third
  // stays. Rows without a series all stay.
  return rows.filter(({ series }, i) => !series || rows[i + 1]?.series !== series);
};
/** Finished missions leave the player's list; those for higher levels aren't in it yet. */
const isDone = (id: number): boolean => {
  // A mission still in the list is done only once it is Committed. For one that isn't there, a met
  // condition means it has already been completed.
  const status = Cache.mission.getMissionById(id)?.status;
  return status === undefined ? MissionUtil.checkCondition(id) : status === MissionStatus.Committed;
};

/** A mission of the guild, or a series of them. */
export class GuildActivationCell extends ListRenderer<MissionRow, CellFields> {
  override initOptUI(): void {
    this.view.gotoBtn.onClick(this, () => goToWhere(this.getData()!.id));
  }
  override setData(row: MissionRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const steps = row.series ? row.step : 1;
    // The steps of a series need consecutive ids, as the row holds only the last. For id 103 with
    // 3 steps, 101, 102 and 103 are tried; if 101 is done and 102 isn't, the index is 1, which is
    // also the number of steps done, shown as 1/3. With none open the result is -1 and all steps
    // count.
    const firstOpen = Array.from({ length: steps }, (_, i) => row.id - steps + 1 + i).findIndex((id) => !isDone(id));
    const done = firstOpen < 0 ? steps : firstOpen;
    const isFinished = done === steps;
    view.c_state.selectedPage = isFinished ? 'finished' : 'unfinished';
    view.loader_status.url = URLManager.getImgUrl(isFinished ? 'finish.png' : 'unfinished.png', PackNameEnum.Guild);
    view.taskDesTxt.text = `[${Lang.get(row.period === DAILY ? '日常' : '周常')}]${row.text}`;
    view.progressTxt.text = `${done}/${steps}`;
    view.taskProgress.max = steps;
    view.taskProgress.value = done;
    view.activationText.setVar('num', row.extend);
  }
}

/** The player's activity in the guild: its levels strengthen heroes and bring gifts, and missions raise it. */
export class GuildActivationView extends BaseWindow<Fields> {
  /**
   * Undefined until the level has been drawn once, so opening the window doesn't pass for a rise.
   */
  private lastLevel?: number;
  /**
   * Texts waiting for the one on screen to finish.
   */
  private rises: string[] = [];
  private isRising = false;
  /**
   * Infinitely long ago, so the first tap is never too soon.
   */
  private lastGift = Number.NEGATIVE_INFINITY;

  constructor() {
    super(PackNameEnum.Guild, 'GuildActivationViewUI');
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { activationList, lvIconBtn, getBtn } = this.view;
    this.englishTitle = 'ALLIANCE ACTIVE';
    activationList.animateType = ListAnimation.FadeIn;
    activationList.animateAlphaOneByOneShowDelayTime = 90;
    // The choice of missions is fixed, so it is made once; updateAll only redraws the rows.
    activationList.data = missions();
    lvIconBtn.onClick(this, () => ViewManager.showView(ModuleType.Guild, PanelType.GuildChoiceHalo));
    getBtn.onClick(this, this.takeGift);
  }
  override addListenerOnShow(): void {
    // after midnight or a reconnect the page is drawn anew
    this.addAutoNetEvent(NetEventName.MyGuildInfoUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.GuildActivationUpdate, this, this.showGuild);
    this.addAutoNetEvent(NetEventName.MyGuildActivationUpdate, this, () => this.showOwn());
    this.addAutoNetEvent(NetEventName.GuildChoiceHaloUpdate, this, () => this.showOwn());
    this.addAutoNetEvent(NetEventName.MyActivationLvRewardUpdate, this, this.showGift);
  }
  override updateAll(): void {
    const { activationList } = this.view;
    // Forgotten before showOwn runs: a level that changed while the window was hidden is then
    // drawn without a rising text.
    this.lastLevel = undefined;
    this.calm();
    this.showGuild();
    this.showOwn();
    this.showGift();
    activationList.redraw();
    activationList.scrollToView(0);
    activationList.doAnimateShow();
  }
  private showGuild(): void {
    this.view.activationNumTxt.setVar('num', Cache.guild.myGuildInfo?.activity ?? 0);
  }

  private showOwn(): void {
    const { view } = this;
    const { myGuildInfo, myHaloIndex: halo } = Cache.guild;
    const { playerActivity = 0, playerActivityLevel: level = 0 } = myGuildInfo ?? {};
    const row = guildActivityTable.get(level);
    const next = guildActivityTable.get(level + 1);
    view.lvTitleTxt.setVar('lv', level);
    view.lvTxt.setVar('lv', level);
    // Only an index of 0 together with a known guild asks for the first halo, and without a
    // notice; a missing index asks for nothing. In both cases the icon stays, as there is no
    // picture below halo 1.
    if (halo === 0 && myGuildInfo) GameProxy.guild.setHaloIndex(1, false);
    if (halo) view.lvIconBtn.icon = haloPicture(halo);
    view.progressTxt.text = `${playerActivity}/${row?.points ?? 0}`;
    view.activationProgress.max = row?.points ?? 0;
    view.activationProgress.value = playerActivity;
    const names = [view.attrName0, view.attrName1];
    const values = [view.attrValue0, view.attrValue1];
    const nexts = [view.attrNextValue0, view.attrNextValue1];
    // At the highest level there is no next row, so an empty list stands in for its attributes.
    const infos = row ? AttrUtil.parseByAttributesWithNext(row.attributes, next?.attributes ?? []) : [];
    // The window has room for two attributes; further ones aren't shown.
    for (const [i, info] of infos.slice(0, 2).entries()) {
      names[i]!.text = info.name;
      values[i]!.text = info.attrValue;
      nexts[i]!.text = info.textOf(info.nextValue);
    }
    if (next && this.lastLevel !== undefined && level !== this.lastLevel) this.levelChanged(level, infos, halo ?? 0);
    this.lastLevel = level;
  }
  /** At some levels a better halo is put on automatically. */
  private levelChanged(level: number, gains: readonly AttrInfo[], halo: number): void {
    // One line for each attribute, all rising together as a single text.
    this.rise(gains.map((info) => `+${info.textOf(info.addValue)}`).join('\n'));
    // A new level can turn the button from preview to taking. The halo then moves up by one at
    // most: with halo 2 on, halo 3 is asked for once its level is reached. Where haloLevel gives
    // nothing, infinity keeps the condition false.
    this.showGift();
    if (halo && level >= (haloLevel(halo + 1) ?? Number.POSITIVE_INFINITY))
      GameProxy.guild.setHaloIndex(halo + 1, false);
  }
  private rise(text: string): void {
    const { flowTxt, levelUpImg, flowCtrl } = this.view;
    // One text at a time: a rise during another one waits, and risen picks it up.
    if (this.isRising) {
      this.rises.push(text);
      return;
    }
    this.isRising = true;
    flowTxt.text = text;
    flowTxt.visible = levelUpImg.visible = true;
    flowCtrl.selectedPage = 'begin';
    timer.once(RISING, this, this.risen);
  }
  private risen(): void {
    // Taken out first, because calm empties the queue. With b and c waiting, calm ends the current
    // text, b starts and c is put back. calm also has to come before rise, which would otherwise
    // just queue b again.
    const rises = this.rises.splice(0);
    this.calm();
    const [next, ...others] = rises;
    if (next === undefined) return;
    this.rise(next);
    this.rises = others;
  }
  private calm(): void {
    const { flowTxt, levelUpImg, flowCtrl } = this.view;
    // Without this a timer still running would cut short a text started later.
    timer.clear(this, this.risen);
    this.rises = [];
    this.isRising = false;
    flowCtrl.selectedPage = 'reverse';
    flowTxt.visible = levelUpImg.visible = false;
  }

  private showGift(): void {
    const { getBtn, canGetLvTxt, getGiftLvTxt, giftList } = this.view;
    const taken = Cache.guild.activationGiftMaxGetLv;
    // Gifts are taken in order, so nothing is left once the highest one taken equals the level.
    // Taken 3 at level 3 previews gift 4; at level 5 the same gift can be taken.
    const isNone = taken === (Cache.guild.myGuildInfo?.playerActivityLevel ?? 0);
    const next = guildActivityTable.get(taken + 1);
    // After the last gift there is no next row, and the last one taken stays on show.
    const row = next ?? guildActivityTable.get(taken);
    getBtn.title = Lang.get(isNone ? '预览' : '领取');
    canGetLvTxt.color = isNone ? Color.Color_16 : Color.Color_12;
    canGetLvTxt.visible = !!next;
    for (const text of [canGetLvTxt, getGiftLvTxt]) text.setVar('lv', row?.level ?? 0);
    giftList.data = RewardUtil.parseConsumeToItemDatas(row?.gift);
  }
  private takeGift(): void {
    const now = performance.now();
    const isSoon = now - this.lastGift < GIFT_PAUSE;
    // Noted for ignored taps too, so tapping on keeps the button blocked: of taps at 0, 400 and
    // 800 ms only the first counts.
    this.lastGift = now;
    if (isSoon) return;
    // Asks for one gift at a time, the one after the highest taken: with 3 taken at level 5 that
    // is 4, and 5 needs another tap.
    const { activationGiftMaxGetLv: taken, myGuildInfo } = Cache.guild;
    if (taken === myGuildInfo?.playerActivityLevel)
      ViewManager.showView(ModuleType.Guild, PanelType.GuildActivationGift);
    else GameProxy.guild.getActivationGift(taken + 1);
  }
  override onHide(): void {
    // Stops the timer and drops waiting texts, so none of them appears at the next opening.
    this.calm();
    super.onHide();
  }
}
