import { Injectable, inject } from '@angular/core';
import { type Observable, map, of, switchMap } from 'rxjs';
import { UserError, t } from '@/app/texts';
import { ConfigLoader } from '@/providers/config-loader';
import { InputRequestProvider } from '@/providers/input-request.provider';
import { SessionProvider } from '@/providers/session.provider';

/** What the portal has set up for the user. */
export interface PersonnelDepartmentConfig {
  /** The portal's personnel system. */
  install?: { uuid: string } | null;
  has_permission_view?: boolean;
  residents_can_view?: boolean;
  is_employee?: boolean;
}

export interface Employee {
  id_employee: number | string;
  name: string;
  /** A JPEG in Base64. */
  photo?: string | null;
  admission_date?: string | null;
  /** The official position, and what the employee does. */
  job?: string | null;
  title?: string | null;
}

/** The portal's settings, as far as they are asked for. */
export interface PersonnelDepartmentSettings {
  personnel_department?: { has_access?: boolean; config?: PersonnelDepartmentConfig };
}

const TYPES = { json: 'application/json', pdf: 'application/pdf' };

/** Asks the personnel system that the portal has installed. */
@Injectable({ providedIn: 'root' })
export class PersonnelDepartmentProvider {
  private readonly configLoader = inject(ConfigLoader);
  private readonly inputRequestProvider = inject(InputRequestProvider);
  private readonly session = inject(SessionProvider);

  /** A report as data, or as the link to a PDF. Null when there is nothing to report. */
  getReport<T>(
    format: 'json' | 'pdf',
    query: { type: string },
    config?: PersonnelDepartmentConfig,
  ): Observable<T | null> {
    const query_params = { ...query, id_portal: this.session.idPortal() };
    return this.findInstall(config).pipe(
      switchMap(({ uuid }) =>
        this.inputRequestProvider.inputRequestExecuteByUuid<T | null>(
          uuid,
          `personnel_department_report_${format}`,
          { query_params },
          { Accept: TYPES[format] },
        ),
      ),
    );
  }

  /** Only a fresh answer tells that there is no system: one may have been installed since the last. */
  private findInstall(config?: PersonnelDepartmentConfig) {
    if (config?.install) return of(config.install);
    const query = { personnel_department: ['config'] };
    return this.configLoader.load<PersonnelDepartmentSettings>(query, { fresh: true }).pipe(
      map(({ value }) => {
        const install = value.personnel_department?.config?.install;
        if (!install) throw new UserError(t('modules.personnel-department.messages.error.without_install'));
        return install;
      }),
    );
  }
}
