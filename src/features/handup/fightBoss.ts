import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { CHECKPOINT, racesOf, SUPPORTED, supportOf } from '#rules/campaign/CheckpointConfig';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { enter } from '#rules/formation/grid';
import { formationManners } from '#rules/formation/manners';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { ownKey } from '#rules/player/ownKey';
import { ViewManager } from '#ui/ViewManager';

const ALONE = { type: 1, pos: 0 };
/** The party before a lent hero joined. The device keeps it, since the page may be closed before the fight. */
const USUAL = 'usualParty';

/** The button to go on: opens the next chapter, offers lent heroes, or starts the fight against the boss. */
export function fightBoss(): void {
  const { isOpenNextChapter, isPlayRecommendPlot, tcheckpoint } = Cache.handup;
  if (Fights.ins.of(CopyType.MainLine)) Cache.copy.isInCopyByType(CopyType.MainLine, true);
  else if (isOpenNextChapter && tcheckpoint) {
    const { area, chapter } = tcheckpoint;
    ViewManager.showView(ModuleType.Handup, PanelType.WorldMap, { area, chapter });
  } else if (isPlayRecommendPlot) ViewManager.showView(ModuleType.HeroPlot, PanelType.HeroPlotRecommendView);
  else chooseParty();
}

/** The heroes that the story lends against the present boss. They stay for this one fight. */
function support(): HeroItemData[] {
  const { isPlayRecommendPlot } = Cache.handup;
  if (!isPlayRecommendPlot) return [];
  const { heroId, star, level } = supportOf(Cache.handup.getPlayPlot());
  return [Object.assign(new HeroItemData(record(TPlayerRole, { heroId, star, level })), { isSupport: true })];
}

/** Opens the line-up, then the map of the boss, and starts the fight. */
export function chooseParty(): void {
  const map = CopyConfig.getMapId(Cache.handup.tcheckpoint?.copyMonsterId ?? 0);
  if (!map) return;
  formationManners.set(CopyType.MainLine, { lent: support });
  const before = Cache.formation.getMainRoles();
  const afterSaveHandler: FormationSelectInfo['afterSaveHandler'] = (_arrangeId, _cells, _lent, isSupported, cell) => {
    if (isSupported) LocalStorageUtil.setItem(ownKey(USUAL), [...before.values()].map(({ roleId }) => roleId).join());
    const fixed = supportOf(Cache.handup.getPlayPlot()).cell;
    const params = isSupported ? { type: SUPPORTED, pos: fixed || cell } : ALONE;
    Cache.copy.enterCopy(CHECKPOINT, map, params, { showFormat: false });
  };
  const foes = racesOf(Cache.handup.tcheckpoint?.copyMonsterId ?? 0);
  const info: FormationSelectInfo = { copyCfg: CopyConfig.getCfg(CHECKPOINT), isTip: false, afterSaveHandler, foes };
  ViewManager.showView(ModuleType.Formation, null, { ...info });
}

/** Puts the hero back who had made room for a lent one: the strongest, if the line-up has sent others away as well. */
export function fillParty(): void {
  const party = Cache.formation.getMainRoles();
  const usual = (LocalStorageUtil.getItem(ownKey(USUAL)) ?? '').split(',');
  const absent = usual
    .flatMap((roleId) => Cache.player.getRole(Number(roleId)) ?? [])
    .filter(({ heroId }) => [...party.values()].every((hero) => hero.heroId !== heroId))
    .sort((a, b) => b.combat - a.combat);
  const isBack = (): void => LocalStorageUtil.remove(ownKey(USUAL));
  if (!absent.some((hero) => enter(party, hero))) {
    isBack();
    return;
  }
  const cells = Object.fromEntries([...party].map(([cell, { roleId }]) => [roleId, cell]));
  Cache.role.isPartyBack = true;
  const save = (): void =>
    GameProxy.formation.updateFormation(CopyType.MainLine, Cache.formation.defArrangeId, { 0: cells }, isBack);
  whenAnswered(save, () => {
    Cache.role.isPartyBack = false;
  });
}
