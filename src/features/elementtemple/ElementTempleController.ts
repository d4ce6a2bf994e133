import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { CopyElementPalaceRow } from '#core/tables/t_copy_element_palace';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_ELEMENT_PALACE, type SCompleteElementPalaceCopy } from '#protocol/copyresult';
import { CMD_PLAYER_PALACE_INFO } from '#protocol/palace';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { floorsOf, ruleOf } from '#rules/copies/temples';
import type { PositionMap } from '#rules/formation/FormationTeams';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { PhyleName } from '#rules/heroes/names';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ViewManager } from '#ui/ViewManager';

/** Says how many heroes of the temple's race a floor asks for. */
export function tellNeeds(floor: CopyElementPalaceRow): void {
  const { race, least } = ruleOf(floor);
  notices.roll(`${Lang.get('请上阵至少')}${least}${Lang.get('位')}${Lang.get(PhyleName[race]!)}${Lang.get('英雄')}`);
}

/** Leads into the temples' battles, which need a number of heroes of the temple's race. */
export class ElementTempleController extends CopyControllerBase {
  readonly copyType = CopyType.RaceTemple;
  /** The line-up stays open until the battle appears; by then it has been asked for. */
  private isSendEnterCopy = false;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_PALACE_INFO, (info) => {
      Cache.elementTemple.elementPalaceInfo = info;
      Dispatcher.raise(NetEventName.ElementPalaceInfo, true);
    });
    this.addCopyCompleteMsg(CMD_COMPLETE_ELEMENT_PALACE, this.onCompleteCopy);
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.ElementPalaceOpenFormation, this, this.openFormation);
  }

  override onEnter(): void {
    ViewManager.hideView(ModuleType.Formation);
  }
  /** Also called when the server has refused the battle. */
  override onExit(): void {
    this.isSendEnterCopy = false;
  }

  /** Opens the line-up until it holds enough heroes of the race; then the battle begins. */
  private openFormation(floor: CopyElementPalaceRow): void {
    const { copyCfg } = Cache.elementTemple;
    const needs = ruleOf(floor);
    const { race, least } = needs;
    const afterSaveHandler = (_arrangeId: number, cells: PositionMap): void => {
      if (this.isSendEnterCopy) {
        notices.roll(Lang.get('正在加载副本场景，请稍候...'));
        return;
      }
      const heroes = Object.keys(cells[0] ?? {}).map((roleId) => Cache.player.getRole(Number(roleId)));
      const fitting = heroes.filter((role) => HeroConfig.getById(role?.heroId ?? 0)?.phyle === race);
      if (fitting.length < least) {
        tellNeeds(floor);
        return;
      }
      this.isSendEnterCopy = true;
      const params = { elementType: floor.phyle, layer: floor.floor };
      Cache.copy.enterCopy(copyCfg.id, CopyConfig.getMapId(floor.copyMonsterId) ?? copyCfg.mapId, params, {
        showFormat: false,
      });
    };
    this.isSendEnterCopy = false;
    ViewManager.showView(ModuleType.Formation, null, {
      copyCfg,
      isTip: false,
      isAutoClose: false,
      needs,
      afterSaveHandler,
    });
  }
  /** The record only names the floor, so its rewards are read from the table. */
  private onCompleteCopy(record: SCompleteElementPalaceCopy): void {
    const { elementType, group, layer, failed } = record;
    const row = floorsOf(elementType, group).find(({ floor }) => floor === layer);
    const result = new FightResultInfo().initBySCompleteCopy(record);
    if (!failed) result.rewards = RewardUtil.parseConsumeToItemDatas(row?.rewards);
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  protected override leadBack(): void {
    const openFloors = (): void => {
      const { curType, curPalaceInfo } = Cache.elementTemple;
      if (curPalaceInfo) ViewManager.showView(ModuleType.ElementTemple, PanelType.ElementTempleWindow);
      else if (curType) notices.roll(Lang.get('该圣殿已关闭！'));
    };
    // opening a full screen closes the one before it, so both are opened again
    ViewManager.showView(ModuleType.Home, null, {
      callBack: () => ViewManager.showView(ModuleType.ElementTemple, null, { callBack: openFloors }),
    });
  }
}
