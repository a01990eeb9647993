// What guests can do with the link of an invitation.
export {};
