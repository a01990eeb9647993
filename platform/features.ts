/**
 * What the platform can do, one file for each feature. A file may export
 * - `data()`, which makes its data anew: it stands in `platform.data` under the feature's name;
 * - `routes(api, platform)`, which need a signed-in user;
 * - `publicRoutes(api, platform)`, which work without one.
 */
export * as about from './about.ts';
export * as accessControlIntegration from './access-control-integration.ts';
export * as accessControlIntegrationDoors from './access-control-integration-doors.ts';
export * as accessControlIntegrationLinks from './access-control-integration-links.ts';
export * as accessControlIntegrationProfiles from './access-control-integration-profiles.ts';
export * as accessControlIntegrationSiam from './access-control-integration-siam.ts';
export * as accessControlReport from './access-control-report.ts';
export * as accessDevices from './access-devices.ts';
export * as accessKey from './access-key.ts';
export * as accessKeyCredentials from './access-key-credentials.ts';
export * as accessKeyGuest from './access-key-guest.ts';
export * as applications from './applications.ts';
export * as billing from './billing.ts';
export * as booking from './booking.ts';
export * as bookingGuests from './booking-guests.ts';
export * as bookingResources from './booking-resources.ts';
export * as camera from './camera.ts';
export * as certificate from './certificate.ts';
export * as config from './config.ts';
export * as contract from './contract.ts';
export * as document from './document.ts';
export * as drawing from './drawing.ts';
export * as faq from './faq.ts';
export * as files from './files.ts';
export * as financialSummary from './financial-summary.ts';
export * as financialSummaryOverdue from './financial-summary-overdue.ts';
export * as financialSummaryReports from './financial-summary-reports.ts';
export * as gatekeeper from './gatekeeper.ts';
export * as loginCompleteProfile from './login-complete-profile.ts';
export * as maintenance from './maintenance.ts';
export * as me from './me.ts';
export * as meeting from './meeting.ts';
export * as members from './members.ts';
export * as message from './message.ts';
export * as messageRecipients from './message-recipients.ts';
export * as othersUsers from './others-users.ts';
// `package` is a word of the language.
export * as packages from './package.ts';
export * as payment from './payment.ts';
export * as personnelDepartment from './personnel-department.ts';
export * as portals from './portals.ts';
export * as productLedGrowth from './product-led-growth.ts';
export * as providerIntegration from './provider-integration.ts';
export * as realEstateUser from './real-estate-user.ts';
export * as relay from './relay.ts';
export * as report from './report.ts';
export * as serviceModuleDirectory from './service-module-directory.ts';
export * as session from './session.ts';
export * as survey from './survey.ts';
export * as taskForm from './task-form.ts';
export * as userBelongings from './user-belongings.ts';
export * as userUnit from './user-unit.ts';
export * as users from './users.ts';
