// The guests of a booking.
export {};
