/**
 * Writes the lists that bring every feature family into the game and into the sandbox. A family is the file that bears
 * its folder's name; the sandbox's may also stand alone.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';

/** Folder or file names whose file exports something of the same name. */
function namesIn(folder: string): string[] {
  if (!existsSync(folder)) return [];
  const names = readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    if (!entry.isDirectory()) return entry.name.endsWith('.test.ts') ? [] : [entry.name.replace(/\.ts$/, '')];
    if (existsSync(`${folder}/${entry.name}/${entry.name}.ts`)) return [entry.name];
    throw new Error(`${folder}/${entry.name} has no ${entry.name}.ts: nothing would bring it into the game`);
  });
  return names.sort();
}

/** Leaves a file alone that is right already: whoever watches it would start anew. */
function write(file: string, text: string): void {
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text);
}

export async function listFamilies(): Promise<void> {
  mkdirSync('src/game', { recursive: true });
  write(
    'src/game/families.ts',
    namesIn('src/features')
      .map((name) => `import '#features/${name}/${name}';\n`)
      .join(''),
  );

  const rules = namesIn('sandbox/game/rules');
  const imports = rules.map((name) => {
    const isFolder = existsSync(`sandbox/game/rules/${name}/${name}.ts`);
    return `import { ${name} } from './rules/${isFolder ? `${name}/` : ''}${name}';\n`;
  });
  write('sandbox/game/rules.ts', `${imports.join('')}\nexport const rules = [${rules.join(', ')}];\n`);
}
