import { createHmac } from 'node:crypto';
import { signConferenceToken } from './conference-client';

it('signs the token that lets the phone into a conference', async () => {
  vi.spyOn(Date, 'now').mockReturnValue(1_700_000_000_600);
  const [header, payload, signature] = (await signConferenceToken('key', 'ségredo', 123)).split('.');
  const read = (part?: string) => Buffer.from(part!, 'base64url').toString();
  expect(read(header)).toBe('{"alg":"HS256","typ":"JWT"}');
  expect(read(payload)).toBe(
    '{"sdkKey":"key","appKey":"key","mn":123,"role":0,"iat":1699999971,"exp":1700007171,"tokenExp":1700007171}',
  );
  expect(signature).toBe(createHmac('sha256', 'ségredo').update(`${header}.${payload}`).digest('base64url'));
});
