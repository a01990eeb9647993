import { Component } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Nav } from '@/app/nav';
import { type ImageEditorFile, ImageEditorLink } from './image-editor-link.component';

@Component({
  imports: [ImageEditorLink],
  template: `
    <q-image-editor-link [aspectRatio]="1" (done)="photo = take($event)"><button>Trocar</button></q-image-editor-link>
    <q-image-editor-link #many multiple [files]="all" (done)="all = take($event)" />
    <button (click)="many.open()">Anexar</button>
  `,
})
class Page {
  photo?: ImageEditorFile[];
  all: ImageEditorFile[] = [];
  answers = 0;

  take(files: ImageEditorFile[]) {
    this.answers++;
    return files;
  }
}

describe('the link to the image editor', () => {
  const [a, b] = ['a.jpg', 'b.jpg'].map(name => new File(['foto'], name, { type: 'image/jpeg' })) as [File, File];
  const pdf = new File(['ata'], 'ata.pdf', { type: 'application/pdf' });
  /** Hands back what it is given, like a user who edits nothing. */
  const keep = ({ files, images }: { files: File[]; images: ImageEditorFile[] }) => [
    ...images,
    ...files.map(file => ({ file, src: 'data:' })),
  ];
  const modal = vi.fn<(name: string, params: Parameters<typeof keep>[0]) => { closed: Promise<unknown> }>();
  let fixture: ComponentFixture<Page>;

  beforeEach(() => {
    modal.mockReset().mockImplementation((_name, params) => ({ closed: Promise.resolve(keep(params)) }));
    TestBed.configureTestingModule({ providers: [{ provide: Nav, useValue: { modal } }] });
    fixture = TestBed.createComponent(Page);
  });

  async function pick(button: 'Trocar' | 'Anexar', ...files: File[]) {
    await fixture.whenStable();
    const { answers } = fixture.componentInstance;
    const page = fixture.nativeElement as HTMLElement;
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent === button)!.click();
    const chooser = document.querySelector<HTMLInputElement>('input[type=file]')!;
    Object.defineProperty(chooser, 'files', { value: files });
    chooser.dispatchEvent(new Event('change'));
    await vi.waitUntil(() => fixture.componentInstance.answers > answers);
    fixture.changeDetectorRef.markForCheck();
  }

  it('starts anew with each pick, unless the page adds to what it has', async () => {
    await pick('Trocar', a);
    await pick('Trocar', b);
    expect(fixture.componentInstance.photo!.map(({ file }) => file)).toEqual([b]);
    await pick('Anexar', a);
    await pick('Anexar', b);
    expect(fixture.componentInstance.all.map(({ file }) => file)).toEqual([a, b]);

    modal.mockReturnValue({ closed: Promise.resolve(undefined) });
    await pick('Trocar', a);
    await pick('Anexar', a);
    expect(fixture.componentInstance.photo).toEqual([]);
    expect(fixture.componentInstance.all).toHaveLength(2);
  });

  it('hands other files over without showing the editor', async () => {
    await pick('Anexar', pdf);
    expect(modal).not.toHaveBeenCalled();
    const other = { file: pdf, src: btoa('ata'), original: pdf };
    expect(fixture.componentInstance.all).toEqual([other]);

    // Nor does the editor get to see them with a picture that is added.
    await pick('Anexar', a);
    expect(fixture.componentInstance.all).toEqual([{ file: a, src: 'data:' }, other]);
  });
});
