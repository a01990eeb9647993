import { inject } from '@angular/core';
import { Navigation } from '@/app/navigation';

export default () => inject(Navigation).push('billing');
