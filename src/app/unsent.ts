/** Whether the user would lose something if other pages took the place of all that are open. */
export function hasUnsent(): boolean {
  const writing = 'q-message-compose :is(textarea:not(:placeholder-shown), ion-badge)';
  return !!document.querySelector(`ion-modal, .ng-dirty, ${writing}`);
}
