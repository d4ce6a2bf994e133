import { copyTable } from '#core/tables/t_copy';
import { type CopyMagicFieldRow, copyMagicFieldTable } from '#core/tables/t_copy_magic_field';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { record } from '#net/records';
import { CMD_COMPLETE_MAGICFIELD, SCompleteMagicFieldCopy } from '#protocol/copyresult';
import {
  CMD_GET_MAGIC_FIELD_DATA,
  SMagicFieldInfo,
  SMagicFieldRankNode,
  SMagicFieldTypeRank,
} from '#protocol/magicfield';
import { CopyType } from '#rules/copies/CopyType';
import { CLOSES, feeOf, getRankReward, magicBossOf, OPENS } from '#rules/copies/magicField';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { type Foe, fight } from '../fights/battle';
import { enter, settle } from '../fights/copies';
import { pay } from '../goods/bag';
import { send } from '../goods/letters';
import { heroes } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { isNeighbour, zealOf } from '../people/neighbours';
import { miniOf } from '../people/people';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { DAY, dayOf, MINUTE } from '../time/calendar';
import { lastRun, period } from '../time/periods';
import type { World } from '../World';
import { wounded } from './guild/strikes';

interface State {
  /** Bosses for which the automatic fight at noon is switched on. */
  auto: number[];
}
/** Neighbours leave this share of a boss's life until the evening. */
const LEFT = 0.2;
/** How much of the first boss's damage the others take. */
const HURT: Record<number, number> = { 2: 0.9, 3: 0.25 };

interface Today {
  hurt: Record<number, number>;
  paid: number[];
  fought: number[];
}
const TODAY = 'magicboss';
const today = period({
  name: TODAY,
  start: ({ now }) => dayOf(now),
  first: (): Today => ({ hurt: {}, paid: [], fought: [] }),
});
const isOpen = (now: number): boolean => {
  const minute = (now - dayOf(now)) / MINUTE;
  return minute >= OPENS && minute < CLOSES;
};
const openLevel = (): number => copyTable.where({ type: CopyType.MagicField })[0]!.openLevel;

/** The best damage of today. That of neighbours isn't fought but follows from their power. */
function hurtOf(session: Session, type: number): number {
  if (!isNeighbour(session)) return lastRun<Today>(session, TODAY, dayOf(session.now))?.hurt[type] ?? 0;
  const { player, now } = session;
  const comes = OPENS + ((player.id * 53) % (CLOSES - OPENS));
  if (player.level < openLevel() || now - dayOf(now) < comes * MINUTE) return 0;
  const usual = 280_000 * (heroes.power(session) / 29_000) ** 1.6;
  return Math.round(usual * (HURT[type] ?? 1) * zealOf(player.id + type));
}
/** Who hurt a boss today on all servers, or on one, the best first. */
function rankingOf(world: World, type: number, server = 0): { session: Session; hurt: number }[] {
  const players = server ? world.everyone(server) : world.players.everyone.map(({ id }) => world.session(id));
  return players
    .map((session) => ({ session, hurt: hurtOf(session, type) }))
    .filter(({ hurt }) => hurt > 0)
    .sort((a, b) => b.hurt - a.hurt);
}
/** Everybody on a server fights the same boss. */
function bloodOf({ world, player }: Session, { type, maxBlood }: CopyMagicFieldRow): number {
  const lost = rankingOf(world, type, player.server).reduce((sum, { hurt }) => sum + hurt, 0);
  return Math.round(Math.max(maxBlood * LEFT, maxBlood - lost));
}
function infoOf(session: Session): SMagicFieldInfo {
  const { paid, fought } = today(session);
  const marks = (types: readonly number[]): Record<number, boolean> =>
    Object.fromEntries(types.map((type) => [type, true]));
  return record(SMagicFieldInfo, {
    autoChallenge: marks(session.of(magicboss).auto),
    autoChallenged: marks(fought),
    spended: marks(paid),
    blood: Object.fromEntries(copyMagicFieldTable.all().map((row) => [row.type, bloodOf(session, row)])),
  });
}
const tellInfo = (session: Session): void => session.push(CMD_GET_MAGIC_FIELD_DATA, infoOf(session));

/**
 * The boss with the share of life that all of today's fights have left it. It bears as much as at noon, or the strongest
 * would kill it at night and rank below those who came earlier.
 */
const bossOf = (session: Session, row: CopyMagicFieldRow): Foe =>
  wounded(row.copyMonsterId, Math.round(row.maxBlood ** 2 / bloodOf(session, row)), row.maxBlood);
/** Keeps the best damage, and answers what it was before. */
function noteHurt(session: Session, type: number, hurt: number): number {
  const { hurt: best } = today(session);
  const before = best[type] ?? 0;
  best[type] = Math.max(before, hurt);
  return before;
}
function fightUnseen(session: Session, type: number): void {
  const row = magicBossOf(type)!;
  const own = lineUpOf(session, CopyType.MagicField);
  if (!own.length || vipOf(session) < row.vip) return;
  const { timeLimit } = copyTable.get(row.copyGroup)!;
  const terms = { seconds: timeLimit, isUnseen: true };
  noteHurt(session, type, fight(session, CopyType.MagicField, own, bossOf(session, row), terms).dealt);
  today(session).fought.push(type);
}
function payRanking(world: World, server: number, { type, copyMonsterId }: CopyMagicFieldRow): void {
  for (const [i, { session }] of rankingOf(world, type).entries()) {
    const rewards = getRankReward(type, i + 1)?.rewards;
    if (!rewards || isNeighbour(session) || session.player.server !== server) continue;
    send(session, 'MagicFieldRank', rewards, copyMonsterTable.get(copyMonsterId)?.name ?? '', i + 1);
  }
}

/** Bosses who come at noon and leave at night: whoever hurts one most is paid for it. */
export const magicboss: Family<State, object> = {
  name: 'magicboss',
  start: () => ({ auto: [] }),
  share: () => ({}),
  next({ now }) {
    const day = dayOf(now);
    return [day + OPENS * MINUTE, day + CLOSES * MINUTE, day + DAY + OPENS * MINUTE].find((time) => time > now)!;
  },
  due(world, server, time) {
    if (!isOpen(time)) {
      for (const row of copyMagicFieldTable.all()) payRanking(world, server, row);
      return;
    }
    for (const session of world.everyone(server)) {
      if (isNeighbour(session)) continue;
      for (const type of session.of(magicboss).auto) fightUnseen(session, type);
      tellInfo(session);
    }
  },
  data: [tell(CMD_GET_MAGIC_FIELD_DATA, infoOf)],
  day: tellInfo,
  calls: {
    'RPC_MagicField_Proxy.async_challengeMagicField': (session, type) => {
      const row = magicBossOf(type);
      if (!row) throw new Refusal('RowMissing');
      if (session.player.level < openLevel()) throw new Refusal('LevelTooLow', String(openLevel()));
      if (!isOpen(session.now)) throw new Refusal('CopyClosed');
      const { paid } = today(session);
      const fee = paid.includes(type) ? 0 : feeOf(row, vipOf(session));
      if (fee) {
        // paid before the battle: it would be settled even if it were refused afterwards
        pay(session, [{ id: MoneyId.diamond, count: fee }]);
        paid.push(type);
        tellInfo(session);
      }
      enter(session, row.copyGroup, { foe: bossOf(session, row), goal: type, isUnlimited: true });
    },
    'RPC_MagicField_Proxy.async_getMagicFieldTypeRankInfo': ({ world }, type, num) => {
      const shown = rankingOf(world, type).slice(0, num || undefined);
      const rank = shown.map(({ session, hurt }) => {
        const { id: playerId, server: serverId } = session.player;
        return record(SMagicFieldRankNode, { playerId, serverId, hurt, playerInfo: miniOf(session) });
      });
      return [record(SMagicFieldTypeRank, { rank })];
    },
    'RPC_MagicField_Proxy.async_setAutoChallenge': (session, type, isOn) => {
      const row = magicBossOf(type);
      if (!row) throw new Refusal('RowMissing');
      if (vipOf(session) < row.vip) throw new Refusal('VipTooLow', String(row.vip));
      const state = session.of(magicboss);
      state.auto = state.auto.filter((each) => each !== type);
      if (isOn) state.auto.push(type);
      tellInfo(session);
    },
  },
};

settle<SCompleteMagicFieldCopy, number>(CopyType.MagicField, CMD_COMPLETE_MAGICFIELD, (session, fought) => {
  const { goal: type, dealt } = fought;
  const highHurt = noteHurt(session, type, dealt);
  // these bosses can't be killed: a new personal best counts as a victory
  fought.won ||= dealt > highHurt;
  tellInfo(session);
  return record(SCompleteMagicFieldCopy, { type, highHurt, totalHurt: dealt, sendClient: true });
});
