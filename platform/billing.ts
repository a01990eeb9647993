// The billing slips of the units.
export {};
