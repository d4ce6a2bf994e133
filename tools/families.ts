/** Writes the list that brings every feature family into the game: the file in its folder that bears the folder's name. */
import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs';

export async function listFamilies(): Promise<void> {
  const names = existsSync('src/features') ? readdirSync('src/features').sort() : [];
  const families = names.filter((name) => existsSync(`src/features/${name}/${name}.ts`));
  mkdirSync('src/game', { recursive: true });
  writeFileSync(
    'src/game/families.ts',
    families.map((name) => `import '#features/${name}/${name}';\n`).join('') || 'export {};\n',
  );
}
