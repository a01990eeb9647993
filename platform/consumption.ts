// Water and gas meters.
export {};
