import { flattenConditions, isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { ConditionGroup, ConditionMember } from '#common/automations/model/rule.ts'
import { isOwnName } from '#common/crm/properties/ownField.ts'
import type { Reading } from '#server/core/feature.ts'
import { personOf } from '#server/core/personOf.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { compareHeld } from '#server/crm/segments/compareHeld.worker.ts'
import { necessary } from '#server/crm/segments/narrowSearch.ts'

/** It asks for nothing else. And what somebody does not see of a customer never makes it true, as it would make the opposite. */
const isOwn = (member: ConditionMember): boolean =>
  isConditionGroup(member) ? member.operator !== 'NOT' && member.conditions.every(isOwn) : isOwnName(member.field)

/**
 * Of very many customers, leaves out those who do not meet the conditions by what they hold in the fields that the workspace has defined
 * itself. People write these in several ways, which the database does not take for the same.
 */
export async function narrowByOwnFields(all: ConditionGroup | null, ids: string[], timeZone: string, c: Reading) {
  const conditions: ConditionGroup = { operator: 'AND', conditions: all ? necessary(all).filter(isOwn) : [] }
  const asked = new Set(flattenConditions(conditions).map(({ field }) => field))
  if (!asked.size) return ids
  const own = (await listOwnFields(c)).filter(({ name, own }) => own!.schema.target === 'CUSTOMER' && asked.has(name))
  const values = await c.asSystem.lean('CrmPropertyValue', ['target_id', 'property_id', 'value'], {
    query: { property_id: own.map(field => field.own!.id) },
  })
  const { email: me } = c.caller
  const texts = values.texts.splice(0)
  const found = await compareHeld(personOf(c), { conditions, own, me, timeZone, values }, undefined, texts)
  const differing = new Set(found.ids)
  return ids.filter(id => differing.has(id) !== found.areOthersMet)
}
