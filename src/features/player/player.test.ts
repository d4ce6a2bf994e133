import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { openWidgets } from '../../../test/openWidgets';

beforeAll(openWidgets);

test('the way to the heroes lights as soon as one of the party could grow', async () => {
  const checkPlayerHeroTip = vi.fn(() => 0);
  Object.assign(Cache, { hero: { checkPlayerHeroTip }, heroStory: { isCanGetReward: () => 0 } });
  const { PlayerController } = await import('./PlayerController');
  new PlayerController(ModuleType.Player).start();
  Dispatcher.event(LocalEventName.RedTipEnable);
  const { instance } = RedTipManager;
  expect(instance.getNum(ModuleType.Player)).toBe(0);
  checkPlayerHeroTip.mockReturnValue(1);
  Dispatcher.event(NetEventName.PackItemsUpdate);
  expect(instance.getNum(ModuleType.Player)).toBe(1);
});
