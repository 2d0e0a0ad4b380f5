import type { AutomationRuleFields } from '#common/automations/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Where rules listen that do so in one place. */
export const placeKinds = { SPACE: 'Space', LIST: 'List', CHANNEL: 'ChatChannel', FORM: 'Form' } as const

/** Whether a rule listens in one place, and that is gone or closed to whoever looks. */
export const lacksPlace = async (
  c: Pick<Reading, 'list'>,
  { scope_type, scope_id }: Pick<AutomationRuleFields, 'scope_type' | 'scope_id'>,
) => scope_type !== 'WORKSPACE' && !(await c.list(placeKinds[scope_type], { query: { id: scope_id ?? '' } })).length
