import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { ChoicePage } from '@/components/choice-page/choice-page.component';
import type { ListConfig } from '@/components/list-page/list-page.component';
import type { PortalDocument } from '@/modules/document/records';
import type { CustomFormFileValue } from '@/modules/task-form/records';

/** Chooses documents of the condominium to attach. Of those chosen before whose rows are not loaded only the uuid is known. */
@Component({
  selector: 'message-select-quorvi-document-page',
  imports: [ChoicePage, TextPipe],
  template: `
    <q-choice-page
      api="document"
      [title]="'components.forms.item-file.select_file' | t"
      [params]="{ with_file_url: true }"
      [config]="config"
      [empty]="'modules.message.select-quorvi-document.index.empty' | t"
      [multiple]="multiple()"
      [idOf]="idOf"
      [chosen]="uuids()"
      [toResult]="toFile"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageSelectQuorviDocumentPage {
  readonly multiple = input(false);
  /** The files that are attached already. */
  readonly uuids = input<string[]>([]);
  readonly nav: Nav<CustomFormFileValue[]> = inject(Nav);

  protected readonly config: ListConfig<PortalDocument> = {
    dividedBy: 'type',
    dividedByLabel: 'type',
    item: { iconLeft: 'document', title: 'name', textWrap: true },
  };
  protected readonly idOf = ({ file }: PortalDocument) => file?.uuid ?? '';
  protected readonly toFile = (uuid: string, row?: PortalDocument) => ({
    type: 'client_document',
    value: row?.id_document,
    file: { uuid, name: row?.name, type: row?.file?.type, url: row?.file?.url },
  });
}
