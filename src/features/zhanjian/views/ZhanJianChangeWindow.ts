/*
 * Lets the player choose the warship of one team, or none. The window hands the team to its list
 * as `extData` for the items, and the items send the requests themselves. The window closes on the
 * answer to the choice or on an update of the ship info, whichever comes first.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ZhanJianUpgradeRow } from '#core/tables/t_zhan_jian_upgrade';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { ZhanJianChangeWindow as Fields, ZhanJianChangeItem as ItemFields } from '#ui/fields/ZhanJian';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { TeamOfCopy } from '../zhanjian';

const QUESTION = '其他队伍中已装配了该战舰，若要在此队伍中装配，则系统会自动卸下其他队伍中的该战舰，是否确定？';
const close = (): void => ViewManager.hideView(ModuleType.ZhanJian, PanelType.ZhanJianChangeWindow);

/** A ship, and whether the team can use it. */
export class ZhanJianChangeItem extends ListRenderer<ZhanJianUpgradeRow, ItemFields> {
  /**
   * Kept from the last `setData` that brought a team, so a redraw without one still works. The
   * first call has to bring it.
   */
  private team!: TeamOfCopy;

  override initOptUI(): void {
    this.view.btnDress.onClick(this, this.choose);
    // Ship 0 stands for none, so this empties the team's place.
    this.view.btnNo.onClick(this, () => this.send(0));
  }
  override setData(row: ZhanJianUpgradeRow, _index?: number, _length?: number, team?: TeamOfCopy): void {
    super.setData(row);
    if (team) this.team = team;
    const { type, name } = row;
    const { copyType, teamId = 0 } = this.team;
    const { zhanjian } = Cache;
    const { view } = this;
    const level = zhanjian.getSkillLevel(type);
    const isHere = zhanjian.getFightZhanJianId(copyType, teamId) === type;
    // A ship that this team carries, or that has no skill level, gets no label of another team, so
    // the search is skipped.
    const other = isHere || !level ? 0 : this.otherTeam;
    view.c_dressed.selectedPage = isHere ? 'carriedBy' : level ? 'canBe' : 'notAvailable';
    view.c_team.selectedPage = other ? 'carriedBy' : 'notCarried';
    view.txt_team.text = other ? Lang.get('队伍{0}装备中', other) : '';
    const refined = zhanjian.getJingLianLevel(type) ?? 0;
    const suffix = refined ? Lang.get('【精炼+{0}级】', refined) : '';
    view.nameTxt.text = name + Lang.get('{0}级', zhanjian.getUpgradeLevel(type) || 1) + suffix;
    // Without a skill level the text of level 1 serves as a preview, and the false in `SkillInfo`
    // tells it apart.
    const skill = ZhanJianConfig.getSkillCfg(type, level || 1);
    if (!skill) return;
    view.skillItem.skillInfo = new SkillInfo(skill.skillId, level > 0);
    view.descTxt.text = ZhanJianUtil.getSkillText(skill, refined);
  }
  private get otherTeam(): number {
    // This is the team's number as shown in the label, with 0 for no team. Requests need the
    // team's index instead, which `choose` gets from `indexOf`.
    return Cache.formation.getTeamNumByZhanJian(this.team.copyType, this.getData()!.type);
  }
  private choose(): void {
    const { type } = this.getData()!;
    if (!this.otherTeam) {
      this.send(type);
      return;
    }
    ask(Lang.get(QUESTION), () => {
      // Looked up again, since the teams may have changed while the question was open. The other
      // team is emptied first, so that the ship is free when this team asks for it.
      const { otherTeam } = this;
      const { copyType } = this.team;
      if (otherTeam) GameProxy.zhanjian.fightZhanJianFashion(copyType, 0, Cache.formation.indexOf(otherTeam));
      this.send(type);
    });
  }
  private send(type: number): void {
    const { copyType, teamId } = this.team;
    GameProxy.zhanjian.fightZhanJianFashion(copyType, type, teamId, close);
  }
}

/** Chooses the ship of a team. */
export class ZhanJianChangeWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.ZhanJian, 'ZhanJianChangeWindow');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, close);
  }
  override updateAll(team?: TeamOfCopy): void {
    if (!team) return;
    this.view.list_warships.extData = team;
    this.view.list_warships.data = ZhanJianConfig.getUpgradeCfgByLevel(1);
  }
}
