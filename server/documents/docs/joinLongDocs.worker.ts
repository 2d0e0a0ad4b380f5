import { type DocText, joinDocTexts } from '#common/documents/docs/joinDocTexts.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'

/** For so many paragraphs that everybody else would have to wait. */
export const joinLongDocs = inWorker(
  'joinLongDocs',
  ({ before, mine, theirs }: Record<'before' | 'mine' | 'theirs', DocText>) => joinDocTexts(before, mine, theirs),
  { seconds: 10, megabytes: 500 },
)
