/*
 * Drives the main screen of the realms. The field type holds the realm on show; the arrows change
 * it, and showRealm then redraws everything that depends on it and asks the server for that
 * realm's ranking. Smaller methods redraw single parts, so that an event about entries, activity
 * or the skip box need not redraw the whole screen. The main button goes through openOrFight,
 * which either opens a realm for the guild or passes on to tryFight and fight. Nearly all state is
 * read afresh from the secureArea and guild caches.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { REALMS, stepOf } from '#rules/guild/realmStages';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { Main } from '#ui/fields/SecureAreaCopy';
import { countDown, stopCount } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { lookOf } from '#widgets/cells/lookOf';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { RealmState } from '../SecureAreaCopyCache';

/** The five realms, one at a time: the boss, the rewards, and the button to fight. */
export class SecureAreaCopyView extends BaseModule<Main> {
  /**
   * The realm on show, from 1 to REALMS. It need not be the realm that is open, which is why many
   * methods ask isOpened(type).
   */
  private type = 1;

  constructor() {
    super(ModuleType.SecureAreaCopy, PackNameEnum.SecureAreaCopy);
  }
  override initOptUI(): void {
    const { btnLeft, btnRight, btn_ok, addBtn, checkBox, txt_detail } = this.view;
    btnLeft.onClick(this, () => this.turn(-1));
    btnRight.onClick(this, () => this.turn(1));
    btn_ok.onClick(this, this.openOrFight);
    addBtn.onClick(this, this.buy);
    // The request asks for the opposite of the cached state, not of what the box shows. showJump
    // then sets the box from the cache, so the box ends up agreeing with the cache even though the
    // press itself may have toggled it.
    checkBox.onClick(this, () =>
      whenAnswered(
        () => GameProxy.secureArea.setGuildRealmJumpFightState(this.type, !Cache.secureArea.getFightState(this.type)),
        () => this.showJump(),
      ),
    );
    txt_detail.on('click', this, () =>
      ViewManager.showView(ModuleType.SecureAreaCopy, PanelType.SecureAreaCopyRankView),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.updateGuildReamCopyInfo, this, this.showRealm);
    this.addAutoNetEvent(NetEventName.updateGuildRealmStageRewardInfo, this, this.showRealm);
    // who leads may open a realm
    this.addAutoNetEvent(NetEventName.GuildPresidentUpdate, this, this.showRealm);
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, this.showEntries);
    this.addAutoNetEvent(NetEventName.GuildActivationUpdate, this, this.showActivity);
    // a new week begins without any
    this.addAutoNetEvent(NetEventName.MyGuildInfoUpdate, this, this.showActivity);
    this.addAutoNetEvent(NetEventName.updateGuildRealmCopyLayerInfo, this, this.showBest);
    this.addAutoNetEvent(NetEventName.updateGuildFightState, this, this.showJump);
  }
  override updateAll(): void {
    // Each update returns to the realm that can be entered. This comes first, because the methods
    // below read the type.
    this.type = Cache.secureArea.getCanEnterCopyType();
    this.showRealm();
    this.showActivity();
    this.showBest();
  }
  private turn(by: number): void {
    // The range is not checked here. It is kept by showRealm, which hides the left arrow at realm
    // 1 and the right one at the last realm.
    this.type += by;
    this.showRealm();
  }

  private showRealm(): void {
    const { view, type } = this;
    const { secureArea } = Cache;
    view.btnLeft.visible = type > 1;
    view.btnRight.visible = type < REALMS;
    // The dot on an arrow tells about the neighbouring realm, not the one on show. At either end
    // that neighbour does not exist, but the arrow is hidden there.
    RedTipUtil.setCompRedTip(view.btnLeft, Number(secureArea.isRedByType(type - 1)));
    RedTipUtil.setCompRedTip(view.btnRight, Number(secureArea.isRedByType(type + 1)));
    view.copyBg.url = URLManager.getImgUrl(`bg_${type}.jpg`, PackNameEnum.SecureAreaCopy);
    view.titleBg.url = URLManager.getImgUrl(`title_${type}.png`, PackNameEnum.SecureAreaCopy);
    const row = secureArea.rowOf(type);
    // Without a row for the realm, the rewards, the boss and the life bar keep what they showed
    // before; the parts after this block are still updated.
    if (row) {
      view.baseList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
      view.dailyRewardList.data = [
        ...RewardUtil.parseConsumeToItemDatas(row.guildRandom).map((item) => ({ item, isRandom: true })),
        ...RewardUtil.parseConsumeToItemDatas(row.guildFixed).map((item) => ({ item, isRandom: false })),
      ];
      // The chests need the realm as well as their stage, so it is set before the data that fills
      // the cells.
      view.rewardBoxList.extData = type;
      view.rewardBoxList.data = secureArea.stagesOf(type);
      const blood = secureArea.bloodOf(type);
      // Rounded down, so 100% appears only at full life: 999 of 1000 gives 99%. A boss that is
      // barely alive can therefore show 0%.
      const percent = Math.floor((blood * 100) / row.maxBlood);
      view.bossLift.max = row.maxBlood;
      view.bossLift.value = blood;
      view.bossLiftTx.text = `${percent}%`;
      // A mark is shown while the life is at or above it. At 45% the marks 0 and 30 are visible
      // and 60 is hidden; at 29% only the mark 0 is left.
      for (const at of [0, 30, 60] as const) view[`point_${at}`].visible = percent >= at;
      const { step, number } = stepOf(row);
      view.LevelTx.text = Lang.get(step);
      view.LevelNum.text = String(number);
      this.showBoss(row.groupId, row.skillsList);
    }
    this.showEntries();
    this.showJump();
    this.showTime();
    // Asked on each redraw, so that the ranking follows the realm on show. The event for the layer
    // info is bound to showBest and not to this method.
    GameProxy.secureArea.getGuildRealmCopyCurrentRankInfo(type);
  }
  private showBoss(group: number, extra: readonly number[]): void {
    const { view, type } = this;
    // The first monster of the group stands for the boss. A missing group or an empty list gives
    // monster 0 with star 1 and level 1.
    const [{ id: monster = 0, star = 1, level = 1 } = {}] = copyMonsterTable.get(group)?.monstersList ?? [];
    const { name, picture } = lookOf(monster);
    view.LevelName.text = name;
    view.heroModel.picture = picture;
    // The answer may come after the screen is closed or another realm is chosen. The constant type
    // is the realm at the time of asking and this.type the present one, so an answer for realm 2
    // is dropped once realm 3 is on show.
    const told = (_attributes: unknown, skills: readonly number[]): void => {
      // The monster's own skills come first, then those the realm's row adds.
      if (this.isShow && this.type === type) view.bossSkillList.data = [...skills, ...extra];
    };
    GameProxy.player.getMonsterInfo(monster, star, level, told);
  }
  private showTime(): void {
    const { btn_ok, EndTime } = this.view;
    const { secureArea } = Cache;
    const state = secureArea.getCopyState();
    const isHere = secureArea.isOpened(this.type);
    // An earlier countdown would go on writing into the same text, so it is stopped before any
    // branch is chosen, including those that start no new one.
    stopCount(EndTime);
    const count = (text: string, end: number): void =>
      countDown(
        EndTime,
        end,
        (left) => {
          EndTime.text = text + DateUtil.formatTime(left);
        },
        () => this.showRealm(),
      );
    // Stays when the realms are closed or another realm is the open one; the two branches with a
    // countdown write over it. When a countdown ends, showRealm runs again and picks the texts for
    // the new state.
    EndTime.text = Lang.get('入侵时间尚未开启');
    if (state === RealmState.Closed) btn_ok.title = Lang.get(secureArea.canLead ? '开启挑战' : '未开启挑战');
    else if (state === RealmState.Cooling) {
      btn_ok.title = Lang.get('冷却中');
      count('冷却时间倒计时:', secureArea.coolsUntil);
    } else if (isHere) {
      // With life left the title offers a fight, and with none a chase of the beaten boss.
      // tryFight makes the same distinction.
      btn_ok.title = Lang.get(secureArea.guildRealmCopyInfo?.blood ? '开始挑战' : '追击');
      count('入侵时间倒计时:', secureArea.opensUntil);
    } else btn_ok.title = Lang.get('不可开启');
  }
  private showEntries(): void {
    this.view.challengeNum.text = `${Lang.get('剩余挑战次数：')}${Cache.secureArea.entries}${Lang.get('次')}`;
    this.showDot();
  }
  /**
   * Called from both showEntries and showActivity, so the dot follows changes of either.
   */
  private showDot(): void {
    RedTipUtil.setCompRedTip(this.view.btn_ok, Number(Cache.secureArea.getIsCanEnter(this.type)));
  }
  private showActivity(): void {
    const { activeNum, guildActiveNum } = this.view;
    const { activityNeeded } = Cache.secureArea;
    const activity = Cache.guild.myGuildInfo?.activity ?? 0;
    activeNum.text = `${Lang.get('开启活跃度:')}${activityNeeded}`;
    guildActiveNum.text = String(activity);
    // Reaching the needed amount exactly is enough, as in openOrFight, which refuses only a
    // smaller one.
    guildActiveNum.color = activity >= activityNeeded ? Color.Color_1 : Color.Color_16;
    this.showDot();
  }
  private showBest(): void {
    // The data are just places. SecureAreaRankCell looks up the player for each place in the
    // cache, so setting the list again is what makes the cells read the new ranking.
    this.view.rankList.data = [1, 2, 3];
  }
  /** The box for skipping battles is shown once the player has fought the boss, since only then it can be repeated. */
  private showJump(): void {
    const { secureArea } = Cache;
    const isUnseen = secureArea.getFightState(this.type);
    // playerHurt belongs to the open realm, so it says nothing about the realm on show unless the
    // two are the same.
    const hasHurt = secureArea.isOpened(this.type) && (secureArea.guildRealmCopyInfo?.playerHurt ?? 0) > 0;
    // A box that is already ticked stays visible even without damage in the present realm, so that
    // it can be unticked.
    this.view.checkBox.visible = isUnseen || hasHurt;
    this.view.checkBox.selected = isUnseen;
  }

  private openOrFight(): void {
    const { secureArea, guild } = Cache;
    // Kept for the question below: the realm opened is the one that was on show when the button
    // was pressed.
    const { type } = this;
    // The first reason that applies is the one told: cooling, then the lack of the right to open,
    // then too little activity. An open realm goes to tryFight, which has checks of its own.
    if (secureArea.getCopyState() === RealmState.Cooling) notices.roll(Lang.get('冷却中'));
    else if (secureArea.getCopyState() === RealmState.Open) this.tryFight();
    else if (!secureArea.canLead) notices.roll(Lang.get('只有议会长，参议员可开启挑战！'));
    else if ((guild.myGuildInfo?.activity ?? 0) < secureArea.activityNeeded) notices.roll(Lang.get('联盟活跃度不足'));
    // the whole guild fights there for a day, and then has to wait for another one
    else
      ask(Lang.get('开启后，全联盟要等它结束并冷却完，才能换别的秘境。确定开启这个秘境吗？'), () =>
        GameProxy.secureArea.openGuildRealmCopy(type, () => notices.roll(Lang.get('副本开启成功'))),
      );
  }
  private tryFight(): void {
    const { secureArea } = Cache;
    const { blood = 0, playerHurt = 0 } = secureArea.guildRealmCopyInfo ?? {};
    if (secureArea.entries <= 0) notices.roll(Lang.get('进入副本次数不足！'));
    else if (!secureArea.isOpened(this.type)) notices.roll(Lang.get('正在进行其他秘境副本BOSS'));
    else if (blood > 0 || !this.view.checkBox.selected) this.fight();
    else {
      const hurt = HtmlUtil.color(String(playerHurt), Color.Color_12);
      ask(`${Lang.get('确定按照上次挑战的伤害量')}${hurt}${Lang.get('追击一次吗？')}`, () => this.fight());
    }
  }
  private fight(): void {
    const { secureArea, copy: copies } = Cache;
    const row = secureArea.rowOf(this.type);
    const { copy } = secureArea;
    // SecureAreaCopyRankView reads this to choose the layer whose rewards it lists. It is set even
    // if the battle is then not entered.
    secureArea.currType = this.type;
    if (!row || copies.isInCopyByType(copy.type, true)) return;
    // One box decides both options: ticked, the formation screen is left out and the battle runs
    // in the background; unticked, it is the other way round.
    const isUnseen = this.view.checkBox.selected;
    // The map comes from the realm's monster group, and from the copy itself if the group has
    // none.
    copies.enterCopy(copy.id, CopyConfig.getMapId(row.groupId) ?? copy.mapId, null, {
      showFormat: !isUnseen,
      backgrond: isUnseen,
    });
  }
  private buy(): void {
    const { copy } = Cache.secureArea;
    const state = Cache.secureArea.getCopyState();
    // Entries can be bought only while a realm is open, one at a time; the other two states just
    // tell why not.
    if (state === RealmState.Closed) notices.roll(Lang.get('尚未开启副本挑战，无法添加次数'));
    else if (state === RealmState.Cooling) notices.roll(Lang.get('冷却中，无法购买次数'));
    else GameProxy.copy.buyCopyNum(copy, 1);
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Guild);
  }
}
