/** Why the server ended the session, by its code. */
export const kickTexts = [
  '网络已断开',
  '网络已断开,\n您的帐号已在其它地方登录',
  '网络已断开(令牌重置)',
  '网络已断开(进入cell失败)',
  '网络已断开(数据库错误)',
  '网络已断开(服务器退出)',
  '网络已断开(离开cell失败)',
  '网络已断开(不存在配置)',
  '网络已断开(被系统主动退出)',
];
