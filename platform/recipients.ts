// To whom a message can be written, and of which types.
export {};
