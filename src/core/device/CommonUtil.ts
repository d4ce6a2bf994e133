import { environment } from '#core/run/environment';
import { URLManager } from '#core/screens/URLManager';
import { SkeletonSprite } from '#engine/skeleton/SkeletonSprite';

export class CommonUtil {
  /** Ends the session: after a kick, a logout or a change of account the game starts anew. */
  static reloadJS(): void {
    environment.restart();
  }
  /** For players whom the law sends away. */
  static leave(): void {
    environment.exit();
  }
  /** A moving picture of a hero, which comes when it has loaded. */
  static createSkeleton(name: string): SkeletonSprite {
    const figure = new SkeletonSprite();
    figure.url = URLManager.getHeroUrl2D(name);
    return figure;
  }
}
