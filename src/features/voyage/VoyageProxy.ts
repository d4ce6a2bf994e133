/*
 * Sends the voyage requests and passes each a callback that raises a local event, by which open
 * screens learn of the answer. Nothing is written to the cache here.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { RPC_XingHang_Proxy } from '#protocol/voyage';

const tell = (event: LocalEventName) => (): void => Dispatcher.event(event);

export class VoyageProxy {
  refresh(): void {
    RPC_XingHang_Proxy.async_refresh(this, tell(LocalEventName.VoyageRefreshSuccess), null);
  }
  /** Sends heroes on a voyage; `index` is its place among those on offer. */
  getTask(index: number, roleIds: number[]): void {
    RPC_XingHang_Proxy.async_request(this, tell(LocalEventName.VoyageGetSuccess), null, index, roleIds);
  }
  quickTask(index: number): void {
    RPC_XingHang_Proxy.async_quickFinish(this, tell(LocalEventName.VoyageRemoveItem), null, index);
  }
  /**
   * `indexes` are places among the voyages that have begun, not among those on offer.
   */
  completeTask(indexes: number[]): void {
    RPC_XingHang_Proxy.async_complete(this, tell(LocalEventName.VoyageRemoveItem), null, indexes);
  }
}
