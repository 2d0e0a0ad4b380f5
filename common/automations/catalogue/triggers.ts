import { eventOf } from '#common/automations/catalogue/events.ts'
import type { ScopeType, TaskContext } from '#common/automations/model/rule.ts'

export const isTaskTrigger = (event: string) => event.trim().startsWith('task.')

/** The task on which the first step of a rule works. */
export function triggerTaskContext(event: string): TaskContext | undefined {
  if (isTaskTrigger(event)) return { kind: 'trigger' }
  return event.trim() === 'manual.requested' ? { kind: 'manual' } : undefined
}

/** Where a rule can listen to an event. */
export const scopeTypesForTrigger = (event: string): readonly ScopeType[] => [
  'WORKSPACE',
  ...(eventOf(event)?.scopes ?? []),
]
