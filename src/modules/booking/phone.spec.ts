import { isPhone } from './phone';

test.each([
  ['(11) 98765-4321', true],
  ['11 8765-43210', false],
  ['4833334444', true],
  ['4863334444', false],
  ['23987654321', false],
  ['+55 11 98765-4321', false],
  ['987654321', false],
])('%s is a phone number: %s', (text, expected) => expect(isPhone(text)).toBe(expected));
