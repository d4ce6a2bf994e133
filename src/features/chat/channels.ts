/*
 * Gives the label and the icon that go with a message's channel, where system lines are split into
 * rumours and the rest by the mark in the sender's `sex`.
 */
import { Lang } from '#core/config/Lang';
import type { SChatMsg } from '#protocol/chat';
import { ChatChannel } from '#rules/chat/ChatUtils';

/**
 * Must equal the number that ChatController writes, or rumours would be shown as plain system
 * lines.
 */
const RUMOUR = 10_000;
const NAMES: Record<number, string> = {
  [ChatChannel.World]: '世界',
  [ChatChannel.Guild]: '联盟',
  [ChatChannel.CrossServer]: '跨服',
  [ChatChannel.Private]: '私聊',
  [ChatChannel.Province]: '同省',
};
const isRumour = ({ fromPlayer }: SChatMsg): boolean => fromPlayer.sex === RUMOUR;

export function getChannelDes(message: SChatMsg): string {
  if (message.channel === ChatChannel.System) return Lang.get(isRumour(message) ? '传闻' : '系统');
  const name = NAMES[message.channel];
  // Channels without a name, such as notices, get two blanks.
  return name ? Lang.get(name) : '  ';
}
export function getChannelImg(message: SChatMsg): string {
  if (message.channel === ChatChannel.World) return 'ui://Chat/系统';
  if (message.channel === ChatChannel.Guild) return 'ui://Chat/工会';
  if (message.channel !== ChatChannel.System) return '';
  return isRumour(message) ? 'ui://Chat/传闻' : 'ui://Chat/系统';
}
