import type { GComponent } from '#engine/interface/GComponent';
import { GGraph } from '#engine/interface/GGraph';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import type { LoadingView } from '#ui/fields/Login';
import { DeviceUtil } from './DeviceUtil';

export type Panel<Fields> = GComponent & Fields;

const panels = new WeakSet<GObject>();

/** Opens a panel in the middle of the screen, above everything else, over a shade that takes presses. */
export function openPanel<Fields>(name: string, pkg = 'Login'): Panel<Fields> {
  const panel = UIPackage.createObject(pkg, name) as Panel<Fields>;
  const shade = new GGraph();
  shade.color = '#000000';
  shade.alpha = 0.5;
  panel.addChildAt(shade, 0);
  // these are closed by their buttons only
  const hint = panel.getChild<GComponent>('frame')?.getChild('txt_closeTip');
  if (hint) hint.visible = false;
  panels.add(panel);
  root.addChild(panel);
  const centre = (): void => {
    if (panel.isDisposed) {
      stage.off('resize', panel, centre);
      return;
    }
    panel.setXY(Math.round((root.width - panel.width) / 2), Math.round((root.height - panel.height) / 2));
    const top = DeviceUtil.screenOffsetY;
    shade.setXY(-panel.x, -panel.y - top);
    shade.setSize(root.width, root.height + top);
  };
  centre();
  stage.on('resize', panel, centre);
  return panel;
}

/** Puts open panels above what has been added since. */
export function raisePanels(): void {
  for (const each of [...root.children]) if (panels.has(each)) root.addChild(each);
}

/** A panel that fills the screen, the band beside a notch included. */
export function openScreen<Fields>(name: string): Panel<Fields> {
  const panel = UIPackage.createObject('Login', name) as Panel<Fields>;
  const top = DeviceUtil.screenOffsetY;
  panel.setXY(0, -top);
  panel.setSize(root.width, root.height + top);
  panel.relate(root);
  root.addChild(panel);
  return panel;
}

export type Figures = Pick<LoadingView, 'spineLeft' | 'spineCenter' | 'spineRight'>;
