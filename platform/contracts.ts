// Contracts with suppliers.
export {};
