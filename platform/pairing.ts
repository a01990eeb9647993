// What links a portal to an access-control system.
export {};
