import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  model,
  output,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonList } from '@ionic/angular/ion-list';
import { type Observable, firstValueFrom } from 'rxjs';
import type { Modal } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { type TextKey, t } from '@/app/texts';
import { Declaration } from '@/components/declaration/declaration.component';
import { List, type ListItemConfig } from '@/components/list/list.component';
import { Section } from '@/components/section/section.component';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** What people can have registered as theirs. */
export interface Kind<T> {
  name: 'vehicle' | 'pet' | 'device';
  icon: string;
  id: keyof T;
  title: (record: T) => string;
  row: ListItemConfig<T>;
  /** Opens the form of a record, or of a new one. */
  openForm?: (record: T | null) => Modal<T>;
  /** Tells the platform that the user has none, or takes it back. */
  ignore?: (ignored: boolean, id_portal: number) => Observable<unknown>;
}

/** The records of one kind with what can be done with them or, as long as there are none, the question whether there are. */
@Component({
  selector: 'user-belongings',
  imports: [Declaration, IonButton, IonIcon, IonList, List, Section],
  templateUrl: './belongings.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Belongings<T extends object> {
  readonly kind = input.required<Kind<T>>();
  readonly records = model.required<T[]>();
  /** The user has declared to have none. */
  readonly ignored = model<boolean>();
  /** The platform may have other records than are shown: the answer to a change can get lost. */
  readonly unsure = output();

  protected readonly config = computed(() => ({ item: { ...this.kind().row, iconRight: 'more', textWrap: true } }));
  /** What the user has tapped and, once the platform has answered, what is declared. */
  protected readonly choice = linkedSignal(() => this.declared());

  private readonly pageProvider = inject(PageProvider);
  protected readonly session = inject(SessionProvider);

  protected showActions(record: T): Promise<void> {
    const { title, openForm } = this.kind();
    return this.pageProvider.showActions(title(record), [
      openForm && { text: t('common.update'), icon: 'create', run: () => this.openForm(record) },
      { text: t('common.delete'), icon: 'trash', role: 'destructive', run: () => this.remove(record) },
    ]);
  }

  protected async openForm(record: T | null = null): Promise<void> {
    const saved = await this.kind().openForm!(record).closed;
    if (!saved) return this.unsure.emit();
    this.records.update(records =>
      record
        ? records.map(other => (this.isSame(other, record) ? { ...record, ...saved } : other))
        : [...records, saved],
    );
  }

  private async remove(record: T) {
    const { name, id, title } = this.kind();
    const message = t(`modules.user.other-form.${name}.confirm_delete`);
    if (!(await this.pageProvider.confirm({ title: title(record), message, danger: true }))) return;
    const accepted = await this.pageProvider.delete(path`me/${name}/${record[id] as string | number}`, () => {
      this.records.update(records => records.filter(other => !this.isSame(other, record)));
      return this.pageProvider.showToast(t(`modules.user.other-form.${name}.message_success`));
    });
    if (!accepted) this.unsure.emit();
  }

  protected async declare(choice: 'yes' | 'no'): Promise<void> {
    const ignored = choice === 'no';
    if (!ignored) void this.openForm();
    try {
      await firstValueFrom(this.kind().ignore!(ignored, this.session.idPortal()!));
      this.ignored.set(ignored);
    } catch (error) {
      void this.pageProvider.showError(error);
    }
    this.choice.set(this.declared());
  }

  /** The records may have come anew since the user has tapped one. */
  private isSame(one: T, other: T) {
    const { id } = this.kind();
    return isSameId(one[id] as number, other[id] as number);
  }

  private declared(): 'yes' | 'no' | undefined {
    return this.ignored() ? 'no' : undefined;
  }

  protected text(name: 'title' | 'add' | 'has_yes' | 'has_no'): string {
    return t(`modules.user.other-form.${this.kind().name}.${name}` as TextKey);
  }
}
