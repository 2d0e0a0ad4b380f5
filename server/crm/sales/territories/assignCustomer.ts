import type { InputOf } from '#common/core/functions.ts'
import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { assignCustomer as asked } from '#common/crm/sales/territories/functions.ts'
import { TERRITORY_FIELDS } from '#common/crm/sales/territories/records.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeCustomer } from '#server/crm/customers/shared/changeCustomer.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { checkFields, checkSeen } from '#server/crm/records/shared/checkFields.ts'
import { definitionGone, stageNotNext } from '#server/crm/sales/territories/errors.ts'

type Customer = RecordOf<'CrmCustomer'>

export function assignCustomer({ customer_id, revision, reason, ...typed }: InputOf<typeof asked>, c: Changing) {
  checkSeen(c, 'CUSTOMER', typed)
  return changeCustomer(
    customer_id,
    async before => {
      const changes = Object.fromEntries(
        Object.entries(typed).filter(([name, value]) => !isSame(value ?? null, before[name as keyof Customer] ?? null)),
      ) as typeof typed
      checkFields(c, 'CUSTOMER', changes, before)
      if (changes.lifecycle_id !== undefined) await checkStage(before.lifecycle_id, changes.lifecycle_id, c)
      const next = { ...before, ...changes }
      // Who is responsible, and how long, is said of a territory.
      if (!next.territory_id) for (const name of TERRITORY_FIELDS) changes[name] = null
      else await checkTerritory(next, changes, c)
      return { ...changes, assignment_reason: reason }
    },
    c,
    revision,
  )
}

/** The first stage is free. Later ones follow each other, unless somebody who configures the CRM knows better. */
async function checkStage(from: string | null | undefined, to: string | null, c: Changing) {
  const stages = await c.asSystem.list('CrmLifecycleStage', {
    query: { id: [from, to].filter(id => !!id) as string[] },
  })
  const [before, next] = [from, to].map(id => stages.find(stage => stage.id === id))
  if (to && (!next?.current || next.archived)) throw definitionGone()
  if (!before || c.caller.standing === 'MANAGE') return
  if (!next || !before.current?.nextKeys.includes(next.key)) throw stageNotNext(before.name)
}

async function checkTerritory(next: Customer, changes: Partial<Customer>, c: Changing) {
  if (changes.territory_id) {
    const [territory] = await c.asSystem.list('CrmTerritory', { query: { id: changes.territory_id } })
    if (!territory?.current || territory.archived) throw definitionGone()
  }
  if (changes.territory_owner_email) await checkCrmPeople(c, [changes.territory_owner_email])
  if (changes.territory_team_id) await c.asSystem.get('Team', changes.territory_team_id)
  const { territory_starts_on: start, territory_ends_on: end } = next
  if (start && end && end < start) throw wrongInput('This ends before it starts.')
}
