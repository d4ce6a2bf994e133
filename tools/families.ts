/**
 * Writes the lists that bring every feature family into the game and into the sandbox. A family is the file that bears
 * its folder's name. The sandbox's may also stand alone; a client's family that has several there keeps them in a folder
 * of its name, each in the file that is called as it is.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { namesIn } from './files';

const RULES = 'sandbox/game/rules';

/** The client's families. */
function features(): string[] {
  const names = existsSync('src/features') ? namesIn('src/features') : [];
  const lost = names.find((name) => !existsSync(`src/features/${name}/${name}.ts`));
  if (lost) throw new Error(`src/features/${lost} has no ${lost}.ts: nothing would bring it into the game`);
  return names;
}
/** Files of the sandbox's families, without their ending, in the order of their names. */
function rules(): string[] {
  const paths = namesIn(RULES).flatMap((name) => {
    if (name.endsWith('.ts')) return [name];
    const files = namesIn(`${RULES}/${name}`).filter((file) => isFamily(name, file));
    if (!files.length) throw new Error(`${RULES}/${name} has no family: nothing would bring it into the game`);
    return files.map((file) => `${name}/${file}`);
  });
  const files = paths.filter((path) => !path.endsWith('.test.ts')).map((path) => path.replace(/\.ts$/, ''));
  return files.sort((a, b) => (basename(a) < basename(b) ? -1 : 1));
}
function isFamily(folder: string, file: string): boolean {
  const name = basename(file, '.ts');
  return name === folder || readFileSync(`${RULES}/${folder}/${file}`, 'utf8').includes(`name: '${name}'`);
}

/** Writes a file only if it has changed, since tools that watch it would restart. */
function write(file: string, text: string): void {
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text);
}

export async function listFamilies(): Promise<void> {
  mkdirSync('src/game', { recursive: true });
  write(
    'src/game/families.ts',
    features()
      .map((name) => `import '#features/${name}/${name}';\n`)
      .join(''),
  );

  const files = rules();
  const imports = files.map((file) => `import { ${basename(file)} } from './rules/${file}';\n`);
  write(
    'sandbox/game/rules.ts',
    `${imports.join('')}\nexport const rules = [${files.map((file) => basename(file)).join(', ')}];\n`,
  );
}
