import { verifyUseDarkTheme } from './header-color';

describe('verifyUseDarkTheme', () => {
  it.each([
    ['#fff', false],
    ['000000', true],
    ['#BABABA', false],
    ['#b9b9b9', true],
    ['rgb(255, 255, 255)', false],
    ['rgb( 0,90 , 156, 0.5)', true],
  ])('%s', (color, dark) => {
    expect(verifyUseDarkTheme(color)).toBe(dark);
  });
});
