// What links a portal to its parcel lockers.
export {};
