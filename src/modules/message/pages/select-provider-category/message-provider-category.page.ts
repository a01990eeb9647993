import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import type { ProviderCategory, ProviderCategoryGroup } from '@/modules/message/message-menu.provider';

/** Chooses what a message asks of a service provider. Left without a choice, it hands back the last one. */
@Component({
  selector: 'message-provider-category-page',
  imports: [List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.form.fields.provider_type' | t"
      [found]="!!lists().length"
      [empty]="'modules.message.select-provider-category.empty' | t"
      [result]="{ selected_provider_category: selected_provider_category() }"
    >
      @for (list of lists(); track $index) {
        <q-list
          [caption]="list.heading"
          [data]="list.categories"
          [config]="config"
          (itemsAction)="nav.close({ selected_provider_category: $event.row })"
        />
      }
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageProviderCategoryPage {
  readonly provider_categories = input<ProviderCategoryGroup[]>();
  /** What was chosen before. */
  readonly selected_provider_category = input<ProviderCategory>();
  readonly id_provider_selected = input<number>();
  readonly nav = inject<Nav<{ selected_provider_category?: ProviderCategory }>>(Nav);

  /** A card for each heading, and for each category without one. */
  protected readonly lists = computed(() =>
    (this.provider_categories() ?? [])
      .filter(({ id_provider }) => isSameId(id_provider, this.id_provider_selected()))
      .flatMap(({ ordened }) => ordened ?? [])
      .filter(Boolean)
      .map((entry): { heading?: string; categories: ProviderCategory[] } =>
        entry.children?.length
          ? { heading: entry.title, categories: entry.children }
          : { categories: [entry as ProviderCategory] },
      ),
  );
  protected readonly config: ListConfig<ProviderCategory> = {
    item: {
      title: 'title',
      iconRight: category =>
        isSameId(
          category.id_portal_provider_portal_box,
          this.selected_provider_category()?.id_portal_provider_portal_box,
        ) && 'checkmark-circle',
      textWrap: true,
    },
  };
}
