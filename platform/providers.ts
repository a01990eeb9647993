// The portals of a service provider and its applications.
export {};
