import { TestBed } from '@angular/core/testing';
import { Photos } from './photos.component';

it('goes on with the photos once the user has come back from another page', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const fixture = TestBed.createComponent(Photos);
  fixture.componentRef.setInput('photos', ['a.jpg', 'b.jpg']);
  fixture.detectChanges();
  const strip = (fixture.nativeElement as HTMLElement).querySelector('.photos')!;
  let width = 0;
  Object.defineProperty(strip, 'clientWidth', { get: () => width });
  // Out of sight nothing has a size, and nothing moves.
  Object.assign(strip, { scrollTo: ({ left }: { left: number }) => (strip.scrollLeft = left) });
  vi.advanceTimersByTime(5000);
  width = 100;
  vi.advanceTimersByTime(5000);
  expect(strip.scrollLeft).toBe(100);
  vi.useRealTimers();
});
