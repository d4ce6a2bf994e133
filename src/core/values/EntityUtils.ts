import { Identity, Identity12 } from '#net/Identity';
import { Cache } from '../cache/Cache';
import { Lang } from '../config/Lang';
import { EntityKind } from './EntityKind';

type Entity = Identity | null | undefined;

/** Tells players, fighters and other beings of the game servers apart. */
export class EntityUtils {
  static isSameEntity(a: Entity, b: Entity): boolean {
    return !!a && !!b && a.sign === b.sign;
  }
  static isSameProxy(a: Entity, b: Entity): boolean {
    return !!a && !!b && a.proxy === b.proxy;
  }
  /** Server numbers are only unique within a proxy. */
  static isSameServer(a: Entity, b: Entity): boolean {
    return EntityUtils.isSameProxy(a, b) && a!.server === b!.server;
  }
  static isMySelf(entity: Entity, self?: Entity): boolean {
    return EntityUtils.isSameEntity(entity, self ?? Cache.role.entityId);
  }
  static isMyMirror(entity: Entity): boolean {
    const { entityId: self } = Cache.role;
    return EntityUtils.isSameServer(entity, self) && entity!.id === self!.id && entity!.type === EntityKind.Mirror;
  }
  /** Whether the replay that is watched shows this one's side as the player's own. */
  static isVidioSelf(entity: Entity): boolean {
    return EntityUtils.isSameEntity(entity, Cache.video.videoSelfEntity);
  }

  /** A player of the own server. */
  static createEntityId(playerId: number): Identity {
    const { proxy = 0, server = 0 } = Cache.role.entityId ?? {};
    return new Identity(EntityKind.Player, proxy, server, playerId);
  }
  static createEntityId12(playerId: number): Identity12 {
    const { type, proxy, server, id } = EntityUtils.createEntityId(playerId);
    return new Identity12(type, proxy, server, id);
  }
  static createEntityId2(id: number, type: number, server = 0, proxy = 0): Identity {
    return new Identity(type, proxy, server, id);
  }
  static resetEntity(sign: string): Identity {
    return Identity.parse(sign);
  }
  static cloneEntiy({ type, proxy, server, id }: Identity): Identity {
    return new Identity(type, proxy, server, id);
  }

  /** Stands before the name of a player from elsewhere: 12服· */
  static getCrossCopyPreName(entity: Identity, showSelfServer = false): string {
    const self = Cache.role.entityId;
    let prefix = '';
    if (entity.proxy !== 0) {
      if (!EntityUtils.isSameProxy(entity, self)) prefix += Lang.get('跨服_');
      if (!EntityUtils.isSameServer(entity, self)) prefix += entity.server + Lang.get('服·');
    }
    return prefix || (showSelfServer ? Lang.get('本服') : '');
  }
}
