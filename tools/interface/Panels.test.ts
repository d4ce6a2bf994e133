import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { GComponent } from '#engine/interface/GComponent';
import '#engine/interface/library';
import { PackageShelf } from '#engine/interface/PackageShelf';
import { UIPackage } from '#engine/interface/UIPackage';
import { Panels, readPanels } from './Panels';

const { packages } = readPanels();
const descriptions = packages.map(({ name, items }) => ({ id: name, name, res: 1, atlases: [], items }));
for (const description of descriptions) PackageShelf.add(description);

test.each(descriptions)('every component of $name can be built and shows each of its pages', ({ name, items }) => {
  for (const [key, item] of Object.entries(items)) {
    if (item.t !== 'comp') continue;
    const component = UIPackage.createObject(name, key) as GComponent;
    for (const controller of component.controllers) {
      for (const page of controller.pageNames.keys()) controller.selectedIndex = page;
    }
    for (const [movement, steps] of Object.entries(item.tr ?? {})) {
      for (const { target } of steps) {
        if (target !== 'this') expect(component.getChild(target), `${key} ~ ${movement}: ${target}`).toBeTruthy();
      }
    }
    component.dispose();
  }
});

test('every picture file that a panel names is there', () => {
  const art = 'content/art/files';
  const copies = JSON.parse(readFileSync(`${art}/copies.json`, 'utf8'));
  const named = new Set(JSON.stringify(descriptions).match(/assets\/[\w/.-]+/g));
  const missing = [...named]
    .map((address) => address.slice('assets/'.length))
    .filter((file) => !existsSync(`${art}/${file}`) && !copies[file]);
  expect(missing).toEqual([]);
});

test.each([
  ['a name twice', 'Row comp 10x10\n\nRow comp 10x10', 'Shop.ui:3: Row stands there twice'],
  ['an unknown picture', 'Row comp 10x10\n  img #nothing', 'Shop.ui:2 (Row): no skin nothing'],
  ['an unknown component', 'Row comp 10x10\n\n  cell:Missing', 'Shop.ui:3 (Row): no component Missing'],
  ['an unknown page', 'Row comp 10x10\n  img #cell ?c_state=on', 'Shop.ui:2 (Row): no controller c_state'],
  ['a nameless kind', 'Row comp 10x10\n  thing', 'Shop.ui:2: kind unknown'],
])('%s is reported with file and line', (_, source, message) => {
  expect(() => new Panels(new Map([['Shop', source]]))).toThrow(message);
});
