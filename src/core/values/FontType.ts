/** The font of texts, and the number fonts of battles by their addresses. */
export enum FontType {
  Ruizi = 'ruizi',
  FightNormal = 'ui://11a3pdu1ubprlx',
  FightCrit = 'ui://11a3pdu1jdtnjn',
  FightDu = 'ui://11a3pdu1ubprlv',
  FightCure = 'ui://11a3pdu1ubprly',
  FightKeZhi = 'ui://11a3pdu1ubprlw',
  FightChixu = 'ui://11a3pdu1qb88lz',
}
