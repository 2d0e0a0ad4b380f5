import { isSame } from '#common/core/isSame.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import { MOST_RECIPIENTS, SENT_STATES } from '#common/crm/messaging/campaigns/records.ts'
import { MESSAGE_STATES } from '#common/crm/messaging/conversations/records.ts'
import type { CampaignExperiment } from '#common/crm/messaging/email-campaigns/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { runFixed, runGoesOut } from '#server/crm/messaging/campaigns/errors.ts'
import { countRecipients, findRecipients, noteParts } from '#server/crm/messaging/campaigns/queries.ts'
import type { Opened } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'

type Campaign = RecordOf<'CrmCampaign'>
type Run = RecordOf<'CrmCampaignRun'>

const letter = ['template_version_id', 'experiment', 'brand'] as const
type LetterField = (typeof letter)[number]

/** Who gets which of two texts was reviewed. What these say can be corrected as any other text. */
const isSameSplit = (one?: CampaignExperiment | null, other?: CampaignExperiment | null) =>
  one?.percentA === other?.percentA

/** What those have got who had their turn already stays known. */
export function keepFormer({ counts, former_letters = [], signer_email, template_version_id, experiment, brand }: Run) {
  if (!MESSAGE_STATES.some(state => state !== 'QUEUED' && counts[state])) return {}
  const former = { until: new Date().toISOString(), signer_email, template_version_id, experiment, brand }
  return { former_letters: [...former_letters, former] }
}

/** Counts the text messages of all anew who may still get one. */
async function recount(c: Changing, run_id: string, partsOf: NonNullable<Opened['partsOf']>) {
  const rows = await findRecipients(c.queries, run_id, { limit: MOST_RECIPIENTS })
  const left = rows.filter(({ key, state }) => key && !(state && SENT_STATES.includes(state)))
  const counted = left.map(({ nr, owner, name }) => ({ nr, parts: partsOf(owner ?? name) }))
  await noteParts(c.queries, run_id, counted)
  return countRecipients(c.queries, run_id)
}

/**
 * Answers what changes of a campaign, and sees to it that what still leaves says the same. A run that is planned or on its way goes out as it was
 * reviewed. One that has paused can be corrected, but for whom it reaches and from where.
 */
export async function correctRun(
  before: Campaign,
  next: Patch<'CrmCampaign'>,
  c: Changing,
  partsOf?: Opened['partsOf'],
): Promise<Patch<'CrmCampaign'>> {
  const isChanged = (field: keyof Campaign) =>
    field in next && !isSame(next[field as never] ?? null, before[field] ?? null)
  const changed = (Object.keys(next) as (keyof Campaign)[]).filter(field => field !== 'name' && isChanged(field))
  if (!changed.length) return next
  const open = { campaign_id: before.id, controlState: ['ACTIVE' as const, 'PAUSED' as const] }
  const [run] = await c.asSystem.list('CrmCampaignRun', { query: open, limit: 1 })
  if (!run) return next
  if (run.controlState === 'ACTIVE') throw runGoesOut()
  const isLetter = changed.every(field => letter.includes(field as LetterField))
  if (!isLetter || ('experiment' in next && !isSameSplit(before.experiment, next.experiment))) throw runFixed()
  // One that was over when the campaign became another keeps its own, though it goes on for those who have got nothing.
  const taken = letter.filter(field => isChanged(field) && isSame(run[field] ?? null, before[field] ?? null))
  if (!taken.length) return next
  await c.asSystem.update('CrmCampaignRun', run.id, {
    ...Object.fromEntries(taken.map(field => [field, next[field]])),
    ...keepFormer(run),
    ...(partsOf && (await recount(c, run.id, partsOf))),
  })
  return next
}
