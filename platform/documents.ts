// Documents and their folders.
export {};
