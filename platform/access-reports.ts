// Who went through which door.
export {};
