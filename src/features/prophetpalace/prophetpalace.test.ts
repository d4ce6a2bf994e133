/*
 * Checks how long a proposal outlives its confirmation and how the exchange panel reacts to
 * conversion events, recalls a hero before confirming, and sorts its list. The tests share one
 * global Cache, so those that set a proposal clear it again, and each sets the roles or line-ups
 * it depends on. Network calls are replaced by stubs that answer at once or merely count.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroTable } from '#core/tables/t_hero';
import { GComponent } from '#engine/interface/GComponent';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { NetProxy } from '#protocol/NetProxy';
import { TPlayerArrange, TPlayerRole } from '#protocol/playerrows';
import { SConvertInfo, SHeroInfo } from '#protocol/prophet';
import { CopyType } from '#rules/copies/CopyType';
import { FormationCache } from '#rules/formation/FormationCache';
import { openWidgets } from '../../../test/openWidgets';
import { ProphePalaceCache } from './ProphePalaceCache';
import { ProphePalaceProxy } from './ProphePalaceProxy';
import { ProphetExchangePanel } from './views/ProphetExchangePanel';

beforeAll(async () => {
  await openWidgets();
  // Reads the built package from disk, so the interface assets must have been built before the
  // tests run.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/ProphetPalace.bin', 'utf8'));
  const stele = { isCreateRole: () => false };
  Object.assign(Cache, { prophe: new ProphePalaceCache(), formation: new FormationCache(), stele });
});

/**
 * The page isn't shown yet, so a test can fill the cache first; it gets a parent because it is
 * used without its module.
 */
function makePage(): ProphetExchangePanel {
  const page = new ProphetExchangePanel(PackNameEnum.ProphetPalace);
  page.viewName = 'ProphetExchangePanel';
  page.setParent(new GComponent());
  return page;
}

// The columns after the label are isAccepted, isOld, and whether the proposal is still there
// afterwards. For true and false the proxy's condition is false, so nothing is cleared; a refusal
// or an old proposal makes it true.
test.each([
  ['accepted', true, false, true],
  ['refused', false, false, false],
  ['accepted after a new login', true, true, false],
])('a proposal that was %s: does it wait for the new hero?', (_, isAccepted, isOld, waits) => {
  const oldHero = record(SHeroInfo, { id: 10402, roleid: 7 });
  Cache.prophe.setProposal(record(SConvertInfo, { oldHero }), isOld);
  // Calls the answer's callback synchronously, so the proposal can be checked on the line after
  // convertConfirm.
  vi.spyOn(NetProxy.prophe, 'async_convertConfirm').mockImplementationOnce((self, done) =>
    done?.call(self, undefined as never),
  );
  new ProphePalaceProxy().convertConfirm(isAccepted);
  expect(!!Cache.prophe.proposal).toBe(waits);
  Cache.prophe.setProposal();
});

test('a converted hero gives way to the new one, though the server tells of him after its answer', () => {
  const page = makePage();
  const become = (heroId: number): void => {
    // A new record with the same roleId 7 takes the old one's place, so the list must be read anew
    // to show it.
    Cache.player.roles = [record(TPlayerRole, { roleId: 7, heroId, star: 4 })];
  };
  become(10402);
  page.show();
  // The answer comes while the role is still 10402; the list filled now is out of date until the
  // second event.
  Dispatcher.event(LocalEventName.heroConvertResult);
  become(10401);
  Dispatcher.event(LocalEventName.heroConvertSuccsee);
  expect(page.view.exchange_hero_list.data).toEqual(Cache.player.roles);
});

test('a hero who was sent into a line-up since the offer is called back before he is changed', () => {
  const page = makePage();
  page.show();
  const { formation, prophe } = Cache;
  prophe.setProposal(record(SConvertInfo, { oldHero: record(SHeroInfo, { id: 10402, roleid: 7 }) }));
  formation.arranges = [record(TPlayerArrange, { roleId: 7, copyType: CopyType.Arena })];
  // The player agrees at once, so the recall starts within the click.
  const asked = vi.spyOn(notices, 'ask').mockImplementationOnce((_text, _button, agreed) => agreed());
  const updateFormation = vi.fn((_copy: number, _id: number, _teams: object, done?: () => void) => {
    // The line-up is emptied before done runs; otherwise the second pass of accept would find the
    // hero still placed and recall him again.
    formation.arranges = [];
    done?.();
  });
  const convertConfirm = vi.fn();
  Object.assign(GameProxy, { formation: { updateFormation }, prophe: { convertConfirm } });
  page.view.btn_ok.event('click', {});
  // One question and one line-up change, but no confirmation yet: that waits for the timer.
  expect([asked, updateFormation, convertConfirm].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0]);
  // Goes past the panel's 500 ms recall delay, after which accept runs again and confirms.
  timer.advance(1000);
  expect(convertConfirm.mock.calls).toEqual([[true]]);
  prophe.setProposal();
});

test('heroes who can be converted are listed by stars, then by race', () => {
  // Race 2 comes before race 1 on purpose: the roles go in as race 2, race 1, then five stars, and
  // must come out as five stars, race 1, race 2.
  const ids = [2, 1].map((phyle) => heroTable.where({ phyle, star: 4 })[0]!.id);
  const [second, first] = ids.map((heroId, i) => record(TPlayerRole, { roleId: i + 1, heroId, star: 4 }));
  const best = record(TPlayerRole, { roleId: 3, heroId: ids[0]!, star: 5 });
  Cache.player.roles = [second!, first!, best];
  const page = makePage();
  page.show();
  expect(page.view.exchange_hero_list.data).toEqual([best, first, second]);
});
