import { type PageName, findPage, pages } from './pages';

type Params = Record<string, unknown>;

const segmentOf = (name: PageName) => findPage(name)?.segment ?? name;

/** The page's place in the URL fragment, its `:parameters` filled in. */
export function toSegment(name: PageName, params: Params): string {
  return segmentOf(name).replace(/:(\w+)/g, (_, key: string) =>
    encodeURIComponent(String((params[key] as string | number | undefined) ?? '')),
  );
}

/** The page that a URL fragment names, with the parameters that it carries. */
export function fromSegment(fragment: string): { name: PageName; params: Params } | undefined {
  const parts = fragment.replace(/^#?\/?/, '').split('/');
  for (const name of Object.keys(pages) as PageName[]) {
    const pattern = segmentOf(name).split('/');
    if (
      pattern.length !== parts.length ||
      !parts.every((part, i) => part === pattern[i] || pattern[i]!.startsWith(':'))
    ) {
      continue;
    }
    const params: Params = {};
    pattern.forEach((key, i) => key.startsWith(':') && parts[i] && (params[key.slice(1)] = decode(parts[i])));
    return { name, params };
  }
  return undefined;
}

function decode(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
