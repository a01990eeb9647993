// Drawings and papers that stand in for photos and documents. The same name always gives the same picture.
const hash = (text: string) => [...text].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) >>> 0, 7);
/**
 * The seed must not be negative, or the index would miss the list. That is why hash ends in >>> 0
 * and the callers shift with >>> rather than >>.
 */
const pick = (list: string[], seed: number) => list[seed % list.length];
const svg = (width: number, height: number, shapes: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${shapes}</svg>`;

/** A person's portrait: head and shoulders. */
export function drawPortrait(name: string) {
  const seed = hash(name);
  // Different shifts of one hash make the skin vary apart from the hair. For the name "a" the hash
  // is 7 * 31 + 97 = 314; 314 >>> 3 is 39, and 39 % 5 picks the last skin.
  const skin = pick(['#f2d0b1', '#e0ac82', '#c68a5c', '#9a6238', '#6f4426'], seed >>> 3);
  const hair = pick(['#2b211c', '#4a3324', '#7a5230', '#b98d4f', '#1d1a19', '#63402a', '#9b9b9b'], seed >>> 6);
  // Long hair for the first names that end in a.
  const long = /^\S*a( |$)/i.test(name) ? `<rect x="53" y="62" width="94" height="92" rx="40" fill="${hair}"/>` : '';
  // Later shapes cover earlier ones: long hair comes before the face to hang behind it, and the
  // fringe comes after it.
  return svg(
    200,
    200,
    `<rect width="200" height="200" fill="hsl(${seed % 360} 42% 80%)"/>${long}
    <path d="M22 200c4-44 36-56 78-56s74 12 78 56z" fill="hsl(${(seed >>> 2) % 360} 40% 42%)"/>
    <rect x="84" y="116" width="32" height="42" rx="15" fill="${skin}"/><ellipse cx="100" cy="88" rx="37" ry="44" fill="${skin}"/>
    <path d="M60 86c-3-38 17-54 42-54s42 16 38 54c-8-18-22-28-40-28s-32 10-40 28z" fill="${hair}"/>
    <g fill="#33251d"><circle cx="86" cy="92" r="3.6"/><circle cx="114" cy="92" r="3.6"/></g>
    <path d="M87 110q13 10 26 0" fill="none" stroke="#8a4b3a" stroke-width="3" stroke-linecap="round"/>`,
  );
}

/** A place of the condominium: buildings, trees and ground. */
export function drawPlace(name: string) {
  const seed = hash(name);
  // Each floor is 34 high and has three windows. With 3 floors the wall runs from y = 186 to 300,
  // slightly below the ground's edge at 298, so the ground drawn later hides its foot.
  const building = (x: number, floors: number) => {
    const windows = Array.from(
      { length: floors * 3 },
      (_, i) => `<rect x="${x + 11 + (i % 3) * 30}" y="${264 - Math.floor(i / 3) * 34}" width="16" height="20"/>`,
    );
    return `<rect x="${x}" y="${288 - floors * 34}" width="98" height="${floors * 34 + 12}" fill="hsl(${(seed + x) % 60} 28% ${72 - (x % 14)}%)"/>
      <g fill="#eaf4fa">${windows.join('')}</g>`;
  };
  const tree = (x: number) =>
    `<path d="M${x} 302v-50" stroke="#77553a" stroke-width="8"/><circle cx="${x}" cy="244" r="${24 + (x % 9)}" fill="hsl(${100 + (seed % 40)} 35% 38%)"/>`;
  return svg(
    640,
    360,
    `<rect width="640" height="360" fill="hsl(${195 + (seed % 30)} 60% 78%)"/><circle cx="${80 + (seed % 480)}" cy="62" r="26" fill="#fff3c4"/>
    ${building(60 + (seed % 40), 3 + (seed % 3))}${building(220 + (seed % 50), 5 + (seed % 2))}${building(430 + (seed % 60), 2 + ((seed >>> 3) % 4))}
    <rect y="298" width="640" height="62" fill="hsl(${90 + (seed % 30)} 30% 55%)"/>${tree(40)}${tree(384)}${tree(604)}`,
  );
}

/** A one-page PDF that holds its title. */
export function drawPaper(title: string) {
  // Backslashes and parentheses are escaped because parentheses delimit a PDF string; a bare one
  // in the title could end the text early.
  const content = `BT /F 18 Tf 56 770 Td (${title.replace(/[\\()]/g, '\\$&')}) Tj ET`;
  // The position in this list is the object's number, to which references such as 4 0 R point, so
  // reordering means renumbering them.
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  ];
  let pdf = '%PDF-1.4\n';
  // Notes where each object starts before appending it; the first begins at 9, right after the
  // header line.
  const offsets = objects.map((object, i) => {
    const offset = String(pdf.length).padStart(10, '0');
    pdf += `${i + 1} 0 obj${object}endobj\n`;
    // A cross-reference entry must be exactly 20 bytes long, hence the padding and the space
    // before the line break.
    return `${offset} 00000 n \n`;
  });
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}`;
  // The table isn't part of pdf, so pdf.length is where it starts, as startxref must say. In
  // latin1 each character is one byte, which makes the lengths counted in characters hold as byte
  // offsets.
  return Buffer.from(
    `${pdf}${table}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${pdf.length}\n%%EOF`,
    'latin1',
  );
}
