import { FightLogic } from '#battle/FightLogic';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { copyTable } from '#core/tables/t_copy';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { GameProxy } from '#net/GameProxy';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { G } from '#scene/G';
import { ViewManager } from '#ui/ViewManager';

/** The copy that stands for every checkpoint of the campaign. */
const CHECKPOINT = 101;

/** The party is chosen, goes to the boss' map, and the fight begins. */
export function fightBoss(): void {
  const info: FormationSelectInfo = { copyCfg: copyTable.get(CHECKPOINT), isTip: false, afterSave: enter };
  ViewManager.showView(ModuleType.Formation, null, { ...info });
}
function enter(): void {
  const map = copyMonsterTable.get(Cache.handup.tcheckpoint?.copyMonsterId ?? 0)?.mapId;
  if (!map) return;
  FightLogic.ins.copyCode = CHECKPOINT;
  G.sceneManager.loadSceneById(map, () => GameProxy.handup.challengeBoss(CHECKPOINT));
}
