/** What a red packet is to the player who looks at it. The numbers travel. */
export enum PacketStatus {
  /** Its mission isn't done. */
  Unearned = 1,
  /** The player's own, ready to be given. */
  Own,
  Open,
  Closed,
}
