import { LoadingModule } from './LoadingModule';

/** The loading screen between maps. */
export class LoadingMgr {
  private static module?: LoadingModule;
  /** Whose tips are shown. */
  static copyType = 0;

  /** Whether it is there, and not on its way out. */
  static get isShown(): boolean {
    return !!LoadingMgr.module?.isOpen;
  }
  static show(sceneId: number): void {
    LoadingMgr.module ??= new LoadingModule();
    LoadingMgr.module.show({ sceneId, copyType: LoadingMgr.copyType });
  }
  /** Returns how long its picture still covers the screen. */
  static hide(): number {
    return LoadingMgr.module?.finish() ?? 0;
  }
}
