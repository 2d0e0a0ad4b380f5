import type { RecordOf } from '#common/core/records.ts'

type Owned = Pick<RecordOf<'CrmRecord'>, 'owner_email' | 'team_id'>

/** Whether a quotation has the people of its deal, and goes to others together with it. One that somebody else looks after stays with them. */
export const goesAlong = (quote: Owned, deal: Owned) =>
  quote.owner_email === deal.owner_email && (quote.team_id ?? null) === (deal.team_id ?? null)
