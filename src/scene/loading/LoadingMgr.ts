import { LoadingModule } from './LoadingModule';

/** The loading screen between maps. */
export class LoadingMgr {
  private static module?: LoadingModule;
  /** Whose tips are shown. */
  static copyType = 0;

  static show(sceneId: number): void {
    LoadingMgr.module ??= new LoadingModule();
    LoadingMgr.module.show({ sceneId, copyType: LoadingMgr.copyType });
  }
  static hide(): void {
    LoadingMgr.module?.finish();
  }
}
