/** In a long form the first thing that needs the user, mostly a field, may lie far from the button that was pressed. */
export function showProblem(form: Element | null, problem = '.q-invalid, .notice.danger'): void {
  const field = form?.querySelector<HTMLElement>(problem);
  field?.scrollIntoView({ block: 'center' });
  // An alert gives the focus back when it closes, and would scroll to the button again.
  field?.setAttribute('tabindex', '-1');
  field?.focus({ preventScroll: true });
}
