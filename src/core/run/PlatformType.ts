/** Platforms and channels by the name that the run parameter `platform` bears. */
export const PlatformType = {
  QQ: 'QQ',
  Test: 'Test',
  Quarn: 'Quarn',
  WeiXin: 'WeiXin',
  Pendra: 'pendra',
  Tesvik: 'tesvik',
  Olvane: 'olvane',
  Ristel: 'ristel',
  _Cavor: 'Cavor',
  _Zelmar: 'Zelmar',
  _Zelmarios: 'Zelmarios',
  Quillon: 'quillon',
  Sarvik: 'sarvik',
  Fennick: 'fennick',
  Dorvel: 'dorvel',
  wanBaQQ: 'quarnqq',
} as const;
