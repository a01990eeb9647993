/**
 * What the platform can do, one file for each feature. A file may export
 * - `data()`, which makes its data anew: it stands in `platform.data` under the feature's name;
 * - `routes(api, platform)`, which need a signed-in user;
 * - `publicRoutes(api, platform)`, which work without one.
 */
export * as about from './about.ts';
export * as accessKeys from './access-keys.ts';
export * as applications from './applications.ts';
export * as belongings from './belongings.ts';
export * as config from './config.ts';
export * as engagement from './engagement.ts';
export * as faq from './faq.ts';
export * as files from './files.ts';
export * as members from './members.ts';
export * as moderation from './moderation.ts';
export * as otherUsers from './other-users.ts';
export * as people from './people.ts';
export * as person from './person.ts';
export * as portals from './portals.ts';
export * as realEstate from './real-estate.ts';
export * as relay from './relay.ts';
export * as serviceModules from './service-modules.ts';
export * as report from './report.ts';
export * as session from './session.ts';
export * as users from './users.ts';
