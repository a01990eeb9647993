// Assemblies: agenda, attendance and votes.
export {};
