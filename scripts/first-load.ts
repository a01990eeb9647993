import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';

/** What a phone may have to fetch, in KB after compression, before the first page shows. */
const budget = 170;

/** Where the first load begins: what these import statically belongs to it. */
const starts = ['src/main.ts', 'angular:styles/global:styles', 'src/modules/login/pages/index/login.page.ts'];

interface Stats {
  outputs: Record<string, { entryPoint?: string; imports: { path: string; kind: string }[] }>;
}

/** Prints the compressed size of all that the first page needs, and tells whether it keeps to the budget. */
export function checkFirstLoad(dist: string) {
  const { outputs } = JSON.parse(readFileSync(join(dist, 'browser-stats.json'), 'utf8')) as Stats;
  const files = new Set(['index.html', 'assets/i18n/pt.json']);

  function add(path: string) {
    if (files.has(path) || !outputs[path]) return;
    files.add(path);
    for (const { path: imported, kind } of outputs[path].imports) if (kind !== 'dynamic-import') add(imported);
  }
  for (const start of starts) {
    const file = Object.keys(outputs).find(path => outputs[path].entryPoint === start);
    if (!file) throw new Error(`The build has no ${start}, where the first load is measured from.`);
    add(file);
  }

  const compressed = [...files].map(file => brotliCompressSync(readFileSync(join(dist, 'browser', file))).length);
  const size = compressed.reduce((sum, bytes) => sum + bytes) / 1024;
  console.log(`First load: ${size.toFixed(1)} KB in ${files.size} files, budget ${budget} KB`);
  if (size > budget)
    console.error('The first load outgrew its budget: import what the first page does not need lazily.');
  return size <= budget;
}
