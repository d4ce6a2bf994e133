import { Cache } from '#core/cache/Cache';

/** The key under which the device keeps something of this player's: others may sign in on it, too. */
export const ownKey = (name: string | number): string => `${name}_${Cache.role.entityId?.sign}`;
