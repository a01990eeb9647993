// Visitors and service providers at the gate.
export {};
