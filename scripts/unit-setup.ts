// Before every unit test file: what jsdom lacks.
import 'fake-indexeddb/auto';
