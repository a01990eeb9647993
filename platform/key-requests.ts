// Requests for new tags and keys.
export {};
