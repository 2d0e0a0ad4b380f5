import type { ScopeType, TaskContext } from '#common/automations/model/rule.ts'

export const isTaskTrigger = (event: string) => event.trim().startsWith('task.')

/** Comes about without anything that happens in a certain channel or form, and can be about any tasks. */
const isAboutTasks = (event: string) =>
  isTaskTrigger(event) || ['schedule.due', 'manual.requested'].includes(event.trim())

/** The task on which the first step of a rule works. */
export function triggerTaskContext(event: string): TaskContext | undefined {
  if (isTaskTrigger(event)) return { kind: 'trigger' }
  return event.trim() === 'manual.requested' ? { kind: 'manual' } : undefined
}

/** Where a rule can listen to an event. */
export function scopeTypesForTrigger(event: string): readonly ScopeType[] {
  if (isAboutTasks(event)) return ['WORKSPACE', 'SPACE', 'LIST']
  if (event.trim().startsWith('chat.')) return ['WORKSPACE', 'CHANNEL']
  return event.trim().startsWith('form.') ? ['WORKSPACE', 'FORM'] : ['WORKSPACE']
}
