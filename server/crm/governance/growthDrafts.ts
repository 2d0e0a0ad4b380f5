import type { InputOf } from '#common/core/functions.ts'
import type { GrowthEffect } from '#common/crm/governance/functions.ts'
import type * as functions from '#common/crm/governance/functions.ts'
import type { GrowthDraft, GrowthDraftEntry } from '#common/crm/governance/records.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { rehearse } from '#server/core/rehearse.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'
import { changePublished, simulatedOther } from '#server/crm/governance/errors.ts'
import { readEntry } from '#server/crm/governance/shared/offerToDrafts.ts'

export function saveGrowthDraft({ name, entries }: InputOf<typeof functions.saveGrowthDraft>, c: Changing) {
  const checked = entries.map(entry => ({ ...entry, input: readEntry(entry).input }) as GrowthDraftEntry)
  return c.asSystem.create('CrmGrowthDraft', { name, entries: checked, published: [] })
}

const publish = (entry: GrowthDraftEntry, c: Changing) => {
  const { rules, input } = readEntry(entry)
  return rules.save({ ...input, publish: true }, c)
}

/** Changes again when the draft has, or what its changes are about. */
async function revisionOf({ record_revision, entries }: GrowthDraft, c: Reading) {
  const stands = entries.map(async entry => {
    const { rules, input } = readEntry(entry)
    return rules.read?.(input, c)
  })
  return hashOfReview([record_revision, await Promise.all(stands)])
}

export async function simulate({ draft_id }: InputOf<typeof functions.simulateGrowthDraft>, c: Reading) {
  const draft = await c.get('CrmGrowthDraft', draft_id)
  const revision = await revisionOf(draft, c)
  const waiting = draft.entries.filter(({ key }) => !draft.published.includes(key))
  const problems = await rehearse(async inner => {
    const found = new Map<string, GrowthEffect['problem']>()
    for (const entry of waiting) {
      try {
        await publish(entry, inner)
      } catch (error) {
        // The others are looked at all the same.
        if (!(error instanceof Refusal)) throw error
        found.set(entry.key, { message: error.message, translations: translationsOf(error.message) })
      }
    }
    return found
  }, c)
  const effects = draft.entries.map(async (entry): Promise<GrowthEffect> => {
    const { rules, input } = readEntry(entry)
    const { key, family } = entry
    const problem = problems.get(key)
    return { key, family, matchingCount: problem ? undefined : await rules.count?.(input, c), problem }
  })
  return { revision, effects: await Promise.all(effects) }
}

/** All that was chosen, or nothing. */
export async function publishGrowthDraft(
  { draft_id, revision, selected }: InputOf<typeof functions.publishGrowthDraft>,
  c: Changing,
) {
  await c.check('CrmGrowthDraft', draft_id, 'MANAGE')
  return c.asSystem.update('CrmGrowthDraft', draft_id, async draft => {
    const chosen = draft.entries.filter(({ key }) => selected.includes(key))
    if (chosen.some(({ key }) => draft.published.includes(key))) throw changePublished()
    if (revision !== (await revisionOf(draft, c))) throw simulatedOther()
    for (const entry of chosen) await publish(entry, c)
    return { published: [...draft.published, ...chosen.map(({ key }) => key)] }
  })
}
