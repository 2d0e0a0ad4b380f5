import { normalizeEmail } from '#common/access/principals.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'

type Names = Readonly<Record<string, string>>

/** What ids and addresses in rules are called. What is missing here is shown as it is stored. */
export interface AutomationNameMaps {
  listNameById?: Names
  spaceNameById?: Names
  channelNameById?: Names
  formNameById?: Names
  docNameById?: Names
  roleNameById?: Names
  templateNameById?: Names
  fieldNameByKey?: Names
  /** What the statuses of a place are called there, by `statusKey`. */
  statusNamesIn?: (place: Pick<AutomationRuleFields, 'scope_type' | 'scope_id'>) => Names
  /** The same for the rule that is described. */
  statusNameByKey?: Names
  /** Of those that people have added. */
  priorityNameByValue?: Names
  stageNameById?: Names
  queueNameById?: Names
  lifecycleNameById?: Names
  territoryNameById?: Names
  /** Of fields that the workspace has thought of for its CRM, by the names that conditions use. */
  propertyNameByKey?: Names
  memberLabelByEmail?: Names
}

const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const recordId = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/

/** An id says nothing to people: its record is still being read, is gone, or is closed to them. */
export function nameIn(names: Names | undefined, key: unknown) {
  const text = textOf(key)
  return (names && Object.hasOwn(names, text) && names[text]) || (recordId.test(text) ? '…' : text)
}

export const personIn = (names: AutomationNameMaps, email: unknown) =>
  nameIn(names.memberLabelByEmail, normalizeEmail(email)) || textOf(email)
