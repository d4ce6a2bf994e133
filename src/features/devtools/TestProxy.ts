import { LogUtil } from '#core/device/LogUtil';

/** Only notes what is asked of it: the commands that the server carries out are sent by the panel. */
export class TestProxy {
  addItem(itemId: number, num: number): void {
    LogUtil.debug(`添加物品：${itemId}, ${num}`);
  }
  emptyPack(): void {
    LogUtil.debug('清空背包');
  }
}
