/*
 * Lists the player's recorded arena fights, each seen from the player's side, and leads into their
 * replays. The window asks for the recordings whenever it is updated and wraps each one in a
 * VideoRecordInfo. The rows then work out which side the player was on and read the result, the
 * points and the opponent accordingly.
 */
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { DateUtil } from '#core/time/DateUtil';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { ownLook } from '#rules/player/ownLook';
import type { ArenaRecordWindow as Fields, ArenaRecordItem as ItemFields } from '#ui/fields/Arena';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * The two sides, used as keys into forcePlayers, extend and dressShows, and compared with victor.
 */
const [ATTACKER, DEFENDER] = [1, 2];

/** A fight of the player's: one they started, or one in which they were attacked. */
export class ArenaRecordItem extends ListRenderer<VideoRecordInfo, ItemFields> {
  override initOptUI(): void {
    this.view.btn_video.onClick(this, () => {
      // The data in back reaches the arena's page as second, which makes the page open this window
      // again after the replay.
      ViewManager.hideView(ModuleType.Arena, PanelType.ArenaRecordWindow);
      const back = { second: PanelType.ArenaRecordWindow };
      watch(this.getData()!.id, CopyType.Arena, [ModuleType.Arena, PanelType.ArenaEntence1Panel, back]);
    });
  }
  override setData(record: VideoRecordInfo): void {
    super.setData(record);
    if (!record) return;
    const { view } = this;
    const { victor, extend, dressShows, time } = record.baseInfo;
    // Only the attacker is compared; if that is somebody else, the player is taken to be the
    // defender.
    const attacked = EntityUtils.isMySelf(record.forcePlayers[ATTACKER]?.entityId);
    const [own, other] = attacked ? [ATTACKER, DEFENDER] : [DEFENDER, ATTACKER];
    // A missing entry counts as 0 and shows as unchanged. 15 becomes "+15" with the page up, while
    // -8 brings its own sign and gives "-8" with down.
    const change = Number(extend[own] ?? 0);
    // Told from the player's side: "attacked" means that the player started the fight.
    view.c_type.selectedPage = attacked ? 'attacked' : 'defended';
    view.c_success.selectedPage = victor === own ? 'won' : 'lost';
    view.c_score.selectedPage = change ? (change > 0 ? 'up' : 'down') : 'same';
    view.txt_score.text = change ? `${change > 0 ? '+' : ''}${change}` : Lang.get('不变');
    view.txt_date.text = DateUtil.format(' yyyy-MM-dd hh:mm:ss', time);
    view.txt_name_my.text = Cache.role.playerInfo?.name ?? '';
    view.item_my.look = ownLook();
    view.txt_name_other.text = record.forcePlayers[other]?.name ?? '';
    // The opponent's look comes from the recording, while the player's own name and look above are
    // the present ones.
    view.item_other.look = dressShows[other]?.maps ?? {};
  }
}

/** The player's last fights in the arena, each with its replay. */
export class ArenaRecordWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Arena, 'ArenaRecordWindow');
  }
  override updateAll(): void {
    const { list_record, txt_tip } = this.view;
    GameProxy.video.getPersonalCopyVideoList(CopyType.Arena, (videos) => {
      // List and tip change only with the answer; until then they keep what they showed before.
      list_record.data = videos.map((video) => new VideoRecordInfo(video));
      txt_tip.visible = !videos.length;
    });
  }
}
