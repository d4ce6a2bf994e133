/*
 * Takes heroes apart for goods, turns a hero into another of the same phyle, and sends one back to
 * a lower star. Heroes named by the player pass through idleHero, then the tables are checked, the
 * price is paid and the change is made inside growing. After an exchange or a step back, outgrow
 * clears away what the changed hero can no longer hold. New heroes can also reach takeApart
 * through sortOut, when the player has the automatic switch on.
 */
import { heroTable } from '#core/tables/t_hero';
import { heroReplaceTable } from '#core/tables/t_hero_replace';
import { heroStarTable } from '#core/tables/t_hero_star';
import { heroTransformTable } from '#core/tables/t_hero_transform';
import { record } from '#net/records';
import { CMD_AUTO_SACRIFICE_STATUS } from '#protocol/player';
import { SInt } from '#protocol/value';
import { canReach, EXCHANGED } from '#rules/heroes/canReach';
import { AT_ONCE, decomposed, MOST_STARS } from '#rules/heroes/decomposed';
import { GOD_STAR, mayWear } from '#rules/heroes/mayWear';
import { stepBack } from '#rules/heroes/stepBack';
import { fitOf, paidFor, talentRow } from '#rules/heroes/talents';
import { ItemConfig } from '#rules/items/ItemConfig';
import { readRewards, sumRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { type Family, Refusal, tell } from '../family';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { growing, type Hero, heroes, idleHero, raiseBest } from '../people/heroes';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { consume, leave, takeOff } from './hero/equip';

/** Up to this star, new common heroes may be taken apart automatically. */
const AUTO_STARS = 2;

function takeApart(session: Session, roleIds: readonly number[]): Record<number, number> {
  // Refunds are reckoned from the heroes that leave returns, since their star, level and stage are
  // needed after they are gone from the list.
  const gone = leave(session, roleIds);
  const gains = decomposed(gone);
  earn(session, 'BagFull', gains, true);
  session.report(Deed.HeroDecomposed, 0, gone.length);
  return Object.fromEntries(gains.map(({ id, count }) => [id, count]));
}

/** Takes off equipment that the changed hero may no longer wear, and gives back what its lost talents have cost. */
export function outgrow(session: Session, hero: Hero): void {
  // The entries are listed before the loop starts, so taking off a piece does not disturb the walk
  // through the rest.
  for (const [slot, piece] of Object.entries(hero.worn ?? {}))
    if (!mayWear(hero, Number(slot), ItemConfig.getCfg(piece.id)!)) takeOff(session, hero, Number(slot));
  const career = heroTable.get(hero.heroId)?.career ?? 0;
  for (const [slot, id] of Object.entries(hero.talents ?? {})) {
    const row = talentRow(id);
    // A talent stays if it fits the new career. One whose id has no row stays, too, as its fit and
    // its price cannot be told.
    if (!row || fitOf(row, career)) continue;
    delete hero.talents![Number(slot)];
    // The id was read before the slot was deleted; the refund covers what paidFor lists for this
    // talent, added up.
    earn(session, 'BagFull', sumRewards(paidFor(id)));
  }
  // Below GOD_STAR all pieces in the mech slots come off, whatever they are; other equipment is
  // judged piece by piece above.
  if (hero.star < GOD_STAR)
    for (const slot of Object.keys(hero.mech ?? {})) takeOff(session, hero, Number(slot), 'mech');
}

/** Heroes are taken apart, exchanged, and sent back to a lower star. */
export const heropalace: Family<{ isAuto: boolean }> = {
  name: 'heropalace',
  start: () => ({ isAuto: false }),
  data: [
    tell(CMD_AUTO_SACRIFICE_STATUS, (session) =>
      record(SInt, { value: Number(session.of(heropalace).isAuto && vipOf(session) > 0) }),
    ),
  ],
  calls: {
    'RPC_Role_Proxy.async_sacrificeHero': (session, roleIds) => {
      const given = [...new Set(roleIds)].map((id) => idleHero(session, id));
      // An empty choice is refused as well as one of more than AT_ONCE heroes.
      if (!given.length || given.length > AT_ONCE) throw new Refusal('BadParameter');
      if (given.some(({ star }) => star > MOST_STARS)) throw new Refusal('HeroMaterialWrong');
      return [takeApart(session, roleIds)];
    },
    'RPC_Role_Proxy.async_setAutoSacrifice': (session, isAuto) => {
      if (isAuto && !vipOf(session)) throw new Refusal('VipTooLow', '1');
      session.of(heropalace).isAuto = isAuto === 1;
    },
    'RPC_Role_Proxy.async_replaceHero': (session, roleId, roleIds) => {
      const hero = idleHero(session, roleId);
      const row = heroReplaceTable.get(hero.star);
      // Only the first entry of the materials is read. Without a row, star and count fall back to
      // 0 and the call is refused below because of the missing row.
      const [{ star, count } = { star: 0, count: 0 }] = row?.materialsList ?? [];
      // An id sent twice counts once, so a single copy cannot stand for two.
      const given = [...new Set(roleIds)].map((id) => idleHero(session, id));
      const heroId = given[0]?.heroId ?? 0;
      // The materials must be exactly as many as the row asks for, all of one kind and of the star
      // it names, and of another kind than the hero but of the same phyle.
      const isRight =
        given.length === count &&
        heroId !== hero.heroId &&
        given.every((each) => each.heroId === heroId && each.star === star) &&
        heroTable.get(heroId)?.phyle === heroTable.get(hero.heroId)?.phyle;
      // The old hero must be of a kind that can reach EXCHANGED, and the new kind must be able to
      // reach the star that the hero already has.
      if (!row || !isRight || !canReach(hero.heroId, EXCHANGED) || !canReach(heroId, hero.star))
        throw new Refusal('HeroMaterialWrong');
      pay(session, row.cost);
      consume(session, roleIds);
      growing(session, hero, () => {
        // The kind changes first, because outgrow judges equipment and talents by the career of
        // the new kind. Star, level and stage are left as they are.
        hero.heroId = heroId;
        outgrow(session, hero);
      });
      // The hero now counts for another kind, whose best star may have to rise; bonds and stories
      // look at that record.
      raiseBest(session, hero);
    },
    'RPC_Role_Proxy.async_heroDegeneration': (session, roleId, toStar) => {
      const hero = idleHero(session, roleId);
      const row = heroTransformTable.get(hero.star);
      // The star must be the one the table gives for the hero's present star, and the kind must
      // exist there: hero 10501 at 5 stars is row 10501 * 100 + 5 = 1050105.
      if (row?.toStar !== toStar || !heroStarTable.get(hero.heroId * 100 + toStar)) throw new Refusal('BadParameter');
      pay(session, readRewards(row.cost));
      // The refund is split off, so that only fields of the hero are assigned to it below.
      const { refund, ...after } = stepBack(hero, toStar);
      growing(session, hero, () => {
        Object.assign(hero, after);
        outgrow(session, hero);
      });
      earn(session, 'BagFull', refund);
    },
  },
};

/** Takes a new common hero apart at once, if the player has switched that on and owns its kind already. */
export function sortOut(session: Session, hero: Hero): void {
  if (!session.of(heropalace).isAuto || !vipOf(session) || hero.star > AUTO_STARS) return;
  // The new hero is left out of the search, since it would otherwise match its own kind and even a
  // first one would be taken apart.
  const isKnown = session.of(heroes).heroes.some((each) => each !== hero && each.heroId === hero.heroId);
  if (isKnown) takeApart(session, [hero.roleId]);
}
