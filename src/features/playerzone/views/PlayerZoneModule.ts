/*
 * Fills the player's own profile from the caches and opens the windows and screens that its
 * buttons lead to. initOptUI() binds the clicks and the two combo boxes, while addListenerOnShow()
 * ties events to the methods that redraw. updateAll() draws the whole page through showName(),
 * fillCities() and showDress(), and the last of these also calls showAssistant(); the events call
 * these smaller methods directly when one part has changed. The field `model` tells which 3D model
 * is on the page, so it has to change together with the model itself.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { assistantTable } from '#core/tables/t_assistant';
import { heroTable } from '#core/tables/t_hero';
import { provinceTable } from '#core/tables/t_province';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { ChatConfig } from '#rules/chat/ChatConfig';
import { companion } from '#rules/player/companion';
import { DressType, MEDAL_SLOTS } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import type { Main } from '#ui/fields/PlayerZone';
import { redDots } from '#ui/hooks/redDots';
import { ViewManager } from '#ui/ViewManager';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { viewHero } from '#widgets/cells/viewHero';
import { RedTip } from '#widgets/reddots/RedTip';

const BEST = 5;
/**
 * Values of `sex` in the player's data. With another value, or before the data is there,
 * showName() hides both marks.
 */
const [MAN, WOMAN] = [1, 2];

/**
 * Pairs of a button's name and the panel it opens in the PlayerZone module. `as const` keeps the
 * names literal, so view[name] is checked against the fields of the view. Buttons that lead to
 * another module are bound one by one in initOptUI().
 */
const WINDOWS = [
  ['btn_rename', PanelType.PlayerZoneRenameWindow],
  ['btn_change1', PanelType.PlayerZoneDressUpWindow],
  ['btn_picture', PanelType.PlayerZoneAssistantWindow],
  ['btn_career', PanelType.PlayerZoneCareerWindow],
  ['btn_msg', PanelType.PlayerZoneMsgWindow],
] as const;

/** The player's own profile, with the button to the settings. */
export class PlayerZoneModule extends BaseWindow<Main> {
  /**
   * The model that showDress() added last, or an empty string when none is shown.
   */
  private model = '';

  constructor() {
    super(PackNameEnum.PlayerZone, 'Main', ModuleType.PlayerZone);
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('bg.png');
    view.avatar.on('click', this, () => ViewManager.showView(ModuleType.PlayerZone, PanelType.PlayerZoneDressUpWindow));
    for (const [name, panel] of WINDOWS) {
      view[name].onClick(this, () => ViewManager.showView(ModuleType.PlayerZone, panel));
    }
    view.btn_worldLevel.onClick(this, () => ViewManager.showView(ModuleType.Fight, PanelType.WordLevelWindow));
    view.btn_change2.onClick(this, () => notices.roll(Lang.get('暂未开启')));
    view.btn_set.onClick(this, () => ViewManager.showView(ModuleType.Setting));
    view.list_fiveStrongestHeroes.on('clickItem', this, () => {
      const { roleId } = view.list_fiveStrongestHeroes.selectedData as TPlayerRole;
      if (Cache.role.entityId) viewHero(Cache.role.entityId, roleId);
    });
    redDots.attach(RedTip.PlayerDressShow, view.btn_change1, 26, -18);
    const provinces = ChatConfig.getProvinces();
    // Labels and values are two parallel lists: the label at index 2 belongs to the value at index
    // 2, so both must come from the same rows in the same order. The ids are kept as strings and
    // turned back with Number() where they are used.
    view.combo_provinceChooser.items = provinces.map(({ province }) => province);
    view.combo_provinceChooser.values = provinces.map(({ provinceId }) => String(provinceId));
    view.combo_provinceChooser.on('changed', this, this.fillCities);
    view.combo_cityChooser.on('changed', this, () => {
      // The order of the two boxes decides which number is the province and which the city.
      const [province, city] = [view.combo_provinceChooser, view.combo_cityChooser].map(({ value }) => Number(value));
      GameProxy.chat.setProvince(province!, city!, () => notices.roll(Lang.get('设置成功')));
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerRenameSuccess, this, this.showName);
    this.addAutoLocalEvent(LocalEventName.PlayerZoneChangeDressShowSuccess, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.PlayerDressShowUpdate, this, this.showDress);
    this.addAutoNetEvent(NetEventName.AssistantSysInfo, this, this.showAssistant);
  }

  override updateAll(): void {
    const { view } = this;
    const { playerInfo, level, entityId } = Cache.role;
    if (!playerInfo || !entityId) return;
    // The number of fans comes with a later answer, so the rest of the page is drawn without
    // waiting for it.
    GameProxy.player.getPlayerFansNum(entityId, (count) => {
      view.txt_fans.text = String(count);
    });
    this.showName();
    view.bar_exp.titleType = 'ratio';
    // A level without a row takes the player's own experience as the maximum, which shows a full
    // bar: 300 points then stand against 300.
    view.bar_exp.max = PlayerConfig.getLevelInfo(level)?.exp ?? playerInfo.exp;
    view.bar_exp.value = playerInfo.exp;
    view.txt_level.text = String(level);
    view.txt_id.text = String(playerInfo.playerId);
    view.txt_guild.text = Cache.guild.myGuildInfo?.guildName || Lang.get('暂无');
    view.txt_arena.text = Cache.transcendencyGame.gradeCfg?.name ?? '';
    view.txt_heroNum.text = `${Cache.player.getHeroCount()}/${heroTable.all().length}`;
    view.list_fiveStrongestHeroes.data = Cache.player.getTopNRoles(BEST);
    const { provinceInfo } = Cache.chat;
    // The province has to be chosen before fillCities() runs, because that method reads the box to
    // find the cities. Without province data in the cache the box is left as it is.
    if (provinceInfo) view.combo_provinceChooser.value = String(provinceInfo.provinceId);
    this.fillCities();
    this.showDress();
  }
  private showName(): void {
    const { name = '', sex } = Cache.role.playerInfo ?? {};
    this.view.txt_name.text = name;
    this.view.img_maleMark.visible = sex === MAN;
    this.view.img_femaleMark.visible = sex === WOMAN;
  }
  /**
   * Rebuilds the city list for the province now in the box. It runs on a full redraw and also when
   * the player picks another province, so it can't assume that the box agrees with the cache.
   */
  private fillCities(): void {
    const { combo_provinceChooser: province, combo_cityChooser: city } = this.view;
    const cities = provinceTable.where({ provinceId: Number(province.value) });
    city.items = cities.map((row) => row.city);
    city.values = cities.map(({ cityId }) => String(cityId));
    const { provinceInfo } = Cache.chat;
    // The box holds a string and the cache a number, so the id is converted before the strict
    // comparison. The saved city is selected only under its own province.
    const isHome = provinceInfo && String(provinceInfo.provinceId) === province.value;
    city.value = isHome ? String(provinceInfo.cityId) : '';
    // one of another province is still to be chosen
    if (!isHome) city.title = Lang.get('城市');
  }

  private showDress(): void {
    const { view } = this;
    const { playerZone } = Cache;
    view.avatar.look = ownLook();
    view.loader_title.url = playerZone.getDressIconUrlByType(DressType.Title);
    view.loader_dressBg.url =
      playerZone.getDressIconUrlByType(DressType.Background) ||
      URLManager.getImgUrl('info_bg.png', PackNameEnum.PlayerZone);
    // The list gets exactly MEDAL_SLOTS entries, however many medals are stored. With three slots
    // and just medal 41 in the first, the data is 41, 0, 0.
    view.list_threeMedals.data = Array.from({ length: MEDAL_SLOTS }, (_, slot) => playerZone.dressedMedals[slot] ?? 0);
    this.showAssistant();
    const model = companion()?.model;
    // showDress() runs on every change of dress, so a model that already stands there isn't added
    // a second time.
    if (!model || model === this.model) return;
    this.model = model;
    this.ui3dEffect.addModel3d(URLManager.getUIModel(model), view.heroModel);
  }
  /** Who helps on the ship just now. */
  private showAssistant(): void {
    const { c_assistant, loader_assistant, txt_assistant } = this.view;
    // The row of level 0 stands for the assistant type now in use. If no row fits, the index gives
    // undefined and the page 'nobody' is shown, with picture and name left untouched.
    const row = assistantTable.where({ type: Cache.assistant.curFight, level: 0 })[0];
    c_assistant.selectedPage = row ? 'chosen' : 'nobody';
    if (!row) return;
    loader_assistant.url = URLManager.getImgUrl(`pic2/${row.picture}.png`, PackNameEnum.Assistant);
    txt_assistant.text = row.name;
  }
  override onHide(): void {
    this.ui3dEffect.clearModel3d();
    // Forgets the model that was just cleared. Otherwise showDress() would take it for still
    // present at the next opening and leave the place empty.
    this.model = '';
    super.onHide();
  }
}
