import { automationEvents, eventOf } from '#common/automations/catalogue/events.ts'
import { groupBy } from '#common/core/groupBy.ts'

/** Which area of the product, the part before the point, stands under which heading. All others stand under that of their family. */
const headings: Readonly<Record<string, string | undefined>> = {
  task: 'tasks',
  doc: 'docs-clips',
  clip: 'docs-clips',
  vault: 'docs-clips',
  rollcall: 'docs-clips',
}
/** These come from people and programs, and from no part of the product. */
const ofNoPart = ['schedule', 'manual', 'webhook']

/** What rules can hear here, by the parts of the product that tell of it. */
export const automationEventSources = (offered: ReadonlySet<string>) => {
  const entries = automationEvents.flatMap(event => {
    const area = event.split('.')[0]!
    const { family, comes: mode = 'live' as const } = eventOf(event)!
    return offered.has(event) && !ofNoPart.includes(area) ? [{ event, mode, id: headings[area] ?? family }] : []
  })
  return [...groupBy(entries, ({ id }) => id)].map(([id, entries]) => ({ id, entries }))
}
