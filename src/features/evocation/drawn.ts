import { Cache } from '#core/cache/Cache';
import { readNumbers } from '#core/config/lists';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { ownKey } from '#rules/player/ownKey';
import { ViewManager } from '#ui/ViewManager';
import { whenFree } from '#widgets/whenFree';

const KEY = '__drawn';
const unseen = () => heroTable.pick(readNumbers(LocalStorageUtil.getItem(ownKey(KEY))));

/**
 * Keeps who was drawn until the player has seen them: the page or the line may be gone before. The tutorial goes on with
 * its hero by itself: he would be presented long after he has joined the party.
 */
export function keepDrawn(heroIds: readonly number[]): void {
  if (Cache.mission.isCompleteGuide) LocalStorageUtil.setItem(ownKey(KEY), heroIds.join('#'));
}

/** Shows those whom nobody has seen yet. */
export function recallDrawn(): void {
  if (!unseen().length) return;
  whenFree(recallDrawn, () => {
    const heroes = unseen().map(({ id, star }) => ({ heroId: id, star, isNew: false }));
    if (heroes.length)
      ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationRewardEndShowView, { heroes });
  });
}
