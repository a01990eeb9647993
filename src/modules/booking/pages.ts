import type { Page } from '@/app/pages';

export const bookingPages = {
  'booking-fee': {
    load: () => import('./pages/fee/booking-fee.page'),
    below: ['booking'],
    needs: 'fee_information',
  },
  'booking-guest': {
    load: () => import('./pages/guest/booking-guest.page'),
    below: ['booking'],
    needs: 'booking',
  },
  'booking-guests': {
    load: () => import('./pages/guests/booking-guests.page'),
    below: ['booking'],
    needs: 'booking',
  },
  'booking-view': { load: () => import('./pages/view/booking-view.page'), needs: 'bookingResource' },
  'booking': {
    load: () => import('./pages/index/booking.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'booking-form': { load: () => import('./pages/form/booking-form.page'), needs: 'bookingResource' },
} satisfies Record<string, Page>;
