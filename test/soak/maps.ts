import { ModuleType } from '#core/screens/ModuleType';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { Player } from '../Player';
import { withGame } from '../withGame';
import { Traces } from './Traces';
import type { Trial } from './trial';

const SWITCHES = 50;
/** Milliseconds for a map to load and for the party to march a little. */
const STAY = 1500;
const PATIENCE = 5000;

/** Goes from map to map, with the party, its monsters and effects. */
export const maps: Trial = (lose) =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, address);
    const { page } = player;
    page.on('pageerror', (error) => lose(error.stack));
    await player.settleIn();
    const ids = [...new Set(checkpointTable.all().map((row) => row.mapId))];
    const shows = (module: ModuleType): Promise<boolean> =>
      page
        .waitForFunction((module) => ViewManager.isShow(module), module, { timeout: PATIENCE })
        .then(
          () => true,
          () => false,
        );
    const go = async (count: number): Promise<void> => {
      for (let i = 0; i < count; i++) {
        await page.evaluate(`Cache.handup.mapId = ${ids[i % ids.length]}`);
        // a press before the campaign's data has arrived has no effect
        do await player.press('btn_zhandou');
        while (!(await shows(ModuleType.Handup)));
        await page.waitForTimeout(STAY);
        do await player.press('btn_dating');
        while (!(await shows(ModuleType.Home)));
      }
    };
    await page.setViewportSize({ width: 180, height: 360 });
    await go(2 * ids.length);
    const traces = await Traces.of(page);
    const before = await traces.take();
    await go(SWITCHES);
    const grown = await traces.grown(before, SWITCHES);
    if (grown) lose(`${SWITCHES} switches leave ${grown}`);
    return SWITCHES;
  });
