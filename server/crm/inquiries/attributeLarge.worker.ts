import { attributeSources } from '#common/crm/inquiries/attribution.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { type Attributed, readAttributed } from '#server/crm/inquiries/attributedRows.ts'

/** For so many leads and deals that everybody else would have to wait. The texts of their rows come by themselves. */
export const attributeLarge = inWorker(
  'attributeLarge',
  (read: Attributed, texts: { of: keyof Attributed; text: string }[]) => {
    for (const { of, text } of texts) read[of].texts.push(text)
    return attributeSources(...readAttributed(read))
  },
  { seconds: 30, megabytes: 600, atOnce: 2 },
)
