import { TestBed } from '@angular/core/testing';
import { type Observable, Subject, of } from 'rxjs';
import { Nav } from '@/app/nav';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DoorSetting } from './door-setting.component';

function start<T extends string | boolean>(saved: T, inputs: object) {
  const pageProvider = { showToast: vi.fn(), showError: vi.fn(), showAlert: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: Nav, useValue: { reload: vi.fn() } },
      { provide: PageProvider, useValue: pageProvider },
      { provide: SessionProvider, useValue: { watch: () => () => true } },
    ],
  });
  const fixture = TestBed.createComponent(DoorSetting<T>);
  const load = (saved: T) => {
    fixture.componentRef.setInput('saved', saved);
    fixture.componentRef.setInput('of', {});
    fixture.detectChanges();
  };
  for (const [name, value] of Object.entries({ label: 'Academia', done: 'Salvo', ...inputs }))
    fixture.componentRef.setInput(name, value);
  load(saved);
  const tell = (event: string, detail = {}) => {
    const field = (fixture.nativeElement as HTMLElement).querySelector('ion-input, ion-checkbox')!;
    field.dispatchEvent(new CustomEvent(event, { detail }));
    fixture.detectChanges();
  };
  return { fixture, setting: fixture.componentInstance, load, tell };
}

it('shows and sends nothing of what the user has typed and taken back', () => {
  const save = vi.fn(() => of(null));
  const { fixture, setting, load, tell } = start<string>('Academia', { save });
  for (const value of ['Academia x', 'Academia']) tell('ionInput', { value });
  tell('ionBlur');
  // Somebody else gives the door another name.
  load('Sala de ginástica');
  expect(setting.value()).toBe('Sala de ginástica');
  fixture.destroy();
  expect(save).not.toHaveBeenCalled();
});

it('stays as the user has left it while several changes are on their way', async () => {
  const answers: Subject<null>[] = [];
  const save = (): Observable<null> => (answers.push(new Subject()), answers.at(-1)!);
  const { setting, tell } = start<boolean>(false, { save, kind: 'box' });
  for (const checked of [true, false, true]) tell('ionChange', { checked });
  for (let sent = 0; sent < 3; sent++) {
    await vi.waitFor(() => expect(answers).toHaveLength(sent + 1));
    expect(setting.value()).toBe(true);
    answers[sent]!.next(null);
  }
  await vi.waitFor(() => expect(setting.stored()).toBe(true));
});
