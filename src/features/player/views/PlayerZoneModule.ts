/*
 * Fills the profile screen of the player who is logged in and opens the windows that belong to it.
 * initOptUI wires the buttons, and updateAll copies the role, guild and hero data from the Cache
 * into the view. The number of fans is asked through GameProxy and written when its callback runs.
 * showName serves both updateAll and the rename event, so a new name appears without filling the
 * rest again. showHeroes adds a 3D model, which onHide clears.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { heroTable } from '#core/tables/t_hero';
import { GameProxy } from '#net/GameProxy';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import type { Main } from '#ui/fields/PlayerZone';
import { ViewManager } from '#ui/ViewManager';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';

const BEST = 5;
/** Everybody begins the ranked matches here. */
const FIRST_GRADE = 1;
/**
 * The value of `sex` that shows the male mark. Any other value, a missing one included, shows the
 * female mark.
 */
const MAN = 1;

/**
 * Pairs a button of the view with the panel that it opens. `as const` keeps the names literal, so
 * that `view[name]` in initOptUI is checked against the fields of the view.
 */
const WINDOWS = [
  ['btn_rename', PanelType.PlayerZoneRenameWindow],
  ['btn_change1', PanelType.PlayerZoneDressUpWindow],
  ['btn_picture', PanelType.PlayerZoneAssistantWindow],
  ['btn_career', PanelType.PlayerZoneCareerWindow],
  ['btn_msg', PanelType.PlayerZoneMsgWindow],
] as const;

/** The player's own profile, and the way to the settings. */
export class PlayerZoneModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'Main', ModuleType.PlayerZone);
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('info_bg.png', 'loader_dressBg');
    for (const [name, panel] of WINDOWS) {
      view[name].onClick(this, () => ViewManager.showView(ModuleType.PlayerZone, panel));
    }
    view.btn_worldLevel.onClick(this, () => ViewManager.showView(ModuleType.Fight, PanelType.WordLevelWindow));
    view.btn_change2.onClick(this, () => notices.roll(Lang.get('暂未开启')));
    view.btn_set.onClick(this, () => ViewManager.showView(ModuleType.Setting));
    // nobody knows the cities yet
    for (const chooser of [view.combo_provinceChooser, view.combo_cityChooser]) chooser.visible = false;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerRenameSuccess, this, this.showName);
  }

  override updateAll(): void {
    const { view } = this;
    const { playerInfo, level, entityId } = Cache.role;
    // Until the role has both its info and its id, the screen keeps what it has and no request
    // goes out.
    if (!playerInfo || !entityId) return;
    GameProxy.player.getPlayerFansNum(entityId, (count) => {
      view.txt_fans.text = String(count);
    });
    this.showName();
    view.bar_exp.titleType = 'ratio';
    // A level without a row in the config takes the player's own exp as maximum, so the bar is
    // full: 300 exp gives 300/300.
    view.bar_exp.max = PlayerConfig.getLevelInfo(level)?.exp ?? playerInfo.exp;
    view.bar_exp.value = playerInfo.exp;
    view.txt_level.text = String(level);
    view.txt_id.text = `ID ${playerInfo.playerId}`;
    view.txt_guild.text = Cache.guild.myGuildInfo?.guildName || Lang.get('暂无');
    view.txt_arena.text = gradematchGradeTable.get(FIRST_GRADE)?.name ?? '';
    view.txt_heroNum.text = `${Cache.player.getHeroCount()}/${heroTable.all().length}`;
    this.showHeroes();
  }
  private showName(): void {
    const { name = '', sex } = Cache.role.playerInfo ?? {};
    this.view.txt_name.text = name;
    this.view.img_maleMark.visible = sex === MAN;
    this.view.img_femaleMark.visible = sex !== MAN;
  }
  /** The strongest one stands for the player. */
  private showHeroes(): void {
    const heroes = Cache.player.getTopNRoles(BEST);
    this.view.list_fiveStrongestHeroes.data = heroes;
    // Without heroes the lookup uses id 0. If no row is found, the avatar and the model are left
    // as they are, but the list above has already been set.
    const first = heroTable.get(heroes[0]?.heroId ?? 0);
    if (!first) return;
    this.view.avatar.heroId = first.id;
    this.ui3dEffect.addModel3d(URLManager.getUIModel(first.model), this.view.heroModel);
  }
  override onHide(): void {
    // Takes away the model that showHeroes added, before the base class does its own part of
    // hiding.
    this.ui3dEffect.clearModel3d();
    super.onHide();
  }
}
