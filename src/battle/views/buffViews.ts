/*
 * Lists both sides' fighters with their buffs and, after a click on a row, shows one fighter's
 * buffs with the time that each has left. CopyBuffView hands out the fighters; a row reads the
 * active buffs itself, sums them for its icons and keeps the unsummed list for the details. The
 * details filter that kept list by the battle's clock and don't read the fighter's buffs again. A
 * detail row whose buff has run out raises UpdateBuffView, upon which both windows, as far as they
 * are shown, fill themselves anew.
 */
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { buffTable } from '#core/tables/t_buff';
import { timer } from '#engine/stage/Timer';
import { record } from '#net/records';
import { SFightBuff } from '#protocol/fight';
import { TPlayerRole } from '#protocol/playerrows';
import { isActive } from '#scene/fighters/Buffs';
import type { HeadObject } from '#scene/fighters/HeadObject';
import type {
  BuffTips,
  BuffView,
  CopyBuffCellLeft as CellFields,
  CopyBufferDetailItem as DetailFields,
  CopyBuffItem as ItemFields,
} from '#ui/fields/Copy';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem } from '#widgets/cells/HeroItem';
import { lookOf } from '#widgets/cells/lookOf';
import { FightLogic } from '../FightLogic';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.CopyBufferTips]: BuffsOfFighter;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** A buff in a list has run out. */
    [LocalEventName.UpdateBuffView]: [];
  }
}

/** A fighter with the buffs that its row has shown. */
interface BuffsOfFighter {
  fighter: HeadObject;
  /**
   * Fixed at the moment the row was filled: buffs gained later are missing here until the row is
   * filled and clicked again.
   */
  buffers: readonly SFightBuff[];
}
/**
 * The dead count as having no buffs, whatever their list still holds.
 */
const activeOf = (fighter: HeadObject): SFightBuff[] =>
  fighter.isDead ? [] : fighter.buffers.active(FightLogic.ins.clock);
/** Foes with a figure of their own have a face of their own. */
function showFace(face: HeroItem, { attr: { heroId, level, star, monsterId } }: HeadObject): void {
  face.setData(record(TPlayerRole, { heroId, level, star }));
  // Has to follow setData, so that the monster's icon replaces the one chosen by heroId. A
  // monsterId of 0 keeps the hero's face.
  if (monsterId) face.view.loader_icon.url = lookOf(monsterId).icon;
}

export class CopyBuffItem extends ListRenderer<SFightBuff, ItemFields> {
  override setData(buff: SFightBuff): void {
    super.setData(buff);
    const row = buffTable.get(buff.buffId);
    // A buffId without a row is logged, and neither icon nor number is set.
    if (!row) {
      Framework.logError(`找不到t_buff id=${buff.buffId}的配置`);
      return;
    }
    this.view.buffIcon.url = URLManager.getBuffIcon(row.icon);
    this.view.num.text = String(buff.overlay);
  }
}

/** A fighter and what works on it; buffs of one kind count together. */
class CopyBuffCell extends ListRenderer<HeadObject, CellFields> {
  /**
   * Active buffs from the last setData, each with its own endTime. The click hands these over,
   * since the summed records below carry only buffId and overlay.
   */
  private buffers: readonly SFightBuff[] = [];

  override initOptUI(): void {
    this.onClick(this, () => {
      const fighter = this.getData();
      if (fighter) ViewManager.showView(ModuleType.Copy, PanelType.CopyBufferTips, { fighter, buffers: this.buffers });
    });
  }
  override setData(fighter: HeadObject, index = 0): void {
    super.setData(fighter);
    const { heroItem, buffList, c, bgBright, bgDark } = this.view;
    showFace(heroItem, fighter);
    heroItem.setGrayedIcon(fighter.isDead);
    // Two buffs with the same buffId and overlays of 2 and 1 become one icon with 3. New records
    // hold the sums, so the fighter's own buffs stay unchanged.
    const sums = new Map<number, SFightBuff>();
    this.buffers = activeOf(fighter);
    for (const { buffId, overlay } of this.buffers) {
      const before = sums.get(buffId)?.overlay ?? 0;
      sums.set(buffId, record(SFightBuff, { buffId, overlay: before + overlay }));
    }
    buffList.data = [...sums.values()];
    c.selectedIndex = fighter.isDead ? 1 : 0;
    // Rows alternate, starting bright with index 0.
    bgBright.visible = index % 2 === 0;
    bgDark.visible = index % 2 === 1;
  }
}
export class CopyBuffCellLeft extends CopyBuffCell {}
export class CopyBuffCellRight extends CopyBuffCell {}

/** Both sides' fighters with their buffs. */
export class CopyBuffView extends BaseWindow<BuffView> {
  constructor() {
    super(PackNameEnum.Copy, 'BuffView');
  }
  override initOptUI(): void {}
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FightBufferUpdate, this, this.later);
    this.addAutoLocalEvent(LocalEventName.UpdateBuffView, this, this.later);
    this.addAutoLocalEvent(LocalEventName.ExitCopy, this, this.later);
    this.addAutoLocalEvent(LocalEventName.FightTestCopyEnd, this, this.later);
  }
  /** Waits until the end of the frame, since one blow may change many buffs. */
  private later(): void {
    // Repeated calls before the deferred one runs lead to a single refill.
    timer.callLater(this, this.updateAll);
  }
  override updateAll(): void {
    const { ins } = FightLogic;
    if (!this.isShow && !this.view) return;
    this.view.lname.text = ins.names.own;
    this.view.rname.text = ins.names.foe;
    this.view.listL.data = ins.membersOf(true);
    this.view.listR.data = ins.membersOf(false);
  }
}

export class CopyBufferDetailItem extends ListRenderer<SFightBuff, DetailFields> {
  override setData(buff: SFightBuff, index = 0): void {
    super.setData(buff);
    const { c, bufferName, content, buffItem } = this.view;
    c.selectedIndex = index % 2;
    const row = buffTable.get(buff.buffId);
    if (!row) {
      Framework.logError(`找不到t_buff里id=${buff.buffId}的配置`);
      return;
    }
    buffItem.setData(buff);
    bufferName.text = `${row.name}x${buff.overlay}`;
    content.text = row.desc;
    this.showTime();
  }
  override onShow(): void {
    // The text is first written by setData; from then on this loop renews it once a second until
    // the row hides.
    timer.loop(1000, this, this.tick);
  }
  override onHide(): void {
    timer.clear(this, this.tick);
  }
  private tick(): void {
    const buff = this.getData();
    // Buffs without an end have nothing to count, and during a pause the battle's clock gives no
    // reason to redraw.
    if (!buff || buff.endTime === -1 || FightLogic.ins.isPause) return;
    this.showTime();
    if (FightLogic.ins.clock < buff.endTime) return;
    // Stopped before the event goes out, or a row that stays shown would raise it again every
    // second. The text already says that the buff is over, because showTime ran first.
    timer.clear(this, this.tick);
    Dispatcher.raise(LocalEventName.UpdateBuffView);
  }
  private showTime(): void {
    const { endTime } = this.getData()!;
    // Rounded up, 1200 milliseconds read as 2 seconds, and the text for an expired buff appears at
    // exactly 0. An endTime of -1 would make this negative, so it is tested before the sign of
    // left.
    const left = endTime - FightLogic.ins.clock;
    const seconds = `${Math.ceil(left / 1000)}${Lang.get('秒后失效')}`;
    this.view.bufferTime.text = endTime === -1 ? Lang.get('无限时') : left > 0 ? seconds : Lang.get('已失效');
  }
}

/** What works on one fighter, in full. */
export class CopyBufferTips extends BaseWindow<BuffTips> {
  /**
   * Kept from updateAll, because UpdateBuffView brings no data with which to fill the window
   * again.
   */
  private row?: BuffsOfFighter;

  constructor() {
    super(PackNameEnum.Copy, 'BuffTips');
  }
  override initOptUI(): void {}
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.UpdateBuffView, this, () => this.fill());
    this.addAutoLocalEvent(LocalEventName.ExitCopy, this, () => this.close());
  }
  override updateAll(row: BuffsOfFighter): void {
    this.row = row;
    this.fill();
  }
  private fill(): void {
    if (!this.row) return;
    const { fighter, buffers } = this.row;
    const { names } = FightLogic.ins;
    this.view.playerName.text = fighter.self ? names.own : names.foe;
    // Fighters without a hero's row take their name from the look of their monster.
    this.view.heroName.text = fighter.thero?.name ?? lookOf(fighter.attr.monsterId).name;
    showFace(this.view.heroItem, fighter);
    // Filtering the kept list again drops what has run out since the click and leaves the list
    // itself unchanged.
    this.view.list.data = buffers.filter((buff) => isActive(buff, FightLogic.ins.clock));
  }
}
