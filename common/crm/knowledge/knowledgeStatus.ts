import type { RecordOf } from '#common/core/records.ts'

export type KnowledgeStatus = 'ACTIVE' | 'REVIEW_REQUIRED' | 'RETIRED'

/** Whether people can rely on it at this instant. */
export function knowledgeStatus(
  { is_retired, is_outdated, expires_at }: Pick<RecordOf<'CrmKnowledge'>, 'is_retired' | 'is_outdated' | 'expires_at'>,
  now: string,
): KnowledgeStatus {
  if (is_retired) return 'RETIRED'
  return is_outdated || expires_at <= now ? 'REVIEW_REQUIRED' : 'ACTIVE'
}

/** A review counts until the end of its last day. */
export const endOfReview = (day: string) => `${day}T23:59:59.000Z`

/** So many letters all topics have together. */
export const MOST_TOPIC_LETTERS = 500

/** What somebody has typed with commas between them. */
export const topicsIn = (text: string) => [
  ...new Set(
    text
      .split(/[,،]/)
      .map(topic => topic.trim())
      .filter(Boolean),
  ),
]

/** How long something can stay public, in hours. */
export const RELEASE_HOURS = [24, 168, 720] as const
export type ReleaseHours = (typeof RELEASE_HOURS)[number]
