import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import { DressType } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import type { ArenaCopyPlayerItem, ArenaCopyView as Fields } from '#ui/fields/Arena';
import { LayerManager } from '#ui/views/LayerManager';
import { CopyBaseView } from './CopyBaseView';

/** Who is met: an avatar or a hero, the name, and a word between the two such as the round. */
export interface Rival {
  icon: number;
  name: string;
  text?: string;
}
function showPlayer(item: ArenaCopyPlayerItem, { icon, name }: Rival): void {
  item.playerAvatarItem.headOrHeroId = icon;
  item.txt_name.text = name;
}

/** Announces both players before the first blow, in the arena and all ladders. */
export class ArenaCopyView extends CopyBaseView<Fields> {
  /** `stays`: milliseconds for which both can be read. */
  constructor(private readonly stays = 3000) {
    super(PackNameEnum.Arena, 'ArenaCopyView');
  }
  override initOptUI(): void {
    // presses go to the battle below
    this.touchable = false;
  }
  /** Without a rival, as in a resumed battle, nothing is announced. */
  announce(rival?: Rival): void {
    if (rival) this.show({ rival });
  }
  override updateAll({ rival }: { rival: Rival }): void {
    const { view } = this;
    showPlayer(view.item_my, { icon: ownLook()[DressType.Avatar]!, name: Cache.role.playerInfo?.name ?? '' });
    showPlayer(view.item_other, rival);
    view.txt_desc.text = rival.text ?? '';
    timer.clear(this, this.hide);
    this.begin();
  }
  /** Nobody would see it behind the loading screen, which stays until both sides are there. */
  private begin(): void {
    const { c_vs, t0 } = this.view;
    const isSeen = !LayerManager.Loading.children.length;
    c_vs.selectedPage = isSeen ? 'versusBanner' : 'hidden';
    if (isSeen) t0.play(() => timer.once(this.stays, this, this.hide));
    else timer.frameOnce(1, this, this.begin);
  }
  override onHide(): void {
    timer.clear(this, this.begin);
    timer.clear(this, this.hide);
    this.view.t0.stop();
    super.onHide();
  }
}
