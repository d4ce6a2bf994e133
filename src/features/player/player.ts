import { contribute } from '#ui/contribute';
import { RoleCache } from './RoleCache';

declare module '#core/cache/Cache' {
  interface Caches {
    role: RoleCache;
  }
}

contribute({ caches: { role: RoleCache } });
