/*
 * Shows the relations that one ship belongs to and lets the player activate them. The window
 * filters and sorts the rows, and each list item then fills its ship list, attributes and button
 * from Cache.zhanjian. A press sends the request through GameProxy; its callback only shows a
 * notice, and the list is built again when ZhanJianInfoUpdate arrives.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ZhanJianRelationRow } from '#core/tables/t_zhan_jian_relation';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import type { ZhanJianRelationWindow as Fields, ZhanJianRelationItem as ItemFields } from '#ui/fields/ZhanJian';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** Ships that give a bonus when all of them have certain stars. */
export class ZhanJianRelationItem extends ListRenderer<ZhanJianRelationRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_active.onClick(this, () => {
      // The handler is bound once for the item, so it asks for the row held at the time of the
      // press.
      const row = this.getData();
      if (row && Cache.zhanjian.isCanRelation(row))
        GameProxy.zhanjian.activeZhanJianRelation(row.id, () => notices.roll(Lang.get('激活成功')));
    });
  }
  override setData(row: ZhanJianRelationRow): void {
    super.setData(row);
    const { view } = this;
    const isReady = Cache.zhanjian.isCanRelation(row);
    view.zhanjianList.extData = { isActive: true, star: row.star, red: false };
    view.zhanjianList.data = row.membersList;
    view.attrList.data = AttrUtil.parseByAttributes(row.attributes);
    view.btn_active.title = Lang.get(Cache.zhanjian.isActiveRelation(row.id) ? '已激活' : '激 活');
    view.btn_active.enabled = !!isReady;
    view.txt_tip.text = Lang.get('连携{0}星激活', row.star);
    RedTipUtil.setCompRedTip(view.btn_active, isReady);
  }
}

/** The relations of a ship; those that can be activated come first. */
export class ZhanJianRelationWindow extends BaseWindow<Fields> {
  private ship = 0;

  constructor() {
    super(PackNameEnum.ZhanJian, 'ZhanJianRelationWindow');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, this.refresh);
  }
  /**
   * Without a ship number, or with 0, the window keeps what it shows.
   */
  override updateAll(ship?: number): void {
    if (!ship) return;
    this.ship = ship;
    this.refresh();
  }
  private refresh(): void {
    // The sort key: 0 can be activated now, 1 not yet, 2 is active already. The active test comes
    // first, so an active relation goes last whatever isCanRelation says.
    const place = (row: ZhanJianRelationRow): number =>
      Cache.zhanjian.isActiveRelation(row.id) ? 2 : Cache.zhanjian.isCanRelation(row) ? 0 : 1;
    const rows = ZhanJianConfig.getRelationCfgs().filter((row) => row.membersList.includes(this.ship));
    // The sort is stable, so rows with the same key keep the order of the config.
    this.view.list_relations.setVirtualData(rows.toSorted((a, b) => place(a) - place(b)));
  }
}
