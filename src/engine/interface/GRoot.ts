/*
 * Creates the single root, ties it to the stage at the stage's size, and redraws its texts when
 * the glyphs are reset.
 */
import { Glyphs } from '../stage/Glyphs';
import { stage } from '../stage/Stage';
import { GComponent } from './GComponent';
import { GLoader } from './GLoader';
import type { GObject } from './GObject';
import { GTextField } from './GTextField';

/** The component that fills the stage. */
export class GRoot extends GComponent {
  /**
   * Ends the climb through the parents, which would otherwise answer false.
   */
  override get onStage(): boolean {
    return true;
  }
}

export const root = new GRoot();
stage.root = root;
stage.view.addChild(root.display);
root.setSize(stage.width, stage.height);

/**
 * Loaders keep their content outside `children`, so they need their own branch.
 */
function refreshTexts(object: GObject): void {
  if (object instanceof GTextField) object.refreshGlyphs();
  else if (object instanceof GComponent) object.children.forEach(refreshTexts);
  else if (object instanceof GLoader && object.content) refreshTexts(object.content);
}
Glyphs.onReset = () => refreshTexts(root);
