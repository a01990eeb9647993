// What the building's cameras see: a drawn gate with a car that drives by, as single pictures and as a live stream.
import jpeg from 'jpeg-js';

const WIDTH = 320;
const HEIGHT = 176;
const FRAMES = 10; // a second
const SEGMENT = 2; // seconds

type Colour = [y: number, cb: number, cr: number];

const colour = (r: number, g: number, b: number): Colour => [
  Math.round(16 + 0.257 * r + 0.504 * g + 0.098 * b),
  Math.round(128 - 0.148 * r - 0.291 * g + 0.439 * b),
  Math.round(128 + 0.439 * r - 0.368 * g - 0.071 * b),
];
const sky = colour(168, 196, 214);
const ground = colour(92, 98, 104);
const bars = colour(44, 52, 60);
const lamp = colour(255, 196, 60);
const tyre = colour(20, 22, 24);
const glass = colour(200, 222, 232);

/** What a camera sees at a pixel, a given number of seconds after the film has begun. It repeats itself after ten. */
function aim(camera: number) {
  const hue = (camera * 67) % 160;
  const paint = colour(90 + hue, 70, 200 - hue);
  const wall = colour(150 + hue / 2, 150, 180 - hue / 2);
  return (seconds: number, x: number, y: number): Colour => {
    const left = x + 100 - ((seconds * 44 + camera * 90) % 440);
    const top = y - 112;
    if (left >= 0 && left < 88 && top >= 0 && top < 40) {
      if (top >= 28) return Math.abs(left - 20) < 8 || Math.abs(left - 68) < 8 ? tyre : ground;
      if (top >= 12) return left > 82 ? lamp : paint;
      if (left > 16 && left < 66) return glass;
    }
    if (y > 120) return ground;
    if (y > 40 && (y < 46 || x % 16 < 4)) return bars;
    return y > 24 && (x < 48 || x > 272) ? wall : sky;
  };
}

const pictures = new Map<string, Uint8Array<ArrayBuffer>>();

/** The camera's picture of this moment. There are four a second. */
export function takePicture(camera: number): Uint8Array<ArrayBuffer> {
  const moment = Math.floor(Date.now() / 250) % 40;
  const key = `${camera} ${moment}`;
  const picture = pictures.get(key) ?? drawPicture(camera, moment / 4);
  pictures.set(key, picture);
  return picture;
}

function drawPicture(camera: number, seconds: number) {
  const look = aim(camera);
  const data = new Uint8Array(WIDTH * HEIGHT * 4);
  for (let i = 0; i < WIDTH * HEIGHT; i++) {
    const [y, cb, cr] = look(seconds, i % WIDTH, Math.floor(i / WIDTH));
    const light = 1.164 * (y - 16);
    data[i * 4] = clamp(light + 1.596 * (cr - 128));
    data[i * 4 + 1] = clamp(light - 0.392 * (cb - 128) - 0.813 * (cr - 128));
    data[i * 4 + 2] = clamp(light + 2.017 * (cb - 128));
    data[i * 4 + 3] = 255;
  }
  return new Uint8Array(jpeg.encode({ data, width: WIDTH, height: HEIGHT }, 70).data);
}

const clamp = (value: number) => Math.max(0, Math.min(255, value));

/** The HLS playlist of this moment: it names the last segments of a stream without an end. */
export function makePlaylist(started: number): string {
  const last = Math.floor((Date.now() - started) / 1000 / SEGMENT);
  const first = Math.max(0, last - 4);
  const segments = Array.from({ length: last - first }, (_, i) => `#EXTINF:${SEGMENT},\n${first + i}.ts\n`);
  return `#EXTM3U\n#EXT-X-VERSION:3\n#EXT-X-TARGETDURATION:${SEGMENT}\n#EXT-X-MEDIA-SEQUENCE:${first}\n${segments.join('')}`;
}

/** One of the stream's segments: H.264 in an MPEG transport stream. */
export function filmSegment(camera: number, segment: number): Uint8Array<ArrayBuffer> {
  const counters = new Map<number, number>();
  const packets = [...packTable(0, programs, counters), ...packTable(PROGRAM, streams, counters)];
  const look = aim(camera);
  let before: Block[] = [];
  for (let frame = 0; frame < FRAMES * SEGMENT; frame++) {
    const seconds = segment * SEGMENT + frame / FRAMES;
    const blocks = divide(look, seconds);
    const picture = encodePicture(blocks, before, frame, segment);
    // A second of lead over the clock, for the player to get ready.
    packets.push(...packPicture(picture, Math.round((seconds + 1) * 90_000), counters));
    before = blocks;
  }
  return new Uint8Array(Buffer.concat(packets));
}

/** 16 × 16 pixels: their light, then both colour differences at half the resolution. */
type Block = Buffer;

function divide(look: ReturnType<typeof aim>, seconds: number): Block[] {
  const blocks: Block[] = [];
  for (let top = 0; top < HEIGHT; top += 16)
    for (let left = 0; left < WIDTH; left += 16) {
      const at = (i: number, size: number, part: 0 | 1 | 2) => {
        const step = 16 / size;
        return look(seconds, left + (i % size) * step, top + Math.floor(i / size) * step)[part];
      };
      const block = Buffer.alloc(384);
      for (let i = 0; i < 256; i++) block[i] = at(i, 16, 0);
      for (let i = 0; i < 64; i++) {
        block[256 + i] = at(i, 8, 1);
        block[320 + i] = at(i, 8, 2);
      }
      blocks.push(block);
    }
  return blocks;
}

/** Writes numbers of any width, bit by bit, as H.264 wants them. */
class Bits {
  private readonly bytes: number[] = [];
  private rest = '';

  /** A number of a fixed width. */
  put(value: number, width = 1) {
    this.rest += value.toString(2).padStart(width, '0');
    while (this.rest.length >= 8) {
      this.bytes.push(parseInt(this.rest.slice(0, 8), 2));
      this.rest = this.rest.slice(8);
    }
    return this;
  }

  /** Numbers of a width that grows with them (exponential Golomb codes). */
  code(...values: number[]) {
    for (const value of values) {
      const digits = (value + 1).toString(2);
      this.put(value + 1, digits.length * 2 - 1);
    }
    return this;
  }

  align() {
    if (this.rest) this.put(0, 8 - this.rest.length);
    return this;
  }

  append(block: Block) {
    this.align();
    for (const byte of block) this.bytes.push(byte);
  }

  /** The unit of a stream that these bits fill, with its start code. */
  unit(type: number): Buffer {
    this.put(1).align();
    const escaped = [0, 0, 0, 1, type];
    let zeros = 0;
    for (const byte of this.bytes) {
      if (zeros >= 2 && byte <= 3) {
        escaped.push(3);
        zeros = 0;
      }
      escaped.push(byte);
      zeros = byte ? 0 : zeros + 1;
    }
    return Buffer.from(escaped);
  }
}

/** Baseline profile, level 3: frames of eight-bit numbers in the order in which they are shown. */
const format = () =>
  new Bits()
    .put(66, 8)
    .put(0b1100_0000, 8)
    .put(30, 8)
    .code(0, 4, 2, 1)
    .put(0)
    .code(WIDTH / 16 - 1, HEIGHT / 16 - 1)
    .put(0b1100, 4)
    .unit(0x67);
const settings = () => new Bits().code(0, 0).put(0, 2).code(0, 0, 0).put(0, 3).code(0, 0, 0).put(0b100, 3).unit(0x68);

/** The first picture of a segment is whole; the others hold only the blocks that have changed, uncompressed. */
function encodePicture(blocks: Block[], before: Block[], frame: number, segment: number): Buffer {
  const start = new Bits().put(frame ? 1 : 0, 3).unit(9);
  const bits = new Bits();
  if (!frame) {
    bits
      .code(0, 7, 0)
      .put(0, 8)
      .code(segment % 2)
      .put(0, 2)
      .code(0, 1);
    for (const block of blocks) bits.code(25).append(block);
    return Buffer.concat([start, format(), settings(), bits.unit(0x65)]);
  }
  bits.code(0, 5, 0).put(frame, 8).put(0, 3).code(0, 1);
  let same = 0;
  for (const [i, block] of blocks.entries()) {
    if (before[i]?.equals(block)) same++;
    else {
      bits.code(same, 30).append(block);
      same = 0;
    }
  }
  if (same) bits.code(same);
  return Buffer.concat([start, bits.unit(0x41)]);
}

const PROGRAM = 0x1000;
const VIDEO = 0x100;
const programs = [0x00, 0xb0, 13, 0, 1, 0xc1, 0, 0, 0, 1, 0xe0 | (PROGRAM >> 8), PROGRAM & 255];
const streams = [
  ...[0x02, 0xb0, 18, 0, 1, 0xc1, 0, 0, 0xe0 | (VIDEO >> 8), VIDEO & 255, 0xf0, 0],
  ...[0x1b, 0xe0 | (VIDEO >> 8), VIDEO & 255, 0xf0, 0],
];

function packTable(id: number, table: number[], counters: Map<number, number>): Buffer[] {
  let sum = 0xffffffff;
  for (const byte of table) {
    sum ^= byte << 24;
    for (let i = 0; i < 8; i++) sum = (sum << 1) ^ (sum < 0 || sum >= 0x80000000 ? 0x04c11db7 : 0);
  }
  const checked = Buffer.from([0, ...table, 0, 0, 0, 0]);
  checked.writeUInt32BE(sum >>> 0, table.length + 1);
  return pack(id, Buffer.concat([checked, Buffer.alloc(184 - checked.length, 0xff)]), counters);
}

/** A picture with the time at which it is shown, in ticks of a 90,000th of a second. */
function packPicture(picture: Buffer, time: number, counters: Map<number, number>): Buffer[] {
  const stamp = [
    0x21 | (Math.floor(time / 2 ** 30) << 1),
    (time >> 22) & 255,
    ((time >> 14) & 254) | 1,
    (time >> 7) & 255,
    ((time << 1) & 254) | 1,
  ];
  const head = Buffer.from([0, 0, 1, 0xe0, 0, 0, 0x80, 0x80, 5, ...stamp]);
  const clock = Buffer.alloc(6);
  clock.writeUInt32BE(Math.floor((time - 45_000) / 2));
  clock[4] = (((time - 45_000) % 2) << 7) | 0x7e;
  return pack(VIDEO, Buffer.concat([head, picture]), counters, clock);
}

/** Cuts a content into packets of 188 bytes. The last one is filled up; the first may carry the stream's clock. */
function pack(id: number, content: Buffer, counters: Map<number, number>, clock?: Buffer): Buffer[] {
  const packets: Buffer[] = [];
  for (let at = 0; at < content.length;) {
    const first = !at;
    const extra = first && clock ? Buffer.from([0x10, ...clock]) : Buffer.alloc(0);
    const room = 184 - (extra.length ? extra.length + 1 : 0);
    const part = content.subarray(at, at + room);
    at += part.length;
    const fill = 184 - part.length;
    const adaptation = Buffer.alloc(fill, 0xff);
    if (fill) adaptation[0] = fill - 1;
    if (fill > 1) adaptation[1] = 0;
    extra.copy(adaptation, 1);
    const counter = counters.get(id) ?? 0;
    counters.set(id, (counter + 1) % 16);
    const head = [0x47, (first ? 0x40 : 0) | (id >> 8), id & 255, (fill ? 0x30 : 0x10) | counter];
    packets.push(Buffer.concat([Buffer.from(head), adaptation, part]));
  }
  return packets;
}
