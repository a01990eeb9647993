// Bills to pay and their approval.
export {};
