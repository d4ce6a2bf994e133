import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerCareerRecordData, SPlayerMessageData } from '#protocol/game';
import { NetProxy } from '#protocol/NetProxy';
import { DressType } from '#rules/player/DressType';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.PlayerZoneChangeDressShowSuccess]: [type: DressType, id: number];
    [LocalEventName.PlayerZoneDressMedalSuccess]: [id: number];
    [NetEventName.PlayerZoneCareerData]: [career: SPlayerCareerRecordData, who: Identity];
    [NetEventName.PlayerZoneMsgData]: [board: SPlayerMessageData, who: Identity];
  }
}

/** Requests about the player's appearance, career and message board. */
export class PlayerZoneProxy {
  /** Unlocks the frame, title or companion that an item of the bag holds. */
  activeDressShow(id: number): void {
    const done = (): void => {
      notices.roll(Lang.get('激活装扮成功'));
      Cache.playerZone.activate(id);
    };
    NetProxy.game.async_activeDressShow(this, done, null, id);
  }
  changeDressShow(type: DressType, id: number): void {
    const done = (): void => {
      Cache.playerZone.updateDress(id, type);
      Dispatcher.raise(LocalEventName.PlayerZoneChangeDressShowSuccess, type, id);
    };
    NetProxy.game.async_equipDressShow(this, done, null, type, id, 0);
  }
  /** Puts a medal on the first free place, or takes it off. */
  equipMedal(id: number, isDress: boolean, done?: () => void): void {
    const { dressedMedals } = Cache.playerZone;
    const place = dressedMedals.indexOf(isDress ? 0 : id);
    // the server may leave out empty places at the end
    const index = place < 0 ? dressedMedals.length : place;
    const dressed = (): void => {
      Dispatcher.raise(LocalEventName.PlayerZoneDressMedalSuccess, id);
      done?.();
    };
    NetProxy.game.async_equipDressShow(this, dressed, null, DressType.Medal, isDress ? id : 0, index);
  }

  /** Puts a skin that the player owns on a hero. */
  equipHeroSkin(roleId: number, skinId: number): void {
    NetProxy.game.async_equipHeroSkin(this, null, null, roleId, skinId);
  }

  getCareerInfo(who: Identity): void {
    const told = (career: SPlayerCareerRecordData): void =>
      Dispatcher.raise(NetEventName.PlayerZoneCareerData, career, who);
    NetProxy.game.async_getCareerInfo(this, told, null, who);
  }
  getMessageInfo(who: Identity): void {
    const told = (board: SPlayerMessageData): void => Dispatcher.raise(NetEventName.PlayerZoneMsgData, board, who);
    NetProxy.game.async_getMessageInfo(this, told, null, who);
  }
  setMessagePermission(permission: number, done: () => void): void {
    NetProxy.game.async_setMessagePermission(this, done, null, permission);
  }
  /** `answered` is the number of the message that is replied to. */
  leaveMessages(who: Identity, answered: number, content: string, done?: () => void): void {
    const left = (): void => {
      done?.();
      Dispatcher.event(LocalEventName.PlayerZoneSendMsgSuccess);
    };
    NetProxy.game.async_leaveMessages(this, left, null, who, answered, content);
  }
  deleteMessages(num: number, done: () => void): void {
    NetProxy.game.async_deleteMessages(this, done, null, num);
  }
}
