/*
 * Two players of one world take a guild through its whole life: founded, entered, left by both and
 * founded anew under the same name. The steps build on each other, so their order counts.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_GUILD_UPDATE } from '#protocol/guild';
import { type TestWorld, testWorld } from '../../testWorld';
import { enterGuild, found, guildOf, leaveGuild } from './guilds';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('who enters a guild hears of it, and the last one takes it along', () => {
  const anna = place.join('anna');
  const ben = place.join('ben');
  const guild = place.world.act(() => found(anna.session, '长灯'));
  place.world.act(() => enterGuild(ben.session, guild));
  expect(ben.last(CMD_GUILD_UPDATE)).toMatchObject({
    guildName: '长灯',
    leaderName: 'anna',
    curMemberNum: 2,
    position: 1,
  });
  // The name is checked before a guild gets its number, so this refusal uses none up.
  expect(() => place.world.act(() => found(ben.session, '长灯'))).toThrow();
  place.world.act(() => leaveGuild(ben.session));
  place.world.act(() => leaveGuild(anna.session));
  expect([guildOf(anna.session), ben.last(CMD_GUILD_UPDATE)?.guildId]).toEqual([undefined, 0]);
  // The name is free again once the last member has gone.
  expect(place.world.act(() => found(ben.session, '长灯').members)).toHaveProperty(String(ben.session.player.id));
});
