import { stage } from '../stage/Stage';
import { GComponent } from './GComponent';

/** The component that fills the stage. */
export class GRoot extends GComponent {
  override get onStage(): boolean {
    return true;
  }

  /** What a solid full-screen child hides needs no drawing. */
  occlude(): void {
    let covered = false;
    for (let i = this.children.length - 1; i >= 0; i--) {
      const child = this.children[i]!;
      child.display.renderable = !covered;
      covered ||= child.visible && child instanceof GComponent && child.solid;
    }
  }
}

export const root = new GRoot();
stage.root = root;
stage.view.addChild(root.display);
root.setSize(stage.width, stage.height);
