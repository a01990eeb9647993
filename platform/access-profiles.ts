// Who may open which doors, and when.
export {};
