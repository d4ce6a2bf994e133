/*
 * Turns the rival's heroes and teams, as they arrive, into the objects used for one's own, keyed
 * by cell and by team number. Without a rival the map of teams is empty.
 */
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import type { SRivalHeroInfo, SRivalPlayerInfos } from '#protocol/pvp';
import { HeroItemData } from '../heroes/HeroItemData';
import { FormationTeamInfo } from './FormationTeamInfo';

/** A rival's heroes by cell, with the life that they have left. */
export const rivalHerosToItemDatas = (heroes: readonly SRivalHeroInfo[]): Map<number, HeroItemData> =>
  new Map(
    heroes.map(({ entityKey, heroId, level, star, combat, pos, curLife, totalAttr }) => {
      const hero = new HeroItemData(record(TPlayerRole, { roleId: entityKey.tag, heroId, level, star, combat }));
      // If no total came, the present life counts as the maximum, so the hero seems unhurt.
      return [pos, Object.assign(hero, { entiyId: entityKey, value: curLife, max: totalAttr[0] ?? curLife })];
    }),
  );

/** A rival's teams by their numbers, from 1 on. */
export const rivalPlayerInfosToFormationTeamInfo = (rival?: SRivalPlayerInfos): Map<number, FormationTeamInfo> =>
  new Map(
    Object.entries(rival?.arranges ?? {}).map(([index, team]) => {
      // The keys count from 0 and are strings: '0' becomes team 1.
      const info = new FormationTeamInfo(Number(index) + 1);
      // Assigning `heroItemDatas` runs its setter, which adds to `combat`; a second assignment
      // would count the heroes twice.
      Object.assign(info, {
        heroItemDatas: rivalHerosToItemDatas(team.heros),
        zhanjianSkillId: team.zhanjianSkills[0]?.first ?? 0,
        machineSkillIds: team.machineSkills,
        machineAdvance: team.machineAdvance,
        machineLevel: team.machineLevel,
      });
      return [info.teamId, info];
    }),
  );
