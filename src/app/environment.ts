/** What differs between the builds of the app's clients. Fixed when the app is built. */
export interface Environment {
  /** Base of the platform's REST API, without a slash at its end. */
  api: string;
  /** The platform's web application. */
  app_web: string;
  privacy_policy: string;
  /** Identifies this app to the platform. */
  app_key: string;
  /** The application of the provider that monitors portals from afar, as the platform knows it. */
  monitoring_app_key: string;
  /** Identifies the access-control application that gives people access to common areas with their bookings. */
  access_control_app_key: string;
  /** The access-control connector service. */
  connector_url: string;
  /** The realtime gateway (a WebSocket address). */
  realtime: string;
  /** The water and gas consumption service; `authorization` is a whole header value. */
  consumption: { api: string; authorization: string };
  /** The hosted authentication service behind the social sign-in. */
  firebase: {
    api_key: string;
    auth_domain: string;
    database_url: string;
    project_id: string;
    storage_bucket: string;
    messagind_sender_id: string;
  };
  /** The conference service of assemblies: its addresses take the name under which the user joins. */
  conference_domain: string;
  /** The separate water and gas app in the Android store. */
  water_gas_app: string;
  /** The public map on which addresses are shown: what precedes the address. */
  map: string;
  primary_color: string;
  secondary_color: string;
  tertiary_color: string;
  success_color: string;
  warning_color: string;
  danger_color: string;
  info_color?: string;
  /** Shows `disable_login_message` in place of the sign-in. */
  disable_login: boolean;
  disable_login_message: string;
  /** The client's Facebook app. With it the app offers the social sign-in. */
  facebook?: { app_id: string; client_token: string };
  /** The client, as the platform knows it. */
  whiteLabel: string;
  version: string;
  pages: { login: 'login'; home: 'tab-page' };
  name: string;
  /** Where the client's logo lies, or the picture itself as a data URL. Without one the app shows its own with the name. */
  logo?: string;
  /** Whose home insurance the app demonstrates, with the picture as `logo` has it. */
  insurer?: { name: string; logo: string };
  description: string;
  /** Whom the members of a cooperative ask about their personal data. */
  privacy_email: string;
  /** The store's identifier of the app. */
  app_id: string;
}

/** The settings of development, tests and the demonstration: everything lies on the local platform. */
const local: Environment = {
  api: '/v1',
  app_web: '/web',
  privacy_policy: '/web/politica-de-privacidade',
  app_key: '10000000000000000000000000000000000001',
  monitoring_app_key: '00000000000000000000000000000005',
  access_control_app_key: '00000000000000000000000000000001',
  connector_url: '/connector',
  realtime: '/realtime',
  consumption: { api: '/consumption/v2/', authorization: 'Bearer 00000000000000000000000000000001' },
  firebase: {
    api_key: 'local',
    auth_domain: 'localhost',
    database_url: '',
    project_id: 'local',
    storage_bucket: '',
    messagind_sender_id: '000000000000',
  },
  conference_domain: 'conference.example.com',
  water_gas_app: 'https://play.google.com/store/apps',
  map: 'https://www.openstreetmap.org/search?query=',
  primary_color: '#005a9c',
  secondary_color: '#0c91d4',
  tertiary_color: 'grey',
  success_color: 'forestgreen',
  warning_color: 'orange',
  danger_color: '#f53d3d',
  disable_login: false,
  disable_login_message: 'Você deve acessar pelo aplicativo XYZ.',
  whiteLabel: 'ostrel',
  version: '2.1.93',
  pages: { login: 'login', home: 'tab-page' },
  name: 'OSTREL',
  description: 'O aplicativo do seu condomínio',
  privacy_email: 'privacidade@example.com',
  app_id: 'com.ostrel.app',
  insurer: { name: 'Seguradora Exemplo', logo: 'assets/imgs/logo_insurer.svg' },
};

declare const SETTINGS: Environment;

/** Whether this is the build for the local platform, not a client's. */
export const isLocal = typeof SETTINGS === 'undefined';

export const environment: Environment = isLocal ? local : SETTINGS;
