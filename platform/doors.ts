// The doors, their codes and readers.
export {};
