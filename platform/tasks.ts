// Tasks: their forms, steps and responsible people.
export {};
