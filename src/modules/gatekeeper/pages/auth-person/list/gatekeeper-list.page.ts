import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { isSet } from '@/app/flag';
import { formatDate, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isStaff } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { GatekeeperProvider } from '@/modules/gatekeeper/gatekeeper.provider';
import { type VisitPrevision, type VisitantType, hostOf } from '@/modules/gatekeeper/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

const HOUR = 60 * 60 * 1000;

/** Whom the user lets in, now and earlier: visitors or service providers. Also a page to choose one of them. */
@Component({
  selector: 'gatekeeper-list-page',
  imports: [Fab, ListPage],
  template: `
    <q-list-page
      api="gatekeeper"
      [title]="texts().title"
      [params]="{ name: search(), visitant_type: visitant_type(), with_visits: true }"
      [tabs]="tabs"
      [(tab)]="tab"
      [(search)]="search"
      [(rows)]="rows"
      [config]="config"
      [empty]="texts().empty"
      [picker]="this['list-mode-selector']()"
      (itemsAction)="itemAction($event.row)"
    >
      @if (tab() === 'active' && canAdd()) {
        <q-fab [label]="texts().add" (click)="create()" />
      }
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GatekeeperListPage {
  readonly visitant_type = input<VisitantType>('Visitant');
  readonly 'list-mode-selector' = input<unknown>(false);
  readonly nav = inject<Nav<VisitPrevision>>(Nav);

  protected readonly tab = signal<string | undefined>('active');
  protected readonly tabs = [
    { value: 'active', label: t('common.active'), params: { status: 'active' } },
    { value: 'history', label: t('modules.gatekeeper.auth-person.list.index.history'), params: { status: 'history' } },
  ];
  protected readonly search = signal('');
  protected readonly rows = signal<VisitPrevision[]>([]);
  protected readonly texts = computed(() => (this.visitant_type() === 'Visitant' ? visitorTexts() : providerTexts()));
  protected readonly gate = load(() => this.gatekeeperProvider.getConfig());
  protected readonly canAdd = computed(() => {
    const { canAuthorize, permissions } = this.gate.value() ?? {};
    return !!canAuthorize && !!permissions?.visit_prevision_register;
  });

  protected readonly config: ListConfig<VisitPrevision> = {
    item: {
      iconLeft: 'contact',
      title: 'visitor',
      badgeSubtitle: ({ canceled }) => (isSet(canceled) ? t('modules.gatekeeper.auth-person.view.canceled') : ''),
      badgeSubtitleClass: 'badge-red',
      description: describe,
      extra: visit => (isStaff(this.session.portal()) ? hostOf(visit) : ''),
      badgeBottom: visit => `${t('modules.gatekeeper.exit_password')}: ${exitPassword(visit)?.key}`,
      badgeBottomClass: () => 'badge-red',
      descriptionBottom: visit => {
        const password = exitPassword(visit);
        return (
          password && `${t('modules.gatekeeper.expires')}: ${formatDate(password.date_end, 'DD/MM/YYYY HH:mm:ss')}`
        );
      },
      textWrap: true,
    },
  };

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly gatekeeperProvider = inject(GatekeeperProvider);

  constructor() {
    // Some visits end while the page stays open at the gate.
    const timer = setInterval(() => void this.nav.reload(), HOUR);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
    // If the settings of the gate could not be loaded, they are asked for again as soon as the list has come, be it empty.
    effect(() => {
      if (this.rows() && untracked(this.gate.error)) void untracked(this.gate.reload);
    });
  }

  protected async itemAction(visit: VisitPrevision) {
    if (visit.date_canceled || (isSet(visit.showed) && visit.duration === 'Unique')) return this.view(visit);
    const { visitor, prevision_start, prevision_hour } = visit;
    const title = joinTexts([visitor, formatDate(prevision_start), prevision_hour], ' ');
    const canShare = visit.access_keys?.length && visit.visitant_type !== 'ServiceProvider';
    const canLeave = visit.access_type === 'Entry' && this.gate.value()?.authorized_exit;
    await this.pageProvider.showActions(title, [
      canShare && {
        text: t('modules.gatekeeper.access_key.share_access_key'),
        icon: 'share',
        run: () => this.gatekeeperProvider.share(visit),
      },
      {
        text: t('modules.gatekeeper.auth-person.list.ts.action-sheet.buttons.detail.text'),
        icon: 'open',
        run: () => this.view(visit),
      },
      canLeave && {
        text: t('modules.gatekeeper.auth-person.list.ts.action-sheet.buttons.auth-person.out'),
        icon: 'exit',
        run: () => this.letOut(visit),
      },
      visit.can_edit && {
        text: t('modules.gatekeeper.auth-person.list.ts.action-sheet.buttons.edit.text'),
        icon: 'create',
        run: () => this.edit(visit),
      },
      { text: this.texts().cancel, icon: 'close-circle', role: 'destructive', run: () => this.cancel(visit) },
    ]);
  }

  protected async create() {
    const visitant_type = this.visitant_type();
    const add = () => this.openForm('gatekeeper-form', { visitant_type });
    if (!this.gate.value()?.authorized_exit) return add();
    const { title, add: text } = this.texts();
    await this.pageProvider.showActions(title, [
      { text, icon: 'enter', run: add },
      {
        text: t('modules.gatekeeper.auth-person.list.index.out'),
        icon: 'exit',
        run: () => this.openForm('gatekeeper-form-out'),
      },
    ]);
  }

  private view(authPerson: VisitPrevision) {
    this.nav.modal('auth-person-view', { authPerson });
  }

  /** Begins with what the authorisation is now: the row may be older. */
  private async edit(visit: VisitPrevision) {
    const namesakes = await this.pageProvider.waitFor(this.findNamesakes(visit));
    if (!namesakes) return;
    const latest = namesakes.find(({ id_visit_prevision: id }) => isSameId(id, visit.id_visit_prevision));
    if (!latest?.can_edit) {
      void this.nav.reload(visit, latest);
      return this.pageProvider.showAlert(t('modules.gatekeeper.changed'));
    }
    const saved = await this.nav.modal('gatekeeper-form', { visit: latest }).closed;
    await this.nav.reload(visit, saved ?? latest);
  }

  /** The platform gives no single authorisation, but those of a name. */
  private findNamesakes({ visitor }: VisitPrevision) {
    const { id_portal } = this.session.portal()!;
    const list = { status: this.tab(), visitant_type: this.visitant_type(), with_visits: true };
    return this.api.getAll<VisitPrevision>('gatekeeper', { name: visitor, ...list, id_portal });
  }

  private async openForm(page: 'gatekeeper-form' | 'gatekeeper-form-out', params?: object) {
    const added = await this.nav.modal(page, params).closed;
    // Whoever leaves may be of the other type.
    await this.nav.reloadWith(added?.visitant_type === this.visitant_type() ? added : undefined);
  }

  private async letOut(visit: VisitPrevision) {
    const question = {
      title: t('modules.gatekeeper.exit.title'),
      message: t('modules.gatekeeper.exit.question'),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    };
    if (!(await this.pageProvider.confirm(question))) return;
    const id_portal = this.session.idPortal()!;
    const exit = path`gatekeeper/${visit.id_visit_prevision}/exit?id_portal=${id_portal}`;
    const accepted = await this.pageProvider.sendRequest<VisitPrevision | null>('post', exit, undefined, async now => {
      void this.nav.reload(visit, { ...visit, ...now });
      // The visitor may need a password to leave.
      if (now && isSet(now.has_access_key)) await this.gatekeeperProvider.share(now);
    });
    // The platform may have done it although its answer got lost.
    if (!accepted) await this.nav.reload();
  }

  private async cancel(visit: VisitPrevision) {
    const { id_visit_prevision, visitor } = visit;
    const { question, canceled } = this.texts();
    if (!(await this.pageProvider.confirm({ title: visitor, message: question, danger: true }))) return;
    const id_portal = this.session.idPortal()!;
    const accepted = await this.pageProvider.delete(
      path`gatekeeper/${id_visit_prevision}?id_portal=${id_portal}`,
      () => {
        void this.nav.reload(visit);
        return this.pageProvider.showToast(canceled);
      },
    );
    if (!accepted) await this.nav.reload();
  }
}

const visitorTexts = () => ({
  title: t('modules.gatekeeper.auth-person.list.index.title'),
  empty: t('modules.gatekeeper.auth-person.list.index.empty'),
  add: t('modules.gatekeeper.auth-person.form.title'),
  cancel: t('modules.gatekeeper.cancel_visitor'),
  question: t('modules.gatekeeper.auth-person.list.ts.action-sheet.buttons.cancel-visit.message'),
  canceled: t('modules.gatekeeper.auth-person.list.ts.action-sheet.buttons.cancel-visit.message-success'),
});

const providerTexts = () => ({
  title: t('modules.gatekeeper.auth-service-provider.list.index.title'),
  empty: t('modules.gatekeeper.auth-service-provider.list.index.empty'),
  add: t('modules.gatekeeper.auth-service-provider.form.title'),
  cancel: t('modules.gatekeeper.cancel_service_provider'),
  question: t('modules.gatekeeper.auth-service-provider.list.ts.action-sheet.buttons.cancel-service-provider.message'),
  canceled: t(
    'modules.gatekeeper.auth-service-provider.list.ts.action-sheet.buttons.cancel-service-provider.message-success',
  ),
});

/** When the person comes. */
function describe({ prevision_hour, duration, prevision_start, prevision_end }: VisitPrevision) {
  const start = formatDate(prevision_start);
  const when = t('modules.gatekeeper.auth-person.list.ts.list-config.when');
  if (prevision_hour) return `${when}${start} ${prevision_hour}`;
  if (duration === 'Permanent') return `${t('modules.gatekeeper.auth-person.form.prevision_since')} ${start}`;
  if (duration !== 'Temporary') return when + start;
  const end = formatDate(prevision_end);
  const until = end && `${t('modules.gatekeeper.auth-person.form.prevision_until').toLowerCase()} ${end}`;
  return joinTexts([t('modules.gatekeeper.auth-person.form.prevision_from'), start, until], ' ');
}

/** The password with which the visitor may leave. */
function exitPassword({ access_type, canceled, access_keys }: VisitPrevision) {
  const hasExit = !isSet(canceled) && (access_type === 'Exit' || access_type === 'Entry/Exit');
  return hasExit ? access_keys?.find(({ type, key }) => type === 'Senha' && key) : undefined;
}
