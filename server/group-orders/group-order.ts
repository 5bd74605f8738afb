import type { LocalTime } from '../platform/local-time.ts';
import type { User } from '../users/user.ts';

export interface GroupOrder {
  id: string;
  host: User;
  basketId: string;
  deadline: LocalTime;
  locked: boolean;
}
