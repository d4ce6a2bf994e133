import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ClockManager } from '#core/time/ClockManager';
import type { Identity } from '#net/Identity';
import type { SRoleCombatData } from '#protocol/player';
import type { TPlayer } from '#protocol/playerrows';
import type { SPlayerVipInfo } from '#protocol/vip';
import { ItemUtil } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import { Money } from './Money';
import { faultOf } from './roleName';

declare module '#core/cache/Cache' {
  interface Caches {
    role: RoleCache;
  }
}

/** The words of developers' commands. The server carries out most of them, and announces which it knows. */
export enum TestOptType {
  EnterCopy = 'enter_copy',
  ClearMoney = 'clear_money',
  ClearItem = 'clear_item',
  ClearBag = 'clear_bag',
  ClearCopyNum = 'clear_copy_num',
  AddItem = 'add_item',
  SendMail = 'send_mail',
  Condition = 'condition',
  CommitMission = 'commit_mission',
  TestWeb = 'test_web',
  AddExp = 'add_exp',
  AddActive = 'add_active',
  CloseActive = 'close_active',
  CompleteSeriesMission = 'complete_series_mission',
  CompleteMission = 'complete_mission',
  ChangePlayerData = 'change_player_data',
  SetPlatformateInfo = 'set_platformate_info',
  AddSystemMinute = 'add_system_minute',
  ModifySystemOpenday = 'modify_system_openday',
  ModifyPersonOpenday = 'modify_person_openday',
  Broadcast = 'broadcast',
  Sign14day = 'sign_14day',
  Province = 'setProvince',
  SetVipLevel = 'set_vip_level',
  FightTest = 'fightTest',
  Guide = 'guide',
  Plot = 'plot',
}
export interface TestOption {
  name: string;
  key: string;
  values: [name: string, type: string][];
}

/** Scopes of a competition, and the record that tells the group of servers of each. */
const GROUPS = { 41: 'crossBOpenDt', 51: 'crossCOpenDt', 61: 'crossDOpenDt' } as const;

/** The player's own account: record, balances, combat data. */
export class RoleCache extends CacheBase {
  playerInfo?: TPlayer;
  vipInfo?: SPlayerVipInfo;
  /** The player's own id wherever a request names the player. */
  entityId?: Identity;
  testList: TestOption[] = [];
  readonly money = new Money();
  /** Set while the hero returns who had made room for a lent one: the party's power doesn't grow by that. */
  isPartyBack = false;
  readonly roleCombatDataDict = new Map<number, SRoleCombatData>();
  worldLevel = 0;
  /** Level-ups whose windows are still to open. */
  levelUps = 0;
  isOpenWorldServer = false;
  /** Bosses of this server. */
  serverConfig: number[] = [];
  /** Seconds that a visitor without a real name may play. */
  visitorTime = 3600;

  get level(): number {
    return this.playerInfo?.level || 1;
  }
  get vipLevel(): number {
    return this.vipInfo?.level ?? 0;
  }

  /** Whoever has too little sees where more can be had. */
  enoughMoney(id: number, count: number, showGetOnPoor = true): boolean {
    const isEnough = ItemUtil.isEnough(id, count);
    if (!isEnough && showGetOnPoor) showSources(id);
    return isEnough;
  }
  enoughItem(id: number, count: number): boolean {
    return this.enoughMoney(id, count);
  }

  isOpenCrossServer(channel: number): boolean {
    if (channel === 0) return true;
    if (channel === 31) return this.isOpenWorldServer;
    const group = GROUPS[channel as keyof typeof GROUPS];
    return !!group && (ClockManager.inst[group]?.getTime() ?? 0) > 0;
  }

  isValidName(name: string, isTip = false): boolean {
    const fault = faultOf(name);
    const [least, most] = [ConstConfig.getValue('PlayerNameLimit'), ConstConfig.getValue2('PlayerNameLimit')];
    if (fault && isTip) {
      const length = Lang.get('名称需要是{0}-{1}字符，不能包含空格', least, most);
      notices.roll(fault === 'length' ? length : Lang.get('名称含有非法字符'));
    }
    return !fault;
  }
}
