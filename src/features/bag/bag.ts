import { PackCache } from '#rules/items/PackCache';
import { contribute } from '#ui/contribute';
import { PackController } from './PackController';

contribute({
  caches: { pack: PackCache },
  controllers: { Pack: PackController },
});
