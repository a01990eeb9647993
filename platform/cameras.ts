// The cameras of the building and the calls from its gate.
export {};
