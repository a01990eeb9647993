// Employees, payslips and leaves.
export {};
