import type { NotificationChannel } from '#common/notifications/settings.ts'
import type { Queries } from '#server/core/database/database.ts'

/** Counts what providers have answered to messages that tell of these items of somebody's inbox. */
export async function countAnswer(
  { query }: Queries,
  items: string[],
  channel: NotificationChannel,
  answer: 'accepted' | 'rejected',
) {
  if (!items.length) return
  await query(
    `insert into provider_answer (item, channel, ${answer}) select distinct item, $2, 1 from unnest($1::text[]) item
    on conflict (item, channel) do update set ${answer} = provider_answer.${answer} + 1`,
    [items, channel],
  )
}

interface Answers {
  item: string
  channel: NotificationChannel
  accepted: number
  rejected: number
}

export const readAnswers = ({ query }: Queries, items: string[]) =>
  query<Answers>('select item, channel, accepted, rejected from provider_answer where item = any($1)', [items])

export const forgetLeftAnswers = ({ query }: Queries) =>
  query('delete from provider_answer where not exists (select from record where id = item)')
