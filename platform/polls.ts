// Polls in messages.
export {};
