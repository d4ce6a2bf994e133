/*
 * Checks what the recharge shop does as it opens and closes, using real widgets and the built
 * Recharge package. The package and its tab item are registered before the first shop is made,
 * since the shop is built from them.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { findEnvironment } from '#core/run/environment';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { UIPackage } from '#engine/interface/UIPackage';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { openWidgets } from '../../../test/openWidgets';
import './recharge';
import { RechargeController } from './RechargeController';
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
  // The callback given on opening must wait for the close. Opening again with null has to drop it,
  // so the second close leaves the count at one.
  shop.show({ backCB: goOn } as never);
  expect(goOn).not.toHaveBeenCalled();
  close();
  expect(goOn).toHaveBeenCalledOnce();
  shop.hide();
  shop.show(null);
  close();
  expect(goOn).toHaveBeenCalledOnce();
});

test('no button opens the shop where nothing may speak of what is sold', () => {
  let can_pay = false;
  vi.stubGlobal('miniGame', {});
  // The answer reads can_pay anew on each call, so changing the variable later opens the gate for
  // the same controller without another findEnvironment().
  vi.stubGlobal('VelInterRuntime', { check_h5_pay: () => ({ can_pay }) });
  findEnvironment();
  Paramas.setParam('closeRechargeType', 2);
  const said = vi.spyOn(notices, 'roll').mockReturnValue();
  const controller = new RechargeController(ModuleType.Recharge);
  // With null for a view nothing is drawn, and the number of calls tells whether show() got past
  // the gate.
  const view = vi.spyOn(controller, 'getView').mockReturnValue(null);
  controller.show();
  expect([view.mock.calls.length, said.mock.lastCall]).toEqual([0, ['功能未开启']]);
  can_pay = true;
  controller.show();
  expect(view).toHaveBeenCalled();
});
