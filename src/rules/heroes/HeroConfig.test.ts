/*
 * Holds the loaded hero tables to what HeroConfig and skillsAt derive from them. The tests that
 * scan a whole table gather the rows that break a rule and expect none, so a failure names them.
 * Tables are loaded once, before the first test.
 */
import { beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { heroRelationTable } from '#core/tables/t_hero_relation';
import { loadTables } from '../../../sandbox/game/loadTables';
import { HeroConfig } from './HeroConfig';
import { SkillConfig } from './SkillConfig';
import { skillsAt } from './skillsAt';

beforeAll(loadTables);

test('further stars raise a skill by one level at a time, so that its tip can name the next star', () => {
  const jumps = heroTable.all().flatMap(({ id }) => {
    const reached = new Map<number, number>();
    return [...HeroConfig.getSkillUpStars(id)].flatMap(([star, skills]) =>
      skills.flatMap((skill) => {
        const { series, level } = SkillConfig.getSkillById(skill)!;
        // A series not met before counts as one level below its first entry: a first grant at
        // level 3 passes, but 5 after 3 is reported.
        const before = reached.get(series) ?? level - 1;
        reached.set(series, level);
        return level === before + 1 ? [] : `hero ${id} at star ${star}: from level ${before} to ${level}`;
      }),
    );
  });
  expect(jumps).toEqual([]);
});

test('a hero who reaches eleven stars is listed with those it begins with, with six and with eleven', () => {
  // Copies at 6 and 11 are added only up to the hero's highest star, so a lower one would lack the
  // last entry.
  const hero = heroTable.all().find(({ id }) => HeroConfig.getMaxStar(id) >= 11)!;
  const same = HeroConfig.getHerosByPhyle(hero.phyle).filter(({ id }) => id === hero.id);
  expect(same.map(({ star, name }) => [star, name])).toEqual([hero.star, 6, 11].map((star) => [star, hero.name]));
});

test('every hero of a bond can reach the star that it asks for', () => {
  const vain = heroRelationTable
    .all()
    .filter(({ heroIdsList, needStar }) => heroIdsList.some((id) => HeroConfig.getMaxStar(id) < needStar));
  expect(vain.map(({ name }) => name)).toEqual([]);
});

test('every hero can come to the stages that open his skills', () => {
  const vain = heroTable.all().filter(({ id }) => {
    const most = HeroConfig.getMaxStage(id);
    // The index serves as the stage: a skill at index 3 needs a highest stage of at least 3.
    return skillsAt(id, HeroConfig.getMaxStar(id)).some(({ isOpen }, stage) => !isOpen || stage > most);
  });
  expect(vain.map(({ name }) => name)).toEqual([]);
});
