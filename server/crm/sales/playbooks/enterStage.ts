import type { InputOf } from '#common/core/functions.ts'
import type { enterStage as asked } from '#common/crm/sales/playbooks/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { findHolding, saveOwnValue } from '#server/crm/properties/shared/saveOwnValue.ts'
import { saveRecord } from '#server/crm/records/shared/saveRecord.ts'
import { readEntry } from '#server/crm/sales/shared/stageEntry.ts'

/** Fills in what was missing, with the rights of the caller, and brings the deal there. All of it happens, or nothing. */
export async function enterStage(
  { record_id, stage_id, amount, currency, expected_close, own = {}, exception }: InputOf<typeof asked>,
  c: Changing,
) {
  const deal = await c.asSystem.get('CrmRecord', record_id)
  if (deal.kind !== 'DEAL') throw wrongInput('Only deals have stages.')
  const { requirements } = await readEntry(deal, stage_id, c)
  const isAsked = (name: string) => requirements.some(each => each.name === name && !each.isMet)
  const targetOf = new Map((await listOwnFields(c)).map(field => [field.name, field.own!.schema.target]))
  for (const [name, value] of Object.entries(own)) {
    if (!isAsked(name)) continue
    const holding = await findHolding(deal, targetOf.get(name) === 'CUSTOMER' ? 'CUSTOMER' : 'RECORD', c)
    await saveOwnValue({ ...holding, name, value, revision: 'any' }, c)
  }
  const fields = {
    ...(isAsked('amount') && { amount, currency }),
    ...(isAsked('expected_close') && { expected_close }),
  }
  return saveRecord({ record_id, stage_id, ...fields }, c, {}, exception)
}
