/*
 * Shows the skills of one career at a time and lets the player learn the next level or open the
 * reset window. The chosen tab sets `career`, while `level` and `next` are read from the cache on
 * each use, so the page follows from that field and the cached levels. `refresh` draws everything
 * and ends in `showCost`, which also runs alone when money changes. A successful request brings a
 * notice and short effects; the redraw itself waits for the event that announces the new levels.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GuildSkillRow } from '#core/tables/t_guild_skill';
import type { GComponent } from '#engine/interface/GComponent';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { CAREERS, getSkillNameByCareer, skillRow, TIER } from '#rules/guild/guildSkills';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { Main as Fields } from '#ui/fields/GuildSkill';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { BoxList } from '#widgets/cells/listCells';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { TAB_DOTS } from '../tabDots';

const SKILL_MONEY = 110120001;
/**
 * Only printed in the title as the total; the real end is reached where `skillRow` finds no
 * further row.
 */
const TIERS = 40;
const NEXT = 'UI_ghjn';
const LEARNED = ['UI_ghjn_01', 'UI_ghjn_03'];
const PRESSED = 'UI_ghjn_02';
const SHINING = 1500;

/** The guild skills: one tab for each of four careers, learned level by level. */
export class GuildSkillModule extends BaseWindow<Fields> {
  private career = CAREERS[0]!;
  private icons!: BoxList<GuildSkillRow>;

  constructor() {
    super(PackNameEnum.GuildSkill, 'Main', ModuleType.GuildSkill);
  }
  override initOptUI(): void {
    const { view } = this;
    this.title = Lang.get('联盟技能');
    this.englishTitle = 'THE UNION SKILLS';
    view.loader_bg.url = URLManager.getImgUrl('GuildSkillBg.jpg', PackNameEnum.GuildSkill);
    view.moneyImg.url = new ItemData(SKILL_MONEY).getIconRes();
    this.icons = new BoxList(view.box);
    view.guildSkillTypeList.data = CAREERS;
    view.guildSkillTypeList.on('clickItem', this, () => {
      this.career = view.guildSkillTypeList.selectedData as number;
      this.refresh();
    });
    view.resetTxt.on('click', this, this.reset);
    view.btn_use.onClick(this, this.learn);
    view.btn_desc.onClick(this, () => openHelp(ModuleType.GuildSkill));
    // Dots are attached by position, so the list must already hold its cells, in the order of
    // `CAREERS`; that is why its data is set further up.
    for (const [i, career] of CAREERS.entries())
      redDots.attach(TAB_DOTS[career]!, view.guildSkillTypeList.getChildAt(i) as GComponent);
    this.ui3dEffect.addEffect3d('UI_bjsjl', view.box, 0, 0, -40, true);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GuildSkillInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.GuildLvUpdate, this, this.refresh);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCost);
  }
  /** `career` is the tab to open, for instance from a hero's page. */
  override updateAll(career?: unknown): void {
    // A missing or unknown career opens the first tab: undefined becomes NaN, `indexOf` gives -1,
    // and the maximum turns that into 0.
    this.view.guildSkillTypeList.selectedIndex = Math.max(0, CAREERS.indexOf(Number(career)));
  }

  private get level(): number {
    return Cache.guildSkill.levelOf(this.career);
  }
  private get next(): GuildSkillRow | undefined {
    return skillRow(this.career, this.level + 1);
  }
  /** The attributes that a level adds to those of the level before. */
  private gainsOf(level: number, career = this.career): AttrInfo[] {
    // A level without a row counts as having no attributes, so the first level is measured against
    // nothing. `career` can be passed in because the tab may have changed by the time a learned
    // level is reported.
    const [before, now] = [level - 1, level].map((each) => skillRow(career, each)?.attributes ?? []);
    return AttrUtil.parseByAttributesWithNext(before!, now!);
  }
  private refresh(): void {
    const { view, career, level, next } = this;
    // Counts the learned levels within the group on show and is also the index of the next cell.
    // At level 8 with groups of six it is 2: two connecting lines are visible and the effect sits
    // on the third cell.
    const place = level % TIER;
    this.icons.data = Cache.guildSkill.getGuildSkillCfgByCareer(career);
    view.c_max.selectedPage = next ? 'no' : 'yes';
    // Removed before it is added so that it doesn't stay on the previous cell; at the highest
    // level it is just removed.
    this.ui3dEffect.removeEffect3d(NEXT);
    if (next) this.ui3dEffect.addEffect3d(NEXT, view.box.getChildAt(place)!, 0, -5, -15);
    view.attrList1.extData = !next;
    view.attrList1.data = this.gainsOf(level + 1);
    // The tier follows the next level, to match the group of icons: level 6 gives ceil(7 / 6) = 2.
    // At the highest level there is no next one, so the level itself counts, and 240 gives 40
    // instead of 41.
    const tier = Math.ceil((next ? level + 1 : level) / TIER);
    const head = `${getSkillNameByCareer(career)}${tier}${Lang.get('重天')}`;
    view.txt_title.text = head + HtmlUtil.color(`(${tier}/${TIERS})`, '#58e03d');
    const lines = [view.lineImg1, view.lineImg2, view.lineImg3, view.lineImg4, view.lineImg5, view.lineImg6];
    for (const [i, line] of lines.entries()) line.visible = i < place;
    this.showCost();
  }
  private showCost(): void {
    const { view, career, level, next } = this;
    // At the highest level the list keeps the cost of the last level, and the button isn't greyed,
    // so a press still reaches the notice in `learn`.
    const cost = next?.cost ?? skillRow(career, level)?.cost;
    const isEnough = !next || RewardUtil.isEnoughConsume(next.cost);
    view.guildSkillItemList.data = RewardUtil.parseConsumeToItemDatas(cost);
    view.btn_use.grayed = !isEnough;
    view.btn_use.title = Lang.get(isEnough ? '升级' : '消耗不足');
    view.moneyCount.text = String(Cache.role.money.getMoney(SKILL_MONEY));
    // The dot asks for more than the colour of the button: `canRise` also needs the guild level,
    // so a button may be lit without a dot.
    RedTipUtil.setCompRedTip(view.btn_use, Cache.guildSkill.canRise(career));
  }

  private learn(): void {
    // Taken once before the request, because the tab or the cached level may change before the
    // answer; the callback then still speaks of the level that was asked for.
    const { career, level, next } = this;
    if (!next) {
      notices.roll(Lang.get('已到最大等级！'));
      return;
    }
    if ((Cache.guild.myGuildInfo?.level ?? 0) < next.guildLevel) {
      // The guild level is checked ahead of the price, so a player who lacks both hears about the
      // guild first.
      notices.roll(Lang.get('联盟等级不足') + next.guildLevel + Lang.get('级，无法升级'));
      return;
    }
    if (!RewardUtil.isEnoughConsume(next.cost, false, true)) return;
    const failed: Refused = (code, text) => Network.showErrorMsg(code, text, Lang.get('升级失败'));
    GameProxy.guildSkill.learnGuildSkil(career, level + 1, () => this.learned(career, level + 1), failed);
  }
  private learned(career: number, level: number): void {
    // Attributes that this level doesn't raise are left out of the notice.
    const gains = this.gainsOf(level, career).filter(({ addValue }) => addValue > 0);
    const told = gains.map((info) => `【${info.name}】+${info.textOf(info.addValue)}`).join('');
    notices.roll(Lang.get('升级成功 ') + told);
    const { box, btn_use } = this.view;
    // Clears what is left of an earlier level, so that learning quickly several times starts the
    // effects afresh. This happens even when no new effect follows.
    for (const name of [...LEARNED, PRESSED]) this.ui3dEffect.removeEffect3d(name);
    // the last level of a group is no longer shown when the next group opens, nor is another tab's
    if (level % TIER === 0 || career !== this.career) return;
    this.ui3dEffect.addEffect3d(PRESSED, btn_use, SHINING);
    // Cells count from 0 and levels from 1: level 8 gives (8 - 1) % 6 = 1, the second cell of its
    // group.
    for (const name of LEARNED) this.ui3dEffect.addEffect3d(name, box.getChildAt((level - 1) % TIER)!, SHINING);
  }
  private reset(): void {
    const { career, level } = this;
    // The level goes along with the career, because the window works out the returned items from
    // the level it is given.
    if (level) ViewManager.showView(ModuleType.GuildSkill, PanelType.ResetSkillWindow, { career, level });
    else notices.roll(Lang.get('无可重置技能！'));
  }
}
