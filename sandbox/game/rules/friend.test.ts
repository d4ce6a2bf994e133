/*
 * Plays out friendship, blocking, following, presents and chat between callers in one test world,
 * through the same named calls that the rules register. The world, anna and bela are shared by all
 * tests and nothing is reset, so the order matters: later tests count on the friendship, the block
 * and the messages that earlier ones left behind. The clock is only ever moved forward. Results
 * are read from return values, from refusal codes, where 0 means accepted, and from the last
 * message a caller got.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { provinceTable } from '#core/tables/t_province';
import { Identity } from '#net/Identity';
import { CMD_LASTEST_CHAT_RECORDS, CMD_RECV_CHAT_MSG } from '#protocol/chat';
import {
  CMD_FRIEND_INTIMACY_GIFTS,
  CMD_FRIEND_LIST,
  CMD_FRIEND_REQUEST_UPDATE,
  CMD_FRIEND_UPDATE,
} from '#protocol/friend';
import { SPlayerFeedbackBaseInfo } from '#protocol/game';
import { CMD_GUILD_UPDATE_LEADER } from '#protocol/guild';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';
import { enterGuild, found } from '../people/guilds';
import { neighboursOf, wantsFriends } from '../people/neighbours';
import { identityOf } from '../people/player';
import { FOREIGN } from '../people/strangers';
import { DAY } from '../time/calendar';
import { friend } from './friend';

let place: TestWorld;
let anna: Caller;
let bela: Caller;
const id = (caller: Caller) => identityOf(caller.session);
beforeAll(async () => {
  place = await testWorld();
  anna = place.join('anna');
  bela = place.join('bela');
  for (const { session } of [anna, bela]) session.player.level = 20;
});
afterAll(() => place.close());
/**
 * Type 3 is Relation.Friend. The same list also holds open requests and blocked people, which have
 * to be left out.
 */
const friendsOf = ({ session }: Caller): number[] => {
  const current = place.current(CMD_FRIEND_LIST, session);
  return current.friends.filter(({ friendType }) => friendType === 3).map(({ miniPlayer }) => miniPlayer.entityId.id);
};

// In async_oper, 1 asks and 2 accepts; further down 4 ends a friendship, 5 blocks and 6 forgives.
test('two players become friends and give presents, each once a day', () => {
  anna.call('RPC_Friend_Proxy.async_oper', 1, id(bela));
  expect(bela.last(CMD_FRIEND_REQUEST_UPDATE)?.name).toBe('anna');
  bela.call('RPC_Friend_Proxy.async_oper', 2, id(anna));
  expect([friendsOf(anna), friendsOf(bela)]).toEqual([[id(bela).id], [id(anna).id]]);

  // Read before the present is sent, so that the difference shows just what collecting it brings.
  const points = owned(bela.session, 110050001);
  anna.call('RPC_Friend_Proxy.async_sendIntimacy', id(bela));
  // The second present of the day meets the entry that the first left in sent, and is refused as
  // GiftSent.
  expect(anna.refusal('RPC_Friend_Proxy.async_sendIntimacy', id(bela))).toBe(1406);
  expect(bela.last(CMD_FRIEND_INTIMACY_GIFTS)?.getList).toHaveLength(1);
  bela.call('RPC_Friend_Proxy.async_getIntimacy', 0);
  // Collecting removed the single present, so place 0 is empty now.
  expect(bela.refusal('RPC_Friend_Proxy.async_getIntimacy', 0)).not.toBe(0);
  expect(owned(bela.session, 110050001)).toBe(points + 1);
});

test('private words reach an absent player later, and nobody who is blocked', () => {
  // Gives the refusal code instead of throwing, so one helper serves both the accepted and the
  // refused message.
  const talk = (from: Caller, to: Caller, text: string): number =>
    from.refusal('RPC_Chat_Proxy.async_chat', ChatChannel.Private, text, '', id(to), 0);
  const { send } = bela.session;
  // Without a send function bela counts as absent. It is put back before the waiting message is
  // asked for.
  bela.session.send = undefined;
  talk(anna, bela, '你在吗');
  bela.session.send = send;
  place.current(CMD_RECV_CHAT_MSG, bela.session);
  expect(bela.last(CMD_RECV_CHAT_MSG)?.content).toBe('你在吗');
  // Asked for a second time: the message must be in the records once, neither lost by the first
  // delivery nor doubled.
  place.current(CMD_RECV_CHAT_MSG, bela.session);
  expect(bela.last(CMD_LASTEST_CHAT_RECORDS)?.records.map(({ content }) => content)).toEqual(['你在吗']);

  // Blocking also ends the friendship on both sides, which is why anna's list is empty without her
  // doing anything.
  bela.call('RPC_Friend_Proxy.async_oper', 5, id(anna));
  expect(friendsOf(anna)).toEqual([]);
  expect(talk(anna, bela, '喂')).toBe(1405);
  // A request is refused whichever of the two did the blocking. Both codes are the same, 1405, for
  // talk and for request.
  expect(anna.refusal('RPC_Friend_Proxy.async_oper', 1, id(bela))).toBe(1405);
});

test('two who ask each other are friends', () => {
  const [cora, dora] = [place.join('cora'), place.join('dora')];
  cora.call('RPC_Friend_Proxy.async_oper', 1, id(dora));
  // The second request finds the first among dora's open ones and is taken as consent; no accept
  // is needed.
  dora.call('RPC_Friend_Proxy.async_oper', 1, id(cora));
  expect([cora, dora].map(friendsOf)).toEqual([[id(dora).id], [id(cora).id]]);
});

test('whoever blocks somebody after asking him no longer asks him', () => {
  const cora = place.join('cora');
  // Looks for the name under any relation, so it would also notice cora as a friend.
  const asks = (): boolean =>
    place.current(CMD_FRIEND_LIST, anna.session).friends.some(({ miniPlayer }) => miniPlayer.name === 'cora');
  cora.call('RPC_Friend_Proxy.async_oper', 1, id(anna));
  expect(asks()).toBe(true);
  cora.call('RPC_Friend_Proxy.async_oper', 5, id(anna));
  // Type 1 is Relation.None: anna is told that the request is gone, not that she has been blocked.
  expect([asks(), anna.last(CMD_FRIEND_UPDATE)?.friendType]).toEqual([false, 1]);
  // Accepting needs an open request, and the block has withdrawn it.
  expect(anna.refusal('RPC_Friend_Proxy.async_oper', 2, id(cora))).toBeGreaterThan(0);
  expect(friendsOf(cora)).toEqual([]);
});

test('who gives up a friend forgets what they said; the other one does not', () => {
  const privateLines = (caller: Caller): number => {
    place.current(CMD_RECV_CHAT_MSG, caller.session);
    const { records } = caller.last(CMD_LASTEST_CHAT_RECORDS)!;
    return records.filter(({ channel }) => channel === ChatChannel.Private).length;
  };
  // The one line left from the earlier test; the message sent after the block was refused and
  // never stored.
  expect(privateLines(anna)).toBe(1);
  // The block has already ended this friendship, so nothing is left to part. The moment is noted
  // all the same, and it hides the older line from anna but not from bela.
  anna.call('RPC_Friend_Proxy.async_oper', 4, id(bela));
  expect([privateLines(anna), privateLines(bela)]).toEqual([0, 1]);
});
test('whoever says where he lives hears the people there, and nobody else', () => {
  place.world.live(1);
  // First and last row of the table, to get two different homes.
  const [home, elsewhere] = [provinceTable.all()[0]!, provinceTable.all().at(-1)!];
  anna.call('RPC_Chat_Proxy.async_setProvince', home.provinceId, home.cityId);
  const heard = anna.last(CMD_LASTEST_CHAT_RECORDS)!.records;
  // Guards the next check, which would say little about an empty list.
  expect(heard.length).toBeGreaterThan(0);
  expect(new Set(heard.map(({ provinceId }) => provinceId))).toEqual(new Set([home.provinceId]));

  bela.call('RPC_Chat_Proxy.async_setProvince', elsewhere.provinceId, elsewhere.cityId);
  place.current(CMD_RECV_CHAT_MSG, bela.session);
  const again = bela.last(CMD_LASTEST_CHAT_RECORDS)!.records;
  // Other channels may carry lines of that province too, so the check looks at channel 13 alone.
  expect(again.filter(({ provinceId, channel }) => channel === 13 && provinceId === home.provinceId)).toEqual([]);
});

test('whoever asks for other people to befriend gets others', () => {
  place.world.live(1);
  const names = new Set<string>();
  for (let i = 0; i < 3; i++)
    for (const { name } of anna.call('RPC_Friend_Proxy.async_getSuggestedList')[0]) names.add(name);
  // One call suggests at most 8 people. More than 8 names in three calls prove that the draw
  // changes.
  expect(names.size).toBeGreaterThan(8);
});

test('people of other servers can be asked and followed, though nobody keeps them', () => {
  const far = new Identity(1, 1, 104, 77);
  // Whether anna follows him and how many fans he has, read together so that both can be compared
  // in one step.
  const liked = () => [
    ...anna.call('RPC_Fans_Proxy.async_getRelation', far),
    ...anna.call('RPC_Fans_Proxy.async_getFansNum', far),
  ];
  const [, before = 0] = liked() as [boolean, number];
  expect(anna.refusal('RPC_Friend_Proxy.async_oper', 1, far)).toBe(0);
  anna.call('RPC_Fans_Proxy.async_oper', far, true);
  // Following twice must count once: the old entry is taken out before the new one goes in.
  anna.call('RPC_Fans_Proxy.async_oper', far, true);
  expect(liked()).toEqual([true, before + 1]);
  anna.call('RPC_Fans_Proxy.async_oper', far, false);
  // Unfollowing brings back the number he had at first, not 0, since generated people start with
  // fans.
  expect(liked()).toEqual([false, before]);
});

test('names that somebody has and texts that no page sends are refused', () => {
  const long = '长'.repeat(10_000);
  // Collected first and checked together, so a failure shows which of the five calls was let
  // through.
  const refusals = [
    anna.refusal('RPC_Chat_Proxy.async_chat', ChatChannel.World, long, '', new Identity(), 0),
    anna.refusal('RPC_Chat_Proxy.async_chat', ChatChannel.World, '早', long, new Identity(), 0),
    anna.refusal('RPC_Game_Proxy.async_rename', 0, long, 1),
    anna.refusal('RPC_Game_Proxy.async_rename', 0, 'bela', 1),
    anna.refusal('RPC_Game_Proxy.async_feedback', 0, long, false, new SPlayerFeedbackBaseInfo()),
  ];
  expect(refusals).not.toContain(0);
});

test('players of other servers hear what is said between the servers, also later', () => {
  const faraway = place.join('cleo', 2);
  for (const { session } of [anna, faraway]) session.player.level = 40;
  anna.call('RPC_Chat_Proxy.async_chat', ChatChannel.CrossServer, '有人吗', '', new Identity(), 0);
  // Heard at once as a live message; the lines below check that it is also kept in the records for
  // later.
  expect(faraway.last(CMD_RECV_CHAT_MSG)?.content).toBe('有人吗');
  place.current(CMD_RECV_CHAT_MSG, faraway.session);
  expect(faraway.last(CMD_LASTEST_CHAT_RECORDS)?.records.map(({ content }) => content)).toContain('有人吗');
});

// The private line has to survive forty later ones from another channel, which it wouldn't if both
// shared one short history.
test('a private talk between two servers is still there after a new login', () => {
  const dora = place.join('dora', 2);
  anna.call('RPC_Chat_Proxy.async_chat', ChatChannel.Private, '走吗', '', id(dora), 0);
  expect(dora.last(CMD_RECV_CHAT_MSG)?.content).toBe('走吗');
  // however much others say meanwhile
  for (let i = 0; i < 40; i++) anna.call('RPC_Chat_Proxy.async_chat', ChatChannel.CrossServer, `${i}`, '', id(dora), 0);
  place.current(CMD_RECV_CHAT_MSG, dora.session);
  expect(dora.last(CMD_LASTEST_CHAT_RECORDS)?.records.map(({ content }) => content)).toContain('走吗');
});

test('generated people can be blocked, and forgiven', () => {
  const who = new Identity(1, 1, FOREIGN, 7);
  // Compares signs, since generated people have no records of their own to look up.
  const known = (): string[] =>
    place.current(CMD_FRIEND_LIST, anna.session).friends.map(({ miniPlayer }) => miniPlayer.entityId.sign);
  anna.call('RPC_Friend_Proxy.async_oper', 5, who);
  expect(known()).toContain(who.sign);
  anna.call('RPC_Friend_Proxy.async_oper', 6, who);
  expect(known()).not.toContain(who.sign);
});

test('customer service answers again when the player asks on', () => {
  const ask = (num: number, words = '登不上'): number =>
    anna.call('RPC_Game_Proxy.async_feedback', num, words, true, new SPlayerFeedbackBaseInfo())[0];
  const answers = (num: number): number => {
    // The clock moves on before reading, as an answer isn't expected at the very moment of asking.
    place.conditions.clockAhead += 10_000;
    const [{ feedback }] = anna.call('RPC_Game_Proxy.async_getFeedbackData', num);
    return feedback[num]!.data.filter(({ messageFrom }) => !messageFrom).length;
  };
  // Number 0 starts a new conversation; the call returns the number under which it goes on.
  const num = ask(0);
  expect(answers(num)).toBe(1);
  ask(num, ' ');
  anna.call('RPC_Game_Proxy.async_setFeedbackStatus', num, -1);
  expect(answers(num)).toBe(2);
});

test('each morning a neighbour asks who still plays and takes friends, as long as any has room for one more', () => {
  place.world.live(1);
  // One neighbour has left for good, so the checks below can notice if he still asks.
  neighboursOf(place.world, 1)[0]!.touch().gone = place.world.now;
  const { session } = place.grown('cleo', 20);
  const askedWith = (friends: number[]): boolean[] => {
    // Each neighbour gets his own copy of the array: a shared one would pass one neighbour's new
    // friend on to all.
    for (const neighbour of neighboursOf(place.world, 1)) neighbour.of(friend).friends = [...friends];
    for (let day = 0; day < 10; day++) {
      place.conditions.clockAhead += DAY;
      place.world.act(() => place.world.wake(session));
    }
    const asking = session.of(friend).applies.map((each) => place.world.session(each));
    return asking.map((each) => wantsFriends(each) && !each.player.gone);
  };
  // A hundred entries fill every list, though they repeat one id, because the limit looks at
  // length. This run must come first: requests stay open and would spill over into it.
  expect(askedWith(Array(100).fill(id(bela).id))).toEqual([]);
  // Ten days bring ten requests, one each morning, from neighbours who still play and want
  // friends.
  expect(askedWith([])).toEqual(Array(10).fill(true));
});

test('a private talk ends after a month without a word: else nobody would have room for new ones', () => {
  const [emma, fritz, gerda] = ['emma', 'fritz', 'gerda'].map((name) => place.join(name)) as [Caller, Caller, Caller];
  emma.session.player.level = 20;
  const write = (to: Caller, text: string): void =>
    void emma.call('RPC_Chat_Proxy.async_chat', ChatChannel.Private, text, '', id(to), 0);
  // Gerda hears one word on day 0. Fritz hears words on days 0, 20 and 40.
  write(fritz, '早');
  write(gerda, '早');
  place.conditions.clockAhead += 20 * DAY;
  write(fritz, '还在吗');
  place.conditions.clockAhead += 20 * DAY;
  write(fritz, '晚安');
  place.current(CMD_RECV_CHAT_MSG, emma.session);
  const { records } = emma.last(CMD_LASTEST_CHAT_RECORDS)!;
  const own = records.filter(({ channel }) => channel === ChatChannel.Private);
  // No gap in the talk with fritz exceeds 20 days, so even its first line, 40 days old, is kept.
  // What counts is the last word of a talk, not the age of a line.
  expect(own.map(({ content }) => content)).toEqual(['早', '还在吗', '晚安']);
  expect(own.every(({ toPlayer }) => toPlayer.name === 'fritz')).toBe(true);
});

test('friends and members of his guild hear of the new name of a president', () => {
  const [emil, fritz] = [place.join('emil'), place.join('fritz')];
  place.world.act(() => enterGuild(emil.session, found(fritz.session, '灯塔')));
  emil.call('RPC_Friend_Proxy.async_oper', 1, id(fritz));
  fritz.call('RPC_Friend_Proxy.async_oper', 2, id(emil));
  fritz.call('RPC_Game_Proxy.async_rename', 0, '夜灯', 1);
  // Emil is both friend and guild member, so two separate messages must bring him the name.
  const heard = [emil.last(CMD_FRIEND_UPDATE)?.miniPlayer.name, emil.last(CMD_GUILD_UPDATE_LEADER)?.data3];
  expect(heard).toEqual(['夜灯', '夜灯']);
});
