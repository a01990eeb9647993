// Certificates of the units.
export {};
