/*
 * Offers a window that runs the typed text as JavaScript with the window itself as the receiver.
 * Its lookup methods pass through to EditorUtil, so a script can call them on this.
 */
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Drag } from '#engine/interface/Drag';
import type { Material } from '#engine/world/materials/Material';
import type { ScriptTestView as Fields } from '#ui/fields/Editor';
import { BaseWindow } from '#ui/views/BaseWindow';
import { EditorUtil } from './EditorUtil';

/** Runs a typed script. The game is reachable through the page's globals, and the scene as `this`. */
export class ScriptTestView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Editor, 'ScriptTestView');
    this.modal = false;
    this.isPopup = false;
  }
  override initOptUI(): void {
    const { input, okBtn } = this.view;
    Drag.enable(this);
    // With dragging left on, selecting text with the pointer would move the window.
    input.on('focusIn', this, () => Drag.disable(this));
    input.on('focusOut', this, () => Drag.enable(this));
    okBtn.onClick(this, () => {
      console.log('调试内容', input.text);
      try {
        // The script sees globals but none of this module's imports. Syntax errors are thrown here
        // too and end in the catch below; errors from work the script leaves running do not.
        new Function(input.text).call(this);
      } catch (error) {
        console.error(error);
        notices.roll(String(error));
      }
    });
  }

  findObj(name: string): void {
    // Prints the matches and returns nothing, unlike findMat.
    console.log(EditorUtil.findSceneObj(name));
  }
  findMat(name: string, shaderName?: string): Material[] {
    return EditorUtil.findSceneObjMat(name, shaderName);
  }
  setMat(name: string, shaderName: string, shaderKey: string, value: unknown): void {
    EditorUtil.setMat(name, shaderName, shaderKey, value);
  }
}
