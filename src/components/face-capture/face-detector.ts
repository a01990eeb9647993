import { TinyFaceDetectorOptions, detectAllFaces, nets, tf } from '@vladmandic/face-api';

const options = new TinyFaceDetectorOptions({ inputSize: 128, scoreThreshold: 0.5 });

/** Once it is there it needs no connection any more. */
export async function loadFaceDetector(): Promise<void> {
  // The library's types leave it out.
  await (tf as unknown as { ready(): Promise<void> }).ready();
  if (!nets.tinyFaceDetector.isLoaded) await nets.tinyFaceDetector.loadFromUri('assets/models');
}

/** The heights of the faces in a picture, as parts of the picture's own. */
export async function findFaces(picture: HTMLCanvasElement): Promise<number[]> {
  const faces = await detectAllFaces(picture, options);
  return faces.map(({ relativeBox }) => relativeBox.height);
}
