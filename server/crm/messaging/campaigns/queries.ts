import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import type { OutcomeConflict, OutcomeReview } from '#common/crm/messaging/campaigns/messages.ts'
import type { RecipientGroup } from '#common/crm/messaging/campaigns/recipients.ts'
import {
  CAMPAIGN_OUTCOMES,
  type CampaignOutcome,
  type QualificationReason,
  type RecipientCounts,
  SENT_STATES,
} from '#common/crm/messaging/campaigns/records.ts'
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
  left_at: string | null
  problem: string | null
  body: string | null
  external: string | null
  checked: string | null
  checks: number
  message: string | null
  conflict: OutcomeConflict | null
  reviews: OutcomeReview[] | null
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

/** Who else of a run has these numbers or addresses. */
export const findHolders = ({ query }: Asked, run: string, keys: readonly (string | null)[]) =>
  query<Pick<RecipientRow, 'nr' | 'name' | 'key'>>(
    `select nr, name, key from campaign_recipient where run = $1 and key = any($2) and reason = 'DESTINATION_CONFLICT' order by nr`,
    [run, keys],
  )

/** Somebody has said who is meant of those who have one number: the others are left out. */
export const excludeOthers = ({ query }: Asked, run: string, { nr, key }: Pick<RecipientRow, 'nr' | 'key'>) =>
  query(
    `update campaign_recipient set reason = 'OPERATOR_EXCLUDED', profile = null, relationship = null, owner = null, key = null, value = null, parts = null
    where run = $1 and key = $2 and nr <> $3 and reason = 'DESTINATION_CONFLICT'`,
    [run, key, nr],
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

/** How many text messages are made for these, now that the text is another. */
export const noteParts = ({ query }: Asked, run: string, rows: readonly Pick<RecipientRow, 'nr' | 'parts'>[]) =>
  query(
    `update campaign_recipient own set parts = row.parts from jsonb_to_recordset($2) row (nr int, parts int)
    where run = $1 and own.nr = row.nr`,
    [run, JSON.stringify(rows)],
  )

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
  GOES: 'reason is null',
  OUT: 'not asks and reason is not null',
}

export const findRecipients = (
  { query }: Asked,
  run: string,
  asked: {
    group?: RecipientGroup
    state?: string
    text?: string
    /** Whether the words may also be part of a number or an address. */
    findsContacts?: boolean
    after?: number | null
    ids?: readonly number[]
    limit: number
  },
) =>
  query<RecipientRow>(
    `select * from campaign_recipient where run = $1 and nr > $2 ${asked.group ? `and ${groups[asked.group]}` : ''}
      and ($3::text is null or ${sort} = $3) and ($4::text is null or strpos(lower(name), lower($4)) > 0 or $7 and strpos(value, $4) > 0)
      and ($5::int[] is null or nr = any($5))
    order by nr limit $6`,
    [run, asked.after ?? -1, asked.state, asked.text || null, asked.ids, asked.limit, !!asked.findsContacts],
  )

const waits = 'run = $1 and state is null and reason is null'

/** Those whose turn is next. Whoever was refused before keeps nobody else waiting. */
export async function takeNext({ query }: Asked, run: string, limit: number, isFromEnd: boolean) {
  // Asked for together, they would all be sorted each time, and a run has thousands.
  const take = (problem: 'null' | 'not null', most: number) =>
    query<RecipientRow>(
      `select * from campaign_recipient where ${waits} and (wait is null or wait <= now()) and problem is ${problem}
      order by nr ${isFromEnd ? 'desc' : ''} limit $2 for update`,
      [run, most],
    )
  const untried = await take('null', limit)
  return untried.length < limit ? [...untried, ...(await take('not null', limit - untried.length))] : untried
}

/** Whether anybody waits who was not refused before. */
export const hasUntried = async ({ query }: Asked, run: string) =>
  (await query(`select from campaign_recipient where ${waits} and problem is null limit 1`, [run])).length > 0

const hasLeft = `state in (${SENT_STATES.map(state => `'${state}'`).join(', ')})`

/** Whoever was refused in these words since something has left from there was not meant: they wait again. */
export const takeBackRefusals = ({ query }: Asked, run: string, words: string) =>
  query(
    `update campaign_recipient set state = null, changed = now() where run = $1 and state = 'REJECTED'
      and regexp_replace(problem, '\\S*[0-9@]\\S*', '', 'g') = $2
      and left_at >= coalesce((
        select max(left_at) from campaign_recipient where run = $1 and ${hasLeft}
      ), left_at)`,
    [run, words],
  )

/** Whoever resumes a run does not wait for what could not leave before. */
export const endWaits = ({ query }: Asked, run: string) =>
  query(`update campaign_recipient set held = null, wait = null where ${waits} and wait is not null`, [run])

/** Whoever was refused waits once more. */
export const retryRefused = ({ query }: Asked, run: string) =>
  query(`update campaign_recipient set state = null, changed = now() where run = $1 and state = 'REJECTED'`, [run])

const mayHaveIt = `state in ('ACCEPTED', 'DELIVERED', 'UNKNOWN', 'SUBMITTING')`

/** Which of these customers have got it from a run, as far as anybody knows. */
export const findReached = ({ query }: Asked, run: string, customers: readonly string[]) =>
  query<{ customer: string }>(
    `select customer from campaign_recipient where run = $1 and customer = any($2) and ${mayHaveIt}`,
    [run, customers],
  )

/** When the first of those is tried again whose letter has not left. */
export async function findNextWait({ query }: Asked, run: string) {
  const [found] = await query<{ at: string | null }>(`select min(wait) at from campaign_recipient where ${waits}`, [
    run,
  ])
  return found?.at ? new Date(found.at) : undefined
}

/** What is told of some of them at once. */
export interface Note {
  nr: number
  state?: MessageState | null
  reason?: QualificationReason | null
  problem?: string | null
  body?: string | null
  external?: string | null
  check_at?: Date | null
  /** It has not left, and is tried again for a day, less and less often. */
  isHeld?: true
}

/** What is left out stays as it is. What somebody has found out meanwhile, and the provider now denies, is for people again. */
export const noteRecipients = ({ query }: Asked, run: string, notes: readonly Note[]) =>
  query(
    `update campaign_recipient own set changed = now(),
      left_at = case when said->>'state' = 'SUBMITTING' then now() else left_at end,
      state = case
        when contradicts then 'UNKNOWN'
        when said ? 'isHeld' then case when held < now() - interval '1 day' then 'NOT_SUBMITTED' end
        when said ? 'state' then said->>'state' else state end,
      conflict = case when contradicts then jsonb_build_object('outcome', said->>'state', 'external', said->>'external') else conflict end,
      held = case when said ? 'isHeld' then coalesce(held, now()) else held end,
      wait = case when said ? 'isHeld' then now() + least(interval '30 minutes', interval '10 seconds' + (now() - coalesce(held, now())) / 2) end,
      reason = case when said ? 'reason' then said->>'reason' else reason end,
      problem = case when said ? 'problem' then said->>'problem' else problem end,
      body = coalesce(said->>'body', body),
      external = case when contradicts then external else coalesce(said->>'external', external) end,
      check_at = case when said ? 'check_at' then (said->>'check_at')::timestamptz else check_at end
    from (
      select nr told, said, reviews is not null and state is distinct from 'SUBMITTING' and said->>'external' is distinct from external and said ? 'external' contradicts
      from jsonb_array_elements($2) said join campaign_recipient on run = $1 and nr = (said->>'nr')::int
    ) news where run = $1 and nr = told`,
    [run, JSON.stringify(notes)],
  )

/** What was on its way when the server stopped may have arrived. */
export const settleInterrupted = ({ query }: Asked, run: string) =>
  query(
    `update campaign_recipient set state = 'UNKNOWN', changed = now() where run = $1 and state = 'SUBMITTING' returning nr`,
    [run],
  )

/** Nobody who still waits gets anything, or nobody knows whether they have got it already. */
export const endWaiting = ({ query }: Asked, run: string, state: 'CANCELLED' | 'UNKNOWN') =>
  query(`update campaign_recipient set state = $2, changed = now() where ${waits}`, [run, state])

/** Of these, one after the other asks what has become of their message. Until that is known nobody else does. */
export const takeUnchecked = ({ query }: Asked, limit: number) =>
  query<Pick<RecipientRow, 'home' | 'run' | 'nr' | 'external' | 'checks'>>(
    `update campaign_recipient set check_at = now() + interval '10 minutes' where (run, nr) in (
      select run, nr from campaign_recipient where check_at <= now() order by check_at limit $1 for update skip locked
    ) returning home, run, nr, external, checks`,
    [limit],
  )

export interface Checked {
  nr: number
  /** Missing if the provider does not know more than before. */
  state?: MessageState
  problem?: string
}
/** After a minute, after ten, after an hour and after a day. */
const nextCheck = `case checks when 0 then interval '9 minutes' when 1 then interval '50 minutes' when 2 then interval '23 hours' end`

/** Notes what a provider says of messages. Answers what has changed. */
export const noteChecked = ({ query }: Asked, run: string, checked: readonly Checked[]) =>
  query<Pick<RecipientRow, 'nr' | 'message' | 'state' | 'problem'>>(
    `with news as (
      update campaign_recipient own set checked = now(), checks = checks + 1,
        check_at = case when coalesce(said->>'state', 'ACCEPTED') = 'ACCEPTED' then now() + ${nextCheck} end,
        changed = case when moves then now() else changed end,
        state = case when moves then said->>'state' else state end,
        problem = coalesce(said->>'problem', problem)
      from (
        select nr told, said, state = 'ACCEPTED' and coalesce(said->>'state', 'ACCEPTED') <> 'ACCEPTED' moves
        from jsonb_array_elements($2) said join campaign_recipient on run = $1 and nr = (said->>'nr')::int
      ) news where run = $1 and nr = told returning nr, message, state, problem, moves
    ) select nr, message, state, problem from news where moves`,
    [run, JSON.stringify(checked)],
  )

/** Says what has become of messages that nobody knew. Without a state they are to leave once more. */
export const noteReview = (
  { query }: Asked,
  run: string,
  nrs: readonly number[],
  { state, external, review }: { state: MessageState | null; external: string | null; review: OutcomeReview },
) =>
  query(
    `update campaign_recipient set state = $3, external = $4, conflict = null, changed = now(),
      reviews = coalesce(reviews, '[]') || $5::jsonb, check_at = case when $4::text is not null then now() end, checks = 0
    where run = $1 and nr = any($2)`,
    [run, nrs, state, external, JSON.stringify([review])],
  )

/** Who had signed a run when this left. */
const formerSigner = `select letter->>'signer_email' from jsonb_array_elements(run.doc->'former_letters') with ordinality former(letter, nr)
  where (letter->>'until')::timestamptz > coalesce(left_at, own.changed) order by former.nr limit 1`

/** What has left, with who has launched it: others may have resumed it since, and the provider tells of it later. */
const sent = `select own.*, coalesce((${formerSigner}), run.doc->>'signer_email', run.doc->>'principal_email') launcher,
    coalesce(left_at, own.changed) sent
  from campaign_recipient own join record run on run.id = own.run`
interface SentRow extends RecipientRow {
  launcher: string
  sent: string
}

/** What has gone to a number or address of late, the newest first, from this account if it is named. */
export const findLatest = (
  { query }: Asked,
  {
    home,
    key,
    since,
    connection,
    line,
  }: { home: string; key: string; since: Date; connection?: string; line?: string },
) =>
  query<SentRow>(
    `${sent}
    where own.home = $1 and key = $2 and own.changed > $3 and ${mayHaveIt}
      and ($4::text is null or run.doc->>'connection_id' = $4 and run.doc->>'sender_line' = $5)
    order by sent desc limit 20`,
    [home, key, since, connection, line],
  )

/** What they got stands in a conversation now, as this message. */
export const noteMessage = ({ query }: Asked, run: string, nr: number, message: string) =>
  query('update campaign_recipient set message = $3 where run = $1 and nr = $2', [run, nr, message])

export const noteAnswered = ({ query }: Asked, run: string, nr: number) =>
  query('update campaign_recipient set answered = coalesce(answered, now()) where run = $1 and nr = $2', [run, nr])

export const noteOptedOut = ({ query }: Asked, run: string, nr: number) =>
  query('update campaign_recipient set opted_out = coalesce(opted_out, now()) where run = $1 and nr = $2', [run, nr])

/** What campaigns have written to these customers, but for what stands in conversations about these records. */
export const findSent = (
  { query }: Asked,
  {
    home,
    customers,
    records,
    until,
    limit,
  }: { home: string; customers: readonly string[]; records: readonly string[]; until: string | null; limit: number },
) =>
  query<SentRow>(
    `${sent}
    where own.home = $1 and customer = any($2) and ($3::timestamptz is null or coalesce(left_at, own.changed) <= $3)
      and state in ('ACCEPTED', 'DELIVERED', 'UNDELIVERABLE', 'UNKNOWN')
      and not exists (
        select from record message join record conversation on conversation.id = message.doc->>'conversation_id'
        where message.id = own.message and conversation.doc->>'record_id' = any($5))
    order by sent desc limit $4`,
    [home, customers, until, limit, records],
  )

/** Whether a segment is there, also one that only its maker sees. */
export const hasSegment = async ({ query }: Asked, home: string, id: string) =>
  (await query(`select from record where id = $1 and kind = 'CrmSegment' and home = $2`, [id, home])).length > 0

const isTheirs = '(customer = any($2) or profile = any($2))'

export const findRunsWith = ({ query }: Asked, home: string, customers: readonly string[]) =>
  query<{ run: string }>(`select distinct run from campaign_recipient where home = $1 and ${isTheirs}`, [
    home,
    customers,
  ])

/** Nobody knows any more who this was, nor who has got it for a company. Who still waited gets nothing. */
export const emptyRecipients = ({ query }: Asked, run: string, customers: readonly string[], name: string) =>
  query(
    `update campaign_recipient set name = case when customer = any($2) then $3 else name end, owner = null, key = null, value = null, body = null, problem = null, reviews = null,
      conflict = null, reason = case when state is null then coalesce(reason, 'SOURCE_ACCESS_CHANGED') else reason end
    where run = $1 and ${isTheirs}`,
    [run, customers, name],
  )

const outcomes: Record<CampaignOutcome, string> = {
  sent: hasLeft,
  delivered: `state = 'DELIVERED'`,
  failed: `state in ('UNDELIVERABLE', 'REJECTED')`,
  unknown: `state = 'UNKNOWN'`,
  answered: 'answered is not null',
  opted_out: 'opted_out is not null',
}

export const countOutcomes = ({ query }: Asked, runs: readonly string[]) =>
  query<{ run: string } & Record<CampaignOutcome, number>>(
    `select run, ${CAMPAIGN_OUTCOMES.map(each => `count(*) filter (where ${outcomes[each]})::int ${each}`).join(', ')}
    from campaign_recipient where run = any($1) group by run`,
    [runs],
  )

export const findByOutcome = ({ query }: Asked, runs: readonly string[], outcome: CampaignOutcome) =>
  query<{ customer: string }>(
    `select distinct customer from campaign_recipient where run = any($1) and ${outcomes[outcome]}`,
    [runs],
  )
