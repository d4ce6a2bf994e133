/**
 * Ranks members in rising order, so that rights can be compared.
 */
export enum GuildPosition {
  Member = 1,
  Senator,
  President,
}
/** Who approves applications. */
export enum JoinAgreeType {
  Nobody,
  President,
  Senators,
}
