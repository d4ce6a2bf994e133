import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { record } from '#net/records';
import { NetProxy } from '#protocol/NetProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { SConvertInfo, SHeroInfo } from '#protocol/prophet';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemData } from '#rules/items/ItemData';
import { ViewManager } from '#ui/ViewManager';

export class ProphePalaceProxy {
  prophePlalaceDraw(poolId: number): void {
    NetProxy.prophe.async_draw(
      this,
      (_hero, items) => {
        const won = Object.entries(items).map(([id, count]) => new ItemData(Number(id), count));
        ViewManager.showView(ModuleType.ProphetPalaceModuleView, PanelType.ProphetPalaceResultPanel, won);
      },
      null,
      poolId,
    );
  }
  heroConvert({ roleId, heroId, star, level, stage }: TPlayerRole): void {
    const oldHero = record(SHeroInfo, { roleid: roleId, id: heroId, star, level, stage });
    NetProxy.prophe.async_heroConvert(
      this,
      (newHero) => {
        Cache.prophe.setProposal(record(SConvertInfo, { oldHero, newHero }));
        Dispatcher.event(LocalEventName.heroConvertResult);
      },
      null,
      HeroConfig.getById(heroId)?.phyle ?? 0,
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
        if (!isAccepted) Dispatcher.event(LocalEventName.heroConvertResult);
      },
      null,
      isAccepted,
    );
  }
}
