// Revenue, expenses, budget and accountability of a condominium.
export {};
