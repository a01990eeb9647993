// Draws among the units.
export {};
