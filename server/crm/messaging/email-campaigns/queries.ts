import type { VariantOutcome } from '#common/crm/messaging/email-campaigns/functions.ts'
import type { Queries } from '#server/core/database/database.ts'

type Asked = Pick<Queries, 'query'>

/**
 * What came back for the email of one reader. The first answer counts. An email that came back itself has not arrived. Of any other the mail server
 * has taken it, even if nobody had heard so.
 */
export const noteBack = (
  { query }: Asked,
  { home, run_id, nr }: { home: string; run_id: string; nr: number },
  { answered, reported }: { answered?: string; reported?: string },
) =>
  query(
    `update campaign_recipient set answered = coalesce(answered, $4::timestamptz), reported = coalesce($5::text, reported),
      state = case when $5::text = 'failed' and state in ('ACCEPTED', 'UNKNOWN') then 'UNDELIVERABLE'
        when state = 'UNKNOWN' then 'ACCEPTED' else state end
    where run = $1 and nr = $2 and home = $3 and (answered is null and $4::timestamptz is not null or $5::text is not null) returning nr`,
    [run_id, nr, home, answered, reported],
  )

/** Whoever opts out by what stands in an email has got it. */
export const noteOptOut = ({ query }: Asked, run_id: string, nr: number) =>
  query(
    `update campaign_recipient set opted_out = now(), state = case when state = 'UNKNOWN' then 'ACCEPTED' else state end
    where run = $1 and nr = $2 and opted_out is null`,
    [run_id, nr],
  )

export const countVariants = ({ query }: Asked, run_id: string) =>
  query<VariantOutcome>(
    `select variant, count(*) filter (where state = 'ACCEPTED')::int accepted, count(answered)::int answered,
      count(opted_out)::int "optedOut"
    from campaign_recipient where run = $1 and variant is not null group by 1 order by 1`,
    [run_id],
  )
