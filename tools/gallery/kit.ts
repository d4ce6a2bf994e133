/** Shows the shared widgets with the game's own classes and tables; driven from outside through `window.gallery`. */
import '#engine/interface/library';
import { DataFiles } from '#core/config/DataFiles';
import { Paramas } from '#core/run/Paramas';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GObject } from '#engine/interface/GObject';
import { screen } from '#engine/screen';
import { loadRareSigns, loadSigns, loadTheme } from '#loader/files/loadTheme';
import { PackageManager } from '#ui/packages/PackageManager';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { LayerManager } from '#ui/views/LayerManager';

const DATA = ['clientCfg', 'preloadData', 'dataLevel15', 'dataLevel30', 'dataLevel60'];
/** Milliseconds until windows have opened and pictures have loaded. */
const SETTLED = 700;

async function start(): Promise<void> {
  Paramas.setParam('platform', '默认');
  await loadTheme();
  await screen.open();
  UIExtensionManager.init();
  LayerManager.init();
  await Promise.all(
    DATA.map(async (name) => {
      const file = await (await fetch(`assets/data/zip/${name}.data`)).arrayBuffer();
      await DataFiles.put(name, new Uint8Array(file));
    }),
  );
  // imported here, since classes read tables while they are defined
  const { prepare, states } = await import('./states');
  await Promise.all([PackNameEnum.Common, PackNameEnum.AdvanceSucceed].map((pkg) => PackageManager.load(pkg)));
  await loadSigns();
  await loadRareSigns();
  prepare();

  let shown: GObject | undefined;
  Object.assign(window, {
    gallery: {
      components: () => Object.keys(states),
      async show(_pkg: string, name: string): Promise<{ width: number; height: number }> {
        shown?.removeFromParent();
        shown = states[name]!();
        if (!shown.parent) LayerManager.UI_Tips.addChild(shown);
        await new Promise((done) => setTimeout(done, SETTLED));
        // other windows are removed with their shades
        for (const other of shown.parent?.children ?? []) other.visible = other === shown;
        shown.setXY(0, 0);
        await new Promise((done) => setTimeout(done, 50));
        return { width: shown.width, height: shown.height };
      },
    },
  });
}
void start();
