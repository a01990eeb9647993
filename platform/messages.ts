// The messages between residents and the management, with their boxes and actions.
export {};
