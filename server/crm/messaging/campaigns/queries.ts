import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import type { RecipientGroup } from '#common/crm/messaging/campaigns/recipients.ts'
import type { QualificationReason, RecipientCounts } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { DeliveryReport } from '#common/email/records.ts'
import type { Queries } from '#server/core/database/database.ts'

type Asked = Pick<Queries, 'query'>

/** How somebody in a run is reached. */
export interface ContactRow {
  profile: string | null
  relationship: string | null
  owner: string | null
  key: string | null
  value: string | null
  reason: QualificationReason | null
  asks: boolean
  parts: number | null
}
export interface PlannedRow extends ContactRow {
  nr: number
  customer: string
  kind: CrmCustomerKind
  name: string
  variant: 'A' | 'B' | null
}
export interface RecipientRow extends PlannedRow {
  home: string
  run: string
  state: MessageState | null
  changed: string | null
  problem: string | null
  body: string | null
  external: string | null
  answered: string | null
  reported: DeliveryReport['action'] | null
  opted_out: string | null
}

const plain = 'profile text, relationship text, owner text, key text, value text, reason text, asks boolean, parts int'
const names = plain.replace(/ \w+(?=,|$)/g, '')

/** So many go to the database in one piece, and others have their turn in between. */
const TOGETHER = 4000

export async function insertRecipients({ query }: Asked, home: string, run: string, rows: readonly PlannedRow[]) {
  for (let at = 0; at < rows.length; at += TOGETHER)
    await query(
      `insert into campaign_recipient (home, run, nr, customer, kind, name, variant, ${names})
      select $1, $2, nr, customer, kind, name, variant, ${names}
      from jsonb_to_recordset($3) row (nr int, customer text, kind text, name text, variant text, ${plain})`,
      [home, run, JSON.stringify(rows.slice(at, at + TOGETHER))],
    )
}

export const deleteRecipients = ({ query }: Asked, runs: readonly string[]) =>
  query('delete from campaign_recipient where run = any($1)', [runs])

/** Those of runs that are gone, with their whole workspace too. */
export const deleteLoose = ({ query }: Asked) =>
  query(`delete from campaign_recipient where run in (
    select run from (
      with recursive each as (
        select min(run) run from campaign_recipient
        union all select (select min(run) from campaign_recipient where run > each.run) from each where run is not null
      ) select run from each where run is not null
    ) known where not exists (select from record where id = run)
  )`)

/** Two customers at one number would be written to twice: nobody is, until somebody has said who is meant. */
export const settleConflicts = ({ query }: Asked, run: string, keys: readonly (string | null)[]) =>
  query(
    `with held as (
      select key, count(*) > 1 clashes from campaign_recipient
      where run = $1 and key = any($2) and (reason is null or reason = 'DESTINATION_CONFLICT') group by key
    ) update campaign_recipient own
    set reason = case when clashes then 'DESTINATION_CONFLICT' end, asks = asks or clashes
    from held where run = $1 and own.key = held.key and (reason is null or reason = 'DESTINATION_CONFLICT')
      and clashes <> (reason is not null)`,
    [run, keys],
  )

export async function updateContact({ query }: Asked, run: string, nr: number, contact: ContactRow) {
  const set = names
    .split(', ')
    .map(name => `${name} = row.${name}`)
    .join(', ')
  await query(
    `update campaign_recipient own set ${set} from jsonb_to_record($3) row (${plain}) where run = $1 and nr = $2`,
    [run, nr, JSON.stringify(contact)],
  )
}

const sort = `coalesce(state, reason, 'QUEUED')`

/** How many there are of each sort, and how many text messages are still to be made of it. */
export async function countRecipients({ query }: Asked, run: string) {
  const rows = await query<{ sort: keyof RecipientCounts; count: number; parts: number | null }>(
    `select ${sort} sort, count(*)::int count, sum(parts)::int parts from campaign_recipient where run = $1 group by 1`,
    [run],
  )
  const counts: RecipientCounts = Object.fromEntries(rows.map(({ sort, count }) => [sort, count]))
  return { counts, estimatedParts: rows.find(row => row.sort === 'QUEUED')?.parts ?? 0 }
}

const groups: Record<RecipientGroup, string> = {
  CHOICE: 'asks',
  GOES: 'not asks and reason is null',
  OUT: 'not asks and reason is not null',
}

export const findRecipients = (
  { query }: Asked,
  run: string,
  asked: {
    group?: RecipientGroup
    state?: string
    text?: string
    after?: number | null
    ids?: readonly number[]
    limit: number
  },
) =>
  query<RecipientRow>(
    `select * from campaign_recipient where run = $1 and nr > $2 ${asked.group ? `and ${groups[asked.group]}` : ''}
      and ($3::text is null or ${sort} = $3) and ($4::text is null or strpos(lower(name), lower($4)) > 0 or strpos(value, $4) > 0)
      and ($5::int[] is null or nr = any($5))
    order by nr limit $6`,
    [run, asked.after ?? -1, asked.state, asked.text || null, asked.ids, asked.limit],
  )

/** Those whose turn is next. Somebody who could not be reached for the moment waits until then. */
export const takeNext = ({ query }: Asked, run: string, limit: number) =>
  query<RecipientRow>(
    `select * from campaign_recipient where run = $1 and state is null and reason is null
      and (check_at is null or check_at <= now()) order by nr limit $2 for update`,
    [run, limit],
  )

/** When the first of those has their turn who wait, if anybody does. */
export async function readNextTurn({ query }: Asked, run: string) {
  const [next] = await query<{ at: string | null }>(
    'select min(check_at) at from campaign_recipient where run = $1 and state is null and reason is null',
    [run],
  )
  return next?.at ?? undefined
}

/** What is told of some of them at once. */
export interface Note {
  nr: number
  state?: MessageState | null
  reason?: QualificationReason | null
  problem?: string | null
  name?: string
  body?: string | null
  external?: string | null
  check_at?: Date | null
}
/** What is left out stays as it is. Who was to get something and does not say so again is `null`. */
export const noteRecipients = ({ query }: Asked, run: string, notes: readonly Note[]) =>
  query(
    `update campaign_recipient own set changed = now(),
      state = case when said ? 'state' then said->>'state' else state end,
      reason = case when said ? 'reason' then said->>'reason' else reason end,
      problem = case when said ? 'problem' then said->>'problem' else problem end,
      name = coalesce(said->>'name', name),
      body = coalesce(said->>'body', body),
      external = coalesce(said->>'external', external),
      check_at = case when said ? 'check_at' then (said->>'check_at')::timestamptz else check_at end
    from jsonb_array_elements($2) said where run = $1 and nr = (said->>'nr')::int`,
    [run, JSON.stringify(notes)],
  )

/** What was on its way when the server stopped may have arrived. */
export const settleInterrupted = ({ query }: Asked, run: string) =>
  query(
    `update campaign_recipient set state = 'UNKNOWN', changed = now() where run = $1 and state = 'SUBMITTING' returning nr`,
    [run],
  )

/** Nobody who still waits gets anything. */
export const cancelRecipients = ({ query }: Asked, run: string) =>
  query(
    `update campaign_recipient set state = 'CANCELLED', changed = now() where run = $1 and state is null and reason is null`,
    [run],
  )
