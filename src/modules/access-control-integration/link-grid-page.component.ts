import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { type Observable, forkJoin, map, switchMap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig, type ListTap } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { type ConnectorLink, connectorLink } from '@/modules/pairing/connector-link';
import { SaveBar } from '@/modules/pairing/save-bar.component';
import { ApplicationProvider } from '@/providers/application.provider';
import type { InputRequestEvent } from '@/providers/input-request.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { AccessControlIntegrationProvider } from './access-control-integration.provider';

/** What a page ties, and to what. */
export interface LinkGrid<Own, Choice extends { name: string }> {
  /** The platform's records. */
  load: (id_portal: number) => Observable<Own[] | null>;
  id: (own: Own) => number;
  text: (own: Own) => string;
  /** Stands above them. */
  caption?: string;
  /** Whether they are tied as their own portal's, which may be another one. */
  ownPortal?: true;

  /** The command that lists what they can be tied to. */
  all: InputRequestEvent;
  choiceId: (choice: Choice) => number | string | null | undefined;
  /** What each of them is tied to: one choice for each kind of link. */
  columns: { group: string; label: string }[];

  help: string[];
  texts: {
    select: string;
    /** Stands in for the records when there is nothing that they can be tied to. */
    none: string;
    saving: string;
    saved: string;
  };
}

type Column = LinkGrid<never, never>['columns'][number];
type Links = Map<string, ConnectorLink>;

/**
 * A whole page on which a manager ties each of the portal's records to something that many of them may share in its
 * access-control system: `<link-grid-page [title]="'...' | t" [of]="units" />`. Nothing is sent before it is saved.
 */
@Component({
  selector: 'link-grid-page',
  imports: [Empty, Header, IonContent, List, Pending, PortalLabel, Refresher, SaveBar, TextPipe],
  templateUrl: './link-grid-page.component.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkGridPage<Own extends object, Choice extends { name: string }> {
  readonly title = input.required<string>();
  readonly of = input.required<LinkGrid<Own, Choice>>();

  protected readonly lists = load(() =>
    this.applications.findInstalled('access_control').pipe(
      switchMap(() =>
        forkJoin({
          rows: this.of().load(this.id_portal),
          choices: this.integration.runInPortal<Choice[] | null>(this.id_portal, this.of().all),
        }),
      ),
      switchMap(({ rows, choices }) =>
        this.loadLinks(rows ?? []).pipe(
          map(links => {
            this.stored.set(links);
            this.plan(this.chosen());
            return { rows: rows ?? [], choices: choices ?? [] };
          }),
        ),
      ),
    ),
  );

  /** The links by the record and the column that they belong to: the platform's, and those that are to be saved. */
  private readonly stored = signal<Links>(new Map());
  protected readonly chosen = signal<Links>(new Map());
  private readonly names = computed(() => {
    const choices = this.lists.value()?.choices ?? [];
    return new Map(choices.map(choice => [String(this.of().choiceId(choice)), choice.name]));
  });

  protected readonly list: ListConfig<Own> = {
    item: {
      title: own => this.of().text(own),
      badgeSubtitle: own => (this.isChanged(own) ? t('modules.pairing.status.compatibilize') : ''),
      badgeSubtitleClass: 'badge-grey',
      iconRight: own => this.isChanged(own) && 'undo',
      iconRightLabel: t('modules.pairing.undo'),
      description: own => {
        const { columns, texts } = this.of();
        const tied = columns.filter(column => this.nameOf(own, column));
        return tied.map(column => this.describe(own, column)).join('\n') || texts.select;
      },
      textWrap: true,
    },
  };

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly id_portal = inject(SessionProvider).idPortal()!;

  protected tap({ row: own, icon }: ListTap<Own>): unknown {
    const { columns, text } = this.of();
    if (icon) return this.undo(own);
    if (columns.length === 1) return this.choose(own, columns[0]!);
    const actions = columns.map(column => ({
      text: this.describe(own, column),
      icon: this.nameOf(own, column) ? 'checkmark' : 'add',
      run: () => this.choose(own, column),
    }));
    return this.pageProvider.showActions(text(own), actions);
  }

  protected async save(): Promise<void> {
    const chosen = this.chosen();
    const { saving: text, saved } = this.of().texts;
    const { id_portal } = this;
    const links = [...chosen.values()];
    const sending = this.integration.runInPortal(id_portal, 'connector_link_compatibilize', { id_portal }, links);
    this.lists.cancel();
    const answer = await this.pageProvider.waitFor(sending, { text });
    this.lists.cancel();
    // Only the answer may have been lost.
    if (answer === undefined) return this.lists.refresh();
    this.stored.update(stored => new Map([...stored, ...chosen]));
    this.chosen.set(new Map());
    await this.pageProvider.showAlert(saved, t('common.success'), t('common.ok'));
  }

  private undo(own: Own) {
    const chosen = new Map(this.chosen());
    for (const column of this.of().columns) chosen.delete(this.placeOf(own, column));
    this.chosen.set(chosen);
  }

  private async choose(own: Own, column: Column) {
    const { id, choiceId, ownPortal, texts } = this.of();
    const picker = this.nav.modal('select-user-unit-1', { title: texts.select, data: this.lists.value()!.choices });
    const choice = (await picker.closed) as Choice | undefined;
    if (!choice) return;
    const id_portal = (ownPortal && (own as { id_portal?: number }).id_portal) || this.id_portal;
    const link = connectorLink(column.group, id(own), choiceId(choice), `${id_portal}_${id(own)}`);
    if (!link) return this.pageProvider.showAlert(t('modules.pairing.incomplete'));
    this.plan(new Map(this.chosen()).set(this.placeOf(own, column), link));
  }

  /** Saves these with the next save, as far as the platform does not have them already. */
  private plan(links: Links) {
    const stored = this.stored();
    const open = [...links].filter(([place, { id_vendor }]) => String(stored.get(place)?.id_vendor) !== id_vendor);
    this.chosen.set(new Map(open));
  }

  private loadLinks(rows: Own[]): Observable<Links> {
    const ids = rows.map(this.of().id);
    const linksOf = ({ group }: Column) =>
      this.integration
        .runInPortal<ConnectorLink[] | null>(this.id_portal, 'connector_link_get', { type: 'vendor' }, { group, ids })
        .pipe(map(links => (links ?? []).map(link => [placeOf(group, link.id_gateway), link] as const)));
    return forkJoin(this.of().columns.map(linksOf)).pipe(map(links => new Map(links.flat())));
  }

  private isChanged(own: Own) {
    return this.of().columns.some(column => this.chosen().has(this.placeOf(own, column)));
  }

  private placeOf(own: Own, { group }: Column) {
    return placeOf(group, this.of().id(own));
  }

  /** What the record is tied to there, or will be. Nothing, when that is gone in the system. */
  private nameOf(own: Own, column: Column) {
    const place = this.placeOf(own, column);
    const link = this.chosen().get(place) ?? this.stored().get(place);
    return link && this.names().get(String(link.id_vendor));
  }

  private describe(own: Own, column: Column) {
    return joinTexts([column.label, this.nameOf(own, column)], ': ');
  }
}

const placeOf = (group: string, id: number | string) => `${group} ${id}`;
