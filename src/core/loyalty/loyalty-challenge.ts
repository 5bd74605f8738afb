import { BaseModel, DataOf } from '../record/base-model';

/** A challenge in the loyalty program. */
export class LoyaltyChallenge extends BaseModel {
  id: string | number | null = null;
  challenge_id: string | number | null = null;
  name: string | null = null;
  description: string | null = null;
  challenge_type: string | null = null;
  challenge_status: string | null = null;
  challenge_reach: string | null = null;
  start_date: string | null = null;
  end_date: string | null = null;
  gift_reason: string | null = null;
  icon: string | null = null;
  icon_url: string | null = null;
  icon_completed: string | null = null;
  icon_completed_url: string | null = null;
  image_url: string | null = null;
  miscellaneous: unknown = null;
  occurrence: unknown = null;
  past_completions: unknown = null;
  progress: unknown = null;
  tasks: unknown = null;

  constructor(data?: DataOf<LoyaltyChallenge>) {
    super();
    this.initialize(data);
  }

  getId(): string | number | null {
    return this.id ?? this.challenge_id;
  }

  getImageUri(): string | null {
    return this.image_url;
  }

  getExpirationDate(): string | null {
    return this.end_date;
  }

  getName(): string | null {
    return this.name;
  }

  getDescription(): string | null {
    return this.description;
  }
}
