import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { openWidgets } from '../../../test/openWidgets';
import './recharge';
import { RechargeModule, RechargeTabItem } from './views/RechargeModule';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Recharge.bin', 'utf8'));
  UIExtensionManager.offer({ Recharge: [RechargeTabItem] });
  Cache.role.money.sMoney = {};
});

test('whoever closes the shop goes on with what they lacked diamonds for, once', () => {
  const goOn = vi.fn();
  const shop = new RechargeModule();
  const close = (): void => shop.onClickCloseObj({} as never);
  shop.show({ backCB: goOn } as never);
  expect(goOn).not.toHaveBeenCalled();
  close();
  expect(goOn).toHaveBeenCalledOnce();
  shop.hide();
  shop.show(null);
  close();
  expect(goOn).toHaveBeenCalledOnce();
});
