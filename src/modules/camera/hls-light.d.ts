/** The player without subtitles, further sound tracks and copy protection: cameras have none. Its package has no types for it. */
declare module 'hls.js/light' {
  export { default } from 'hls.js';
}
