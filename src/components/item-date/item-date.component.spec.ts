import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { ItemDate } from './item-date.component';

@Component({
  imports: [ItemDate, ReactiveFormsModule],
  template: `
    <q-item-date
      label="Quando"
      clearable
      [formControl]="control"
      [format]="format"
      [minuteValues]="minuteValues"
      [utc]="utc"
      [birth]="birth"
    />
  `,
})
class Page {
  readonly control = new FormControl<string | null>(null);
  format = 'DD/MM/YYYY';
  utc = false;
  birth = false;
  minuteValues = [0, 15, 30, 45];
}

describe('a date or time field', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2026-12-31T10:20:40'), toFake: ['Date'] });
  });
  afterEach(() => {
    vi.useRealTimers();
    document.body.replaceChildren();
  });

  async function show(value: string | null, format: string, options: Partial<Page> = {}) {
    const page = TestBed.createComponent(Page);
    Object.assign(page.componentInstance, { format, ...options });
    page.componentInstance.control.setValue(value);
    document.body.append(page.nativeElement as HTMLElement);
    await page.whenStable();
    const field = document.querySelector<HTMLElement>('q-item-date button')!;
    /** Opens the field, chooses something and leaves it by a button. */
    const use = async (choose: () => void, button: string) => {
      field.click();
      const buttons = await vi.waitUntil(() => document.querySelector('.buttons'));
      choose();
      [...buttons.querySelectorAll('ion-button')].find(({ textContent }) => textContent === button)!.click();
      await vi.waitUntil(() => !document.querySelector('ion-modal'));
    };
    return { control: page.componentInstance.control, field, use };
  }

  const pick = (part: string, value: unknown) =>
    document.querySelector(part)!.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
  const day = (text: string) => () => pick('ion-datetime', text);
  const hour = (value: number) => () => pick('ion-picker-column', value);
  const nothing = () => {};

  it.each([
    ['a day', 'DD/MM/YYYY', null, day('2027-02-03'), '2027-02-03', '03/02/2027'],
    ['today, unless another is chosen', 'DD/MM/YYYY', '', nothing, '2026-12-31', '31/12/2026'],
    [
      'another day in universal time',
      'DD/MM/YYYY',
      '2026-05-03T03:00:00.000Z',
      day('2026-05-09'),
      '2026-05-09T03:00:00.000Z',
      '09/05/2026',
    ],
    [
      'another day beside its time',
      'DD/MM/YYYY',
      '2026-05-03T18:30',
      day('2026-05-09'),
      '2026-05-09T18:30',
      '09/05/2026',
    ],
    [
      'another day as it was written',
      'DD/MM/YYYY',
      '2026-05-03 18:30:00',
      day('2026-05-09'),
      '2026-05-09 18:30:00',
      '09/05/2026',
    ],
    ['the next time on offer', 'HH:mm', null, nothing, '10:30', '10:30'],
    ['the next full hour where no later minute is on offer', 'HH:mm', '10:50', nothing, '11:00', '11:00'],
    ['a time with seconds', 'HH:mm:ss', null, hour(7), '07:30:00', '07:30:00'],
    ['another time, with the seconds it had', 'HH:mm', '18:45:10', hour(7), '07:45:10', '07:45'],
    ['a day and a time', 'DD/MM/YYYY HH:mm', null, day('2027-01-01'), '2027-01-01T10:30:00-03:00', '01/01/2027 10:30'],
    ['a shorter month', 'MM/YYYY', '2026-01-31', day('2026-02-01'), '2026-02-28', '02/2026'],
  ] as const)('gives %s', async (_, format, value, choose, result, text) => {
    const { control, field, use } = await show(value, format);
    await use(choose, 'common.confirm');
    expect(control.value).toBe(result);
    expect(field.textContent).toContain(text);
  });

  it('gives the start of a new day in universal time where the form wants it', async () => {
    const { control, use } = await show(null, 'DD/MM/YYYY', { utc: true });
    await use(day('2027-02-03'), 'common.confirm');
    expect(control.value).toBe('2027-02-03T03:00:00.000Z');
  });

  it.each([
    [null, '1996-12-31'],
    ['1980-02-29', '1980-02-29'],
    ['2062-05-03', '2026-12-31'],
  ])('starts a date of birth of %s at %s', async (value, result) => {
    const { control, use } = await show(value, 'DD/MM/YYYY', { birth: true });
    await use(nothing, 'common.confirm');
    expect(control.value).toBe(result);
  });

  it('keeps its value when cancelled and loses it when cleared', async () => {
    const { control, use } = await show('2026-05-03', 'DD/MM/YYYY');
    await use(day('2026-05-09'), 'common.cancel');
    expect(control.value).toBe('2026-05-03');
    await use(nothing, 'common.clean');
    expect(control.value).toBe(null);
  });
});
