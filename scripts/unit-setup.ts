// Before every unit test file: the time zone of the app's users, and what jsdom lacks.
import 'fake-indexeddb/auto';

process.env['TZ'] = 'America/Sao_Paulo';
