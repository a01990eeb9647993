import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';

const app = ['src/main.ts', 'angular:styles/global:styles'];
const firstPage = 'src/modules/login/pages/index/login.page.ts';

type Outputs = Record<string, { entryPoint?: string; imports: { path: string; kind: string }[] }>;

/**
 * Has the browser fetch the first page's code beside the app's own, where it would find one file after the other. Prints
 * and gives the compressed size of it all, in KB.
 */
export function prepareFirstLoad(dist: string): number {
  const { outputs } = JSON.parse(readFileSync(join(dist, 'browser-stats.json'), 'utf8')) as { outputs: Outputs };
  const files = new Set(['index.html', ...app.flatMap(start => filesOf(outputs, start))]);
  const ofPage = filesOf(outputs, firstPage).filter(file => !files.has(file));

  const index = join(dist, 'browser/index.html');
  const links = ofPage.map(file => `<link rel="modulepreload" href="${file}" fetchpriority="low">`);
  writeFileSync(index, readFileSync(index, 'utf8').replace('</body>', `${links.join('')}</body>`));

  const all = [...files, ...ofPage];
  const compressed = all.map(file => brotliCompressSync(readFileSync(join(dist, 'browser', file))).length);
  const size = compressed.reduce((sum, bytes) => sum + bytes) / 1024;
  console.log(`First load: ${size.toFixed(1)} KB in ${all.length} files`);
  return size;
}

/** The file that a source has become, and all that it imports statically. */
function filesOf(outputs: Outputs, source: string): string[] {
  const start = Object.keys(outputs).find(path => outputs[path]!.entryPoint === source);
  if (!start) throw new Error(`The build has no ${source}, where the first load begins.`);
  const files = new Set([start]);
  for (const file of files)
    for (const { path, kind } of outputs[file]!.imports)
      if (kind !== 'dynamic-import' && outputs[path]) files.add(path);
  return [...files];
}
