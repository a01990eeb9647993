import { TestBed } from '@angular/core/testing';
import { EmojiPicker } from './emoji-picker.component';

it('adds emojis to a text that changes in between', async () => {
  const fixture = TestBed.createComponent(EmojiPicker);
  const tap = async (emoji: string) => {
    await fixture.whenStable();
    const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent === emoji)!.click();
    return fixture.componentInstance.text();
  };
  expect(await tap('😀')).toBe('😀');
  fixture.componentRef.setInput('text', '😀 Oi');
  expect(await tap('👨‍👩‍👧')).toBe('😀 Oi👨‍👩‍👧');
});
