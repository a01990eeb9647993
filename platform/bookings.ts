// The common areas and their bookings.
export {};
