// Parcels and letters at the gate.
export {};
