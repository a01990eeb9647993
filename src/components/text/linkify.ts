/** Web addresses with and without a scheme, and e-mail addresses. */
const ADDRESS =
  /(\b(?:https?|ftp):\/\/[-\w+&@#/%?=~|!:,.;]*[-\w+&@#/%=~|]|(?<!\/)www\.\S+(?:\b|$)|(?<![-\w.])[-\w.]+@[a-z_]+(?:\.[a-z]{2,6})+)/gim;

/** Makes links of the addresses in an element's texts. */
export function linkify(element: HTMLElement): void {
  for (const text of textsIn(element)) {
    if (text.parentElement!.closest('a')) continue;
    // Every second piece is an address.
    text.replaceWith(...text.data.split(ADDRESS).map((piece, i) => (i % 2 ? link(piece) : piece)));
  }
}

/** The texts as they are now: what then takes their place is not among them. */
export function textsIn(element: HTMLElement): Text[] {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  return texts;
}

function link(address: string) {
  const scheme = /^www\./i.test(address) ? 'http://' : address.includes('://') ? '' : 'mailto:';
  return Object.assign(document.createElement('a'), { href: scheme + address, textContent: address });
}
