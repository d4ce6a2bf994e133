/*
 * Sends the palace's three requests to the server and turns each answer into a window, a change of
 * the cached proposal, or local events. A conversion takes two steps: heroConvert stores the
 * offer, the old hero beside the new one, and convertConfirm settles it. The exchange panel
 * redraws itself from that proposal when the events arrive, so the order of storing and
 * dispatching matters.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { record } from '#net/records';
import { NetProxy } from '#protocol/NetProxy';
import { SConvertInfo, SHeroInfo } from '#protocol/prophet';
import { ViewManager } from '#ui/ViewManager';

export class ProphePalaceProxy {
  prophePlalaceDraw(poolId: number): void {
    NetProxy.prophe.async_draw(
      this,
      (_hero, items) =>
        ViewManager.showView(ModuleType.ProphetPalaceModuleView, PanelType.ProphetPalaceResultPanel, items),
      null,
      poolId,
    );
  }
  heroConvert(phyle: number, roleId: number): void {
    const role = Cache.player.getRole(roleId);
    if (!role) return;
    const { heroId, star, level, stage } = role;
    // Built before the request goes out, so the proposal still shows the old id, star and level
    // should the role change before the answer.
    const oldHero = record(SHeroInfo, { roleid: roleId, id: heroId, star, level, stage });
    NetProxy.prophe.async_heroConvert(
      this,
      (newHero) => {
        // Stored before the event, because listeners read the proposal to show the new hero.
        Cache.prophe.setProposal(record(SConvertInfo, { oldHero, newHero }));
        Dispatcher.event(LocalEventName.heroConvertResult);
      },
      null,
      phyle,
      roleId,
    );
  }
  convertConfirm(isAccepted: boolean): void {
    NetProxy.prophe.async_convertConfirm(
      this,
      () => {
        const { prophe } = Cache;
        Dispatcher.event(LocalEventName.ConfirmHeroInfo);
        // an accepted one lasts until the server tells of the new hero
        if (!isAccepted || prophe.isOldProposal) prophe.setProposal();
        notices.roll(Lang.get(isAccepted ? '英雄转换成功' : '英雄转换取消'));
        // Only a refusal redraws here, once the proposal is gone; after an acceptance the panel
        // waits for heroConvertSuccsee.
        if (!isAccepted) Dispatcher.event(LocalEventName.heroConvertResult);
      },
      null,
      isAccepted,
    );
  }
}
