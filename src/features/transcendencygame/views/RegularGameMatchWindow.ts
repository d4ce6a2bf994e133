/*
 * Takes a regular or king match from the search for a rival to the start of the fight. The state
 * lives in the cache and moves from None to Seeking, Found and Fighting; press acts on it, and
 * showMatch redraws when MATCH_CHANGED is raised. A found rival starts a countdown that goes on
 * after the window is closed, so enter must work with or without the window in sight. The player's
 * own side is drawn apart from this and follows changes of the line-up.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { StringUtil } from '#core/values/StringUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { timer } from '#engine/stage/Timer';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type {
  RegularGameMatchWindow as Fields,
  TranscendencyGameFormationGrid as GridFields,
} from '#ui/fields/TranscendencyGame';
import { BaseComponent } from '#ui/parts/BaseComponent';
import type { GLoader } from '#ui/parts/GLoader';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem } from '#widgets/cells/HeroItem';
import { gradePicture, MATCH_CHANGED, Match, MatchType, pictureOf } from '../TranscendencyGameCache';
import { buyAttempt } from './buyAttempt';

const CELLS = [1, 2, 3, 4, 5];
/**
 * Milliseconds between the server's answer and the reveal, during which the search animation goes
 * on.
 */
const REVEAL = 3000;
/** Seconds until the fight begins automatically. */
const QUICK = 5;
const SLOW = 120;
/**
 * Found and Fighting share a page, because the rival stays in sight once the fight has begun.
 */
const PAGES = {
  [Match.None]: 'idle',
  [Match.Seeking]: 'matching',
  [Match.Found]: 'rivalRevealed',
  [Match.Fighting]: 'rivalRevealed',
} as const;

/** A small picture of a line-up. */
export class TranscendencyGameFormationGrid extends BaseComponent<GridFields> {
  /**
   * Fills the five cells by position, counted from 1. A cell without a role is hidden, which also
   * covers a role left from an earlier line-up; a role at a position outside 1 to 5 isn't drawn.
   */
  set roles(roles: ReadonlyMap<number, TPlayerRole>) {
    for (const cell of CELLS) {
      const item = this.getChild<HeroItem>(`item_${cell}`)!;
      const role = roles.get(cell);
      item.visible = !!role;
      if (role) item.role = role;
    }
  }
}

/** Looks for a rival, shows both sides, and starts the fight. */
export class RegularGameMatchWindow extends BaseWindow<Fields> {
  private search?: UIMovieClip;
  private countLeft = 0;
  /** Who stands for the player until the window closes, whatever becomes of the line-up. */
  private ownHero = 0;

  constructor() {
    super(PackNameEnum.TranscendencyGame, 'RegularGameMatchWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('macthMy.png');
    this.loadBg('macthEnemy.png', 'loader_bg2');
    view.myArrange.c_dir.selectedPage = 'ownSide';
    view.hisArrange.c_dir.selectedPage = 'rivalSide';
    view.btn_match.onClick(this, this.press);
    view.btn_cancel.onClick(this, () =>
      ViewManager.showView(ModuleType.Formation, PanelType.FormationTeamView, { copyType: CopyType.GradeMatch }),
    );
    view.checkBox.on('changed', this, () => {
      // Changing the box restarts the count when a rival is waiting: ticking it with 80 seconds
      // left drops to 5, and clearing it goes back to 120. In other states it takes effect at the
      // next count.
      if (Cache.transcendencyGame.match === Match.Found) this.startCount();
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FormationUpdate, this, this.showOwn);
    this.addAutoLocalEvent(MATCH_CHANGED, this, this.showMatch);
  }

  override updateAll(): void {
    const game = Cache.transcendencyGame;
    const name = game.matchType === MatchType.King ? '王者赛匹配' : '常规赛匹配';
    this.view.txt_title.text = Lang.get(name);
    // The title is shown at once and set again when the server answers, with the addition for a
    // promotion match if there is one.
    GameProxy.transcendencyGame.getPlayerGradeUpMatchInfo(({ isGradeUpMatch }) => {
      this.view.txt_title.text = Lang.get(name) + (isGradeUpMatch ? Lang.get('(升段赛)') : '');
    });
    // a fight that was refused or lost with the line leaves nobody waiting
    if (game.match === Match.Fighting && !Cache.copy.isInCopyByType(CopyType.GradeMatch)) game.setMatch(Match.None);
    else this.showMatch();
    this.showOwn();
  }
  override onHide(): void {
    // Cleared so that the next opening picks the hero from the line-up of that time.
    this.ownHero = 0;
    super.onHide();
  }
  private showMatch(): void {
    const { view } = this;
    const { match } = Cache.transcendencyGame;
    view.c_matching.selectedPage = PAGES[match];
    // Found and Fighting offer the way into the fight, the other states a search.
    view.btn_match.title = Lang.get(match === Match.Found || match === Match.Fighting ? '进入挑战' : '匹配对手');
    if (match === Match.Fighting) view.txt_enterTip.text = Lang.get('战斗正在进行');
    // The clip is taken off the view but kept in the field for the next search.
    if (match !== Match.Seeking) this.search?.removeFromParent();
    this.showRival();
  }
  private showGrade(icon: GLoader, text: GTextField, grade: number): void {
    const row = gradematchGradeTable.get(grade);
    // An unknown grade leaves the former picture and name in place.
    if (!row) return;
    icon.url = gradePicture(row);
    text.text = row.name;
  }
  private showOwn(): void {
    const { view } = this;
    const { playerInfo } = Cache.role;
    const team = Cache.formation.teamsOf(CopyType.GradeMatch)[0]!;
    // Until a line-up is set for this copy type, the main one is shown.
    const roles = team.size ? team : Cache.formation.getMainRoles();
    view.txt_myServerName.text = Lang.get('[{0}区]{1}', playerInfo?.oldServer ?? 0, playerInfo?.name ?? '');
    view.loader_mySexIcon.url = pictureOf(`sex${playerInfo?.sex ?? 1}`);
    this.showGrade(view.loader_myGradeIcon, view.txt_myGradeName, Cache.transcendencyGame.playerInfo?.grade ?? 1);
    // Adds up the combat of the roles shown, which gives 0 for an empty line-up.
    view.txt_myCombat.text = StringUtil.formatNumber([...roles.values()].reduce((sum, { combat }) => sum + combat, 0));
    this.view.myArrange.roles = roles;
    // Takes the first filled cell: with cells 3 and 5 in use, the hero of cell 3. Once set, the
    // value isn't replaced by later line-up changes; a 0 is tried again at the next call.
    this.ownHero ||= CELLS.map((cell) => roles.get(cell)).find(Boolean)?.heroId ?? 0;
    view.heroModel.heroId = this.ownHero;
  }
  private showRival(): void {
    const rival = Cache.transcendencyGame.matchAI;
    // Without a rival the old figures stay, hidden or not as the page chosen by showMatch decides.
    if (!rival) return;
    const { view } = this;
    const { name, sex, combat, entityId } = rival.publicPlayer;
    view.txt_rivalServerName.text = Lang.get('[{0}区]{1}', entityId.server, name);
    view.loader_rivalSexIcon.url = pictureOf(`sex${sex}`);
    // For a rival the grade comes in the field extra.
    this.showGrade(view.loader_rivalGradeIcon, view.txt_rivalGradeName, rival.extra);
    view.txt_rivalCombat.text = StringUtil.formatNumber(combat);
    // The rival's heroes are turned into role records keyed by position, the form the grid takes
    // for the player's own side too.
    const roles = rival.heros.map(
      ({ pos, heroId, star, level, combat }) => [pos, record(TPlayerRole, { heroId, star, level, combat })] as const,
    );
    this.view.hisArrange.roles = new Map(roles);
    view.heroModel1.heroId = rival.heros[0]?.heroId ?? 0;
  }

  // ---- from the search to the fight

  private press(): void {
    // The order of the checks is the rule: a running fight comes first, then a settlement, which
    // holds back both entering and searching. A new search needs an attempt left; an unknown
    // number counts as 0 and leads to buying one, with the search as what follows.
    const game = Cache.transcendencyGame;
    if (game.match === Match.Fighting) Cache.copy.isInCopyByType(CopyType.GradeMatch, true);
    else if (game.isSettling) notices.roll(Lang.get('结算中...'));
    else if (game.match === Match.Found) this.enter();
    else if (game.match === Match.Seeking) notices.roll(Lang.get('匹配中...'));
    else if ((game.sGradeMatchPlayerInfo?.challenge ?? 0) > 0) this.seek();
    else buyAttempt('已达到购买上限', () => this.seek());
  }
  private seek(): void {
    const { view } = this;
    const game = Cache.transcendencyGame;
    const code = CopyConfig.getCfgByCopyType(CopyType.GradeMatch)?.code ?? 0;
    // Set before the request, so that a second press meets Seeking and gets a notice instead of
    // sending another request.
    game.setMatch(Match.Seeking);
    // Made at the first search and used again later; showMatch has detached it by then, so it is
    // added to the view each time.
    this.search ??= UIMovieManager.get(PackNameEnum.MCTrancescencyMatch, null, null, 4, 2.5);
    this.search.play();
    view.cnt.addChild(this.search);
    // Stays undefined when the request fails, which is how the step after the answer tells the two
    // outcomes apart.
    let rival: SRivalPlayerInfo | undefined;
    const ask = (): void =>
      GameProxy.transcendencyGame.challenge(
        code,
        (found) => {
          rival = found;
        },
        (error, text) => Network.showErrorMsg(error, text, Lang.get('匹配失败')),
      );
    // Runs when the call is over, whether it succeeded or not. A rival is revealed after the
    // delay; without one the state returns to None, so the player can search again.
    whenAnswered(ask, () => {
      if (rival) timer.once(REVEAL, this, this.reveal, [rival]);
      else game.setMatch(Match.None);
    });
  }
  private reveal(rival: SRivalPlayerInfo): void {
    // The state must be Found before the count starts, because countOn stops in any other state.
    Cache.transcendencyGame.setMatch(Match.Found, rival);
    this.startCount();
  }
  /** Counts down to the fight, also when the window is closed: a match that was found can't be refused. */
  private startCount(): void {
    this.countLeft = this.view.checkBox.selected ? QUICK : SLOW;
    timer.loop(1000, this, this.countOn);
    this.showCount();
  }
  private showCount(): void {
    this.view.txt_enterTip.text = Lang.get('{0}秒后自动进入战斗', this.countLeft);
  }
  /**
   * Runs once a second. From 5 it shows 4, 3, 2 and 1, and enters the fight on the fifth call. If
   * the state has changed by other means, it ends its own loop.
   */
  private countOn(): void {
    if (Cache.transcendencyGame.match !== Match.Found) timer.clear(this, this.countOn);
    else if (--this.countLeft > 0) this.showCount();
    else this.enter();
  }
  private enter(): void {
    // Both the button and the count lead here; stopping the loop first keeps the count from
    // entering a second time.
    timer.clear(this, this.countOn);
    const copy = CopyConfig.getCfgByCopyType(CopyType.GradeMatch);
    Cache.transcendencyGame.setMatch(Match.Fighting);
    // The count may run out after the player has closed the window, so there may be nothing to
    // close.
    if (this.isShow) this.close();
    // If the module isn't on screen, the player is busy elsewhere and the copy is entered with the
    // background flag set.
    const isBehind = !ViewManager.isShow(ModuleType.TranscendencyGame);
    if (copy) Cache.copy.enterCopy(copy.id, copy.mapId, undefined, { showFormat: false, backgrond: isBehind });
  }
}
