import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { timer } from '#engine/stage/Timer';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { CMD_PLAYER_COPY_DATA_LIST, CMD_PLAYER_COPY_DATA_UPDATE } from '#protocol/copyresult';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO } from '#protocol/fight';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { BaseController } from '#ui/controllers/BaseController';
import { whenBack } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import { approached } from '../approach';
import { FightLogic } from '../FightLogic';
import { type Battle, Fights, type RunningFight, Stage } from '../Fights';
import { playMarching } from '../HeroEffectCtr';
import { takeKeptFights } from '../keptFights';
import { CopyModule } from '../views/CopyModule';

/** Their outcome is read on the field. With that of the others a screen of their own opens, or the next round begins. */
const STAYING: readonly number[] = [
  CopyType.MainLine,
  CopyType.Daily,
  CopyType.GuildBoss,
  CopyType.GuildRealm,
  CopyType.Thunder,
  CopyType.MagicField,
  CopyType.Training,
  CopyType.TrialTower,
  CopyType.ShenJie,
  CopyType.GuildWar,
  CopyType.RaceTemple,
  CopyType.TianJie,
  CopyType.Valhalla,
];

/** Shows battles or runs them in the background, and asks for the outcome of each. */
export class CopyController extends BaseController {
  /** Leaves the field of a battle whose result is read there. */
  private leave?: () => void;
  /** The last battle or replay on the field. */
  private entered?: RunningFight;
  /** Battles whose outcome was asked for since the last login. */
  private asked = new WeakSet<Battle>();

  override initView(): CopyModule {
    return new CopyModule();
  }
  override initServer(): void {
    const { copy } = Cache;
    this.addQueryMsg(CMD_PLAYER_COPY_DATA_LIST, (list) => copy.initCopyData(list));
    this.addMsg(CMD_PLAYER_COPY_DATA_UPDATE, (data) => copy.setPlayerCopyData(data));

    const { ins } = Fights;
    this.addMsg(CMD_FIGHT_INFO, (info) => {
      LogUtil.debug(Lang.get('战斗信息：'), undefined, info);
      ins.add(info);
    });
    this.addMsg(CMD_FIGHT_ACTION_LIST, (list) => {
      LogUtil.debug(Lang.get('战斗动作：'), undefined, list);
      ins.addActions(list);
    });
    ins.told = (fight, news) => {
      const isShown = FightLogic.ins.fight === fight;
      const isSeen = isShown || ins.front?.fight === fight;
      if (isShown) FightLogic.ins.hear(news);
      else if (isSeen) FightLogic.ins.show(fight);
      else if (fight.end) Dispatcher.raise(LocalEventName.FightStart, fight.info.copyType);
      return isSeen;
    };
    // the server only keeps it until the next one begins
    ins.unheard = (battle) => this.askForOutcome(battle);
    ins.over = (fight) => this.finish(fight);
    FightLogic.ins.finished = (fight) => this.finish(fight);
  }
  /** On its way from the map on: who goes elsewhere before the server has told the battle isn't led back into it. */
  override get isLoading(): boolean {
    return super.isLoading || (!this.isShow && Cache.copy.copyId > 0);
  }
  private finish(fight: RunningFight): void {
    const { ins } = Fights;
    const battle = ins.battles.get(fight.info.copyType);
    if (battle?.fight !== fight) return;
    const { copyId, copyType } = battle;
    ins.end(battle);
    // the player may have gone on to another battle meanwhile
    const isSeen = (): boolean => ins.front === battle;
    const leave = (): void => {
      if (!isSeen()) return;
      timer.clearAll(battle);
      this.leave = undefined;
      // the player may be on his way to the next one already
      if (approached()?.own !== copyType) Dispatcher.raise(LocalEventName.ExitCopy, copyId, copyType);
    };
    const left = (): void => {
      ins.settle(battle);
      const rest = isSeen() && STAYING.includes(copyType) ? FightLogic.ins.exitAt - timer.now : 0;
      if (rest > 0) {
        this.leave = leave;
        timer.once(rest, battle, leave);
      } else leave();
    };
    // without an outcome the player would stay on the field
    const refused = (code: number, text: string): void => {
      ins.settle(battle);
      leave();
      if (this.isShow && isSeen()) Dispatcher.raise(LocalEventName.EnterHandUp, true);
      Network.showErrorMsg(code, text);
    };
    this.askForOutcome(battle, left, refused);
  }

  /** Continues battles that an earlier page has left, and drops those whose rest was lost with the line. */
  private checkHaveCacheFight(): void {
    const { ins } = Fights;
    const { running, ended } = takeKeptFights();
    this.asked = new WeakSet();
    for (const battle of ins.battles.values()) {
      if (!battle.fight || battle.fight.end) continue;
      if (ins.front === battle) {
        Cache.copy.cancelCopy();
        LoadingMgr.hide();
      }
      ins.end(battle);
    }
    // battles of this page are still running
    ins.keep();
    const isNew = (copy?: CopyRow): copy is CopyRow => !!copy && !ins.battles.has(copy.type);
    for (const copyId of ended) {
      const copy = CopyConfig.getCfg(copyId);
      if (isNew(copy)) ins.end(ins.ask(copy, copy.mapId));
    }
    for (const { fight, way } of running) {
      const copy = CopyConfig.getCfg(fight.copyId);
      if (!isNew(copy)) continue;
      ins.resume(copy, fight, way.mapId, way.params);
      Dispatcher.raise(LocalEventName.FightStart, copy.type);
    }
  }
  /** The server has fought what isn't going on any more. A refusal only says that the battle never began. */
  private askForOutcomes(): void {
    const { ins } = Fights;
    for (const battle of ins.battles.values()) if (battle.stage === Stage.Over) this.askForOutcome(battle);
  }
  /** Once on each line: whatever wasn't answered on the last one is lost. */
  private askForOutcome(battle: Battle, told = (): void => Fights.ins.settle(battle), refused: Refused = told): void {
    if (this.asked.has(battle)) return;
    this.asked.add(battle);
    GameProxy.copy.finishCopy(battle.copyId, told, refused);
  }

  override addListenerOnInit(): void {
    // which battles are the player's is known only then
    Dispatcher.on(NetEventName.PlayerLoginDataUpdate, this, this.checkHaveCacheFight);
    whenBack(this, this.askForOutcomes);
    Dispatcher.on(LocalEventName.EnterCopy, this, (_copyId, copyType) => {
      const { entered } = this;
      this.entered = FightLogic.ins.fight;
      // the next floor of a climb begins behind what its player reads meanwhile; the same one again is his own wish
      const isNextFloor =
        copyType === CopyType.Trail && entered?.info.copyType === copyType && entered !== this.entered;
      if (!isNextFloor || ViewManager.ground !== ModuleType.Copy) ViewManager.showView(ModuleType.Copy);
    });
    Dispatcher.on(LocalEventName.FightSkill, this, (skillId, hero, monster, isHandup) => {
      if (isHandup && monster) playMarching(skillId, hero, monster);
    });
    // what is shown after a result would close together with the field
    Dispatcher.on(LocalEventName.ViewClosed, this, (module) => {
      if (module === ModuleType.FightResult) this.leave?.();
    });
  }
  override onHide(): void {
    // the picture of the map has waited for the battle
    const { front } = Fights.ins;
    if (front && (!front.fight || front.fight !== FightLogic.ins.fight)) LoadingMgr.hide();
    Cache.copy.cancelCopy();
    Cache.video.leaveVideo();
    Dispatcher.raise(LocalEventName.CopyViewHided);
  }
}
