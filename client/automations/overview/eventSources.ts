import { automationEvents, type AutomationEventType } from '#common/automations/catalogue/events.ts'

const sources = [
  { id: 'tasks', areas: ['task'] },
  { id: 'chat', areas: ['chat'] },
  { id: 'forms', areas: ['form'] },
  { id: 'members', areas: ['member'] },
  { id: 'docs-clips', areas: ['doc', 'clip', 'vault', 'rollcall'] },
] as const

/** How an event comes about: with a change, by the clock, or both. */
const modes: { [Event in AutomationEventType]?: 'scheduled' | 'both' } = {
  'task.due_date_reached': 'scheduled',
  'task.start_date_reached': 'scheduled',
  'task.date_offset': 'scheduled',
  'task.overdue': 'both',
}

/** What rules can hear here, by the parts of the product that tell of it. */
export const automationEventSources = (offered: ReadonlySet<string>) =>
  sources.flatMap(({ id, areas }) => {
    const entries = automationEvents
      .filter(event => offered.has(event) && areas.some(area => event.startsWith(`${area}.`)))
      .map(event => ({ event, mode: modes[event] ?? ('live' as const) }))
    return entries.length ? [{ id, entries }] : []
  })
