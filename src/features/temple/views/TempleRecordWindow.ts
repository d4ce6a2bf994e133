/*
 * Opens the record layout as a plain window without logic of its own.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { BaseWindow } from '#ui/views/BaseWindow';

export class TempleRecordWindow extends BaseWindow {
  constructor() {
    super(PackNameEnum.Temple, 'TempleRecordWindow');
  }
}
