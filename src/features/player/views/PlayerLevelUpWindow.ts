import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { levelTable } from '#core/tables/t_level';
import { RewardUtil } from '#rules/items/RewardUtil';
import { sumRewards, writeRewards } from '#rules/items/rewardText';
import type { PlayerLevelUpWindow as Fields, PlayerFunctionOpenItem as ItemFields } from '#ui/fields/Player';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { FlyUtil } from '#widgets/FlyUtil';

interface Opened {
  icon: string;
  openDesc: string;
}
interface Shown {
  preLevel: number;
  level: number;
}
/** Seconds, and how many features can be read in them; each further one takes another second. */
const [STAYS, AT_ONCE] = [5, 3];
/** From here its parts slide in: they don't leave the window. */
const ASIDE = -50;

/** A feature that the level unlocks. */
export class PlayerFunctionOpenItem extends ListRenderer<Opened, ItemFields> {
  override setData(opened: Opened): void {
    super.setData(opened);
    this.view.txt_desc.text = opened.openDesc;
    this.view.loader_icon.url = `assets/icon/predict/${opened.icon}.png`;
  }
}

/** Shows the new level and what it unlocks. */
export class PlayerLevelUpWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Player, 'PlayerLevelUpWindow');
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'loader_bg', PackNameEnum.Common);
    this.ui3dEffect.addEffect3d('UI_djts_01', this.view.scene);
  }
  override updateAll(data?: Shown): void {
    const { view } = this;
    if (data) {
      view.txt_previousLevel.text = String(data.preLevel);
      view.txt_newLevel.text = String(data.level);
      // a night of idling may bring several levels at once; the newest features come first
      const reached = levelTable.all().filter(({ level }) => level > data.preLevel && level <= data.level);
      const rewards = writeRewards(sumRewards(reached.map((row) => row.rewards)));
      view.list_newLevelIcons.data = RewardUtil.parseConsumeToItemDatas(rewards);
      const opened = reached.reverse().flatMap((row) =>
        [
          [row.openIcon1, row.openText1],
          [row.openIcon2, row.openText2],
          [row.openIcon3, row.openText3],
        ].filter(([icon]) => icon),
      );
      const next = levelTable.all().find(({ level, openIcon1 }) => level > data.level && openIcon1);
      view.list_functionsOpenedLevel.text = next
        ? Lang.get('{0}级开放下一个新功能', next.level)
        : Lang.get('已全部开放');
      view.list_functionsOpenedLevel.data = opened.map(([icon, openDesc]) => ({ icon, openDesc }));
    }
    FlyUtil.fromLeft([view.group_levelGroup, view.list_newLevelIcons, view.list_functionsOpenedLevel], ASIDE);
    this.closeIn(STAYS + Math.max(0, view.list_functionsOpenedLevel.numItems - AT_ONCE));
    AudioManager.playUISound('player_level_up');
  }
}
