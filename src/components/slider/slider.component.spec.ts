/*
 * Tests the two ways to move the slider: a drag that runs back when let go early, and single steps
 * that stay where they are. Events are sent to the range input by hand.
 */
import { TestBed } from '@angular/core/testing';
import { Slider } from './slider.component';

describe('the slider', () => {
  async function show() {
    const fixture = TestBed.createComponent(Slider);
    fixture.componentRef.setInput('label', 'Deslize para abrir');
    const reached = vi.fn();
    fixture.componentInstance.reached.subscribe(reached);
    await fixture.whenStable();
    const thumb = (fixture.nativeElement as HTMLElement).querySelector('input')!;
    const tell = (type: string) => thumb.dispatchEvent(new Event(type));
    const move = async (by: number) => {
      thumb.value = String(+thumb.value + by);
      tell('input');
      await fixture.whenStable();
    };
    return { thumb, reached, tell, move };
  }

  it('lets a finger go no further once it has let go', async () => {
    const { thumb, reached, tell, move } = await show();
    tell('pointerdown');
    // Ten short of the end at 150, so letting go starts the run back, 12 a frame.
    await move(140);
    tell('pointerup');
    tell('change');
    await vi.waitFor(() => expect(thumb.value).toBe('0'));
    expect(reached).not.toHaveBeenCalled();
  });

  it('is moved step by step by keys and screen readers', async () => {
    const { reached, tell, move } = await show();
    // A tap without a move: the run back ends at 0 at once and the hold with it, so later steps
    // stay.
    tell('pointerdown');
    tell('pointerup');
    for (let i = 0; i < 10; i++) {
      await move(15);
      tell('change');
      // Leaves time for frames in which a wrong run back would show. Ten steps of 15 reach 150
      // with the last.
      await new Promise(next => setTimeout(next, 50));
    }
    expect(reached).toHaveBeenCalledOnce();
  });
});
