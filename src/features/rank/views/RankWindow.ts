import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { ownLook } from '#rules/player/ownLook';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { PlayerAvatarItem } from '#widgets/cells/playerCells';
import { heroOfFace, showPodium, showRank } from '#widgets/cells/showRank';

const MOST_ROWS = 99;
const LAST_RANK = 100;
const PLACES = [1, 2, 3] as const;

const identityOf = ({ entityType, proxyId, serverId, entityId }: TToplist): Identity =>
  new Identity(entityType, proxyId, serverId, entityId);
const openCard = (row?: TToplist): void => {
  if (row) Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, identityOf(row));
};

interface RowFields {
  avatar?: PlayerAvatarItem;
  txt_name?: GTextField;
}
/** A row of any ranking. Each kind says what it shows beside place and name. */
export abstract class RankRow<Fields extends object> extends ListRenderer<TToplist, Fields & RowFields> {
  isOwn = false;

  override initOptUI(): void {
    this.view.avatar?.on('click', this, () => openCard(this.isOwn ? undefined : this.getData()));
  }
  override setData(row: TToplist | undefined): void {
    super.setData(row);
    if (!row) return;
    const { avatar, txt_name } = this.view;
    showRank(this, row.rank > LAST_RANK ? 0 : row.rank, this.isOwn);
    if (txt_name) txt_name.text = row.property1;
    if (avatar) {
      avatar.setData({ headId: Number(row.property3), headBoxId: Number(row.extend) });
      avatar.level = Number(row.property2);
    }
    this.showValue(row);
  }
  protected abstract showValue(row: TToplist): void;
}

/** A ranking of the server: the best three in full length, a list, and the player's own place. */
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
    for (const place of PLACES)
      this.getGObject<GButton>(`hero${place}`)!.onClick(this, () => this.openFigure(this.rows[place - 1]));
    this.showRows([]);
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
    const best = this.rows.slice(0, PLACES.length).map((row) => this.figureOf(row));
    showPodium(
      this.view,
      best.map(({ name, head }) => ({ name, heroId: heroOfFace({ 1: Number(head) }) })),
    );
    const list = this.getGObject<GList>(this.listName)!;
    list.setVirtualData(this.rows);
    list.scrollToView(0);
    list.doAnimateShow();
    // the list ends before the last places
    this.ownRow.setData(all.find((row) => this.isOwn(row)) ?? this.makeOwn());
  }
  /** Who stands for a row on the podium. */
  protected figureOf({ property1, property3 }: TToplist): { name: string; head: string } {
    return { name: property1, head: property3 };
  }
  protected openFigure(row?: TToplist): void {
    openCard(row);
  }
  protected isOwn(row: TToplist): boolean {
    return identityOf(row).sign === Cache.role.entityId?.sign;
  }
  /** The player's row where the ranking has none. */
  protected makeOwn(): TToplist {
    const { 1: head = 0, 2: frame = 0 } = ownLook();
    return record(TToplist, {
      property1: Cache.role.playerInfo?.name ?? '',
      property2: String(Cache.role.level),
      property3: String(head),
      extend: String(frame),
      value: this.ownValue,
    });
  }
  protected get ownValue(): number {
    return 0;
  }
}
