// Maintenance plans.
export {};
