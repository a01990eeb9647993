/** How small a table may become. */
const SMALLEST = 0.6;

/**
 * Shows a table of a text as it was laid out: where the phone has no room for it in smaller letters, and moved aside beyond
 * that. One that only lays out others from top to bottom leaves this to them.
 */
export function frame(table: HTMLTableElement): void {
  if (table.closest('.q-table')) return;
  const isFilled = (cell: Element) => cell.textContent.trim() || cell.querySelector('img');
  const hasColumns = [...table.rows].some(({ cells }) => [...cells].filter(isFilled).length > 1);
  if (!hasColumns && table.querySelector('table')) return;
  const around = document.createElement('div');
  around.className = 'q-table';
  table.replaceWith(around);
  // As wide as there is room, and as high as a letter, whatever becomes of the table.
  const room = document.createElement('div');
  around.append(room, table);
  rooms.observe(room);
  // A picture that can't be loaded is as wide as its description.
  const dropPicture = ({ target }: Event) => {
    (target as Element).removeAttribute('width');
    fit([around]);
  };
  around.addEventListener('error', dropPicture, true);
  around.addEventListener('scroll', () => fade(around));
  for (const row of table.querySelectorAll('tr')) {
    // A single row has no columns to keep: what has no room beside a picture goes below it.
    const isSingle = row.closest('table')!.rows.length === 1 && row.cells.length < 4;
    if (isSingle && row.querySelector('img')) row.className = 'q-beside';
    else keepLines(row);
  }
}

const rooms = new ResizeObserver(entries => fit(entries.map(({ target }) => target.parentElement!)));

function fit(frames: HTMLElement[]) {
  const sizes = frames.map(() => 1);
  const resize = () => frames.forEach(({ style }, i) => style.setProperty('--size', `${sizes[i]!}`));
  const isTooWide = ({ clientWidth, scrollWidth }: HTMLElement) => clientWidth < scrollWidth;
  resize();
  // Pictures and indents keep their width: the letters may have to make room for them once more.
  for (let pass = 0; pass < 3 && frames.some(isTooWide); pass++) {
    frames.forEach((frame, i) => {
      // Letters don't shrink evenly: a few pixels are left to them.
      const share = isTooWide(frame) ? (frame.clientWidth - 4) / frame.scrollWidth : 1;
      sizes[i] = Math.max(sizes[i]! * share, SMALLEST);
    });
    resize();
  }
  frames.forEach(fade);
}

/** Fades a table where it goes on: half an amount must not look like a whole one. */
function fade({ scrollLeft, clientWidth, scrollWidth, style }: HTMLElement) {
  style.setProperty('--before', scrollLeft > 1 ? '48px' : '0px');
  style.setProperty('--after', scrollLeft + clientWidth < scrollWidth - 1 ? '48px' : '0px');
}

/** Items in one cell and their prices in the next, a line each, belong together: no line may take two. */
function keepLines({ cells }: HTMLTableRowElement) {
  const lists = [...cells].filter(cell => {
    const lines = linesOf(cell);
    return lines.length > 1 && lines.every(({ length }) => length < 100);
  });
  const hasNumbers = lists.some(cell =>
    linesOf(cell).every(line => /^(R\$|\W)*\d|,\d\d$/.test(line) && line.length < 20),
  );
  if (lists.length > 1 && hasNumbers) for (const { classList } of lists) classList.add('q-list');
}

function linesOf(cell: Element) {
  if (cell.querySelector('table')) return [];
  const lines = cell.innerHTML.split(/<br>|<\/(?:p|div|li)>/);
  return lines.map(line => line.replace(/<[^<>]*>|&nbsp;/g, '').trim()).filter(Boolean);
}
