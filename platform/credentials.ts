// Faces, fingerprints and tags that open doors.
export {};
