import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { isOwnRow, ownRow, whoseRow } from '#rules/ranks/ownRow';
import { faceOf } from '#rules/ranks/rowOfCard';
import { LAST_PLACE } from '#rules/ranks/Toplist';
import { type GList, ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import type { PlayerAvatarItem } from '#widgets/cells/playerCells';
import { type Figure, showPodium, showRank } from '#widgets/cells/showRank';

const MOST_ROWS = 99;
const PLACES = [1, 2, 3] as const;

interface RowFields {
  avatar?: PlayerAvatarItem;
  txt_name?: GTextField;
}
/** A row of a ranking. Subclasses say what it shows beside place and name. */
export abstract class RankRow<Fields extends object> extends ListRenderer<TToplist, Fields & RowFields> {
  isOwn = false;

  override initOptUI(): void {
    const { avatar } = this.view;
    if (avatar) opensCard(avatar, () => (this.hasCard ? whoseRow(this.getData()) : null));
  }
  /** Whether a press on the face opens the player's card. */
  protected get hasCard(): boolean {
    return !this.isOwn;
  }
  override setData(row: TToplist | undefined): void {
    super.setData(row);
    if (!row) return;
    const { avatar, txt_name } = this.view;
    showRank(this, row.rank > LAST_PLACE ? 0 : row.rank, this.isOwn);
    const face = faceOf(row);
    if (txt_name) txt_name.text = face.name;
    if (avatar) {
      avatar.look = face.dressShows;
      avatar.level = face.level;
    }
    this.showValue(row);
  }
  protected abstract showValue(row: TToplist): void;
}

/** A ranking of the server: the first three as figures, a list, and the player's own place. */
export abstract class RankWindow extends BaseWindow {
  protected rows: readonly TToplist[] = [];

  constructor(
    component: string,
    private readonly listName: string,
    /** Number of the ranking. */
    protected readonly type: number,
  ) {
    super(PackNameEnum.Rank, component);
  }
  override initOptUI(): void {
    this.ownRow.isOwn = true;
    this.list.animateType = ListAnimation.FadeIn;
    for (const place of PLACES) opensCard(this.getGObject(`hero${place}`)!, () => whoseRow(this.rows[place - 1]));
    showPodium(this.view);
  }
  private get list(): GList {
    return this.getGObject<GList>(this.listName)!;
  }
  private get ownRow(): RankRow<object> {
    return this.getGObject<RankRow<object>>('selfItem')!;
  }
  override updateAll(): void {
    this.ask((rows) => this.showRows(rows));
  }
  protected ask(told: (rows: readonly TToplist[]) => void): void {
    GameProxy.rank.getRank(this.type, this, ({ records }) => told(records));
  }

  private showRows(all: readonly TToplist[]): void {
    this.rows = all.slice(0, MOST_ROWS);
    showPodium(
      this.view,
      this.rows.map((row) => this.figureOf(row)),
    );
    const { list } = this;
    list.setVirtualData(this.rows);
    list.scrollToView(0);
    list.doAnimateShow();
    // the list only holds the first places
    this.ownRow.setData(all.find((row) => this.isOwn(row)) ?? this.makeOwn());
  }
  /** Who stands on the podium for a row. */
  protected figureOf(row: TToplist): Figure {
    return faceOf(row);
  }
  protected isOwn(row: TToplist): boolean {
    return isOwnRow(row);
  }
  /** The player's own row, when they aren't in the ranking. */
  protected makeOwn(): TToplist {
    return ownRow([], { value: this.ownValue });
  }
  protected get ownValue(): number {
    return 0;
  }
}
