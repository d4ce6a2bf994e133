import { BaseController } from '#ui/BaseController';
import { PackMsgHandler } from './PackMsgHandler';

export class PackController extends BaseController {
  override initServer(): void {
    new PackMsgHandler(this);
  }
}
