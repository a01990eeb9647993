import { openAddress } from '@/app/device';
import type { PushPayload } from '@/providers/push.provider';

export default ({ event, url }: PushPayload) => event === 'helper' && url && openAddress(url, '_blank');
