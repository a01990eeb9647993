// Insurances and their requests.
export {};
