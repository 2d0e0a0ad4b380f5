import type { InputOf } from '#common/core/functions.ts'
import type { saveScrumEvent as saving } from '#common/sprints/functions.ts'
import { currentScrumEvents, todayInZone } from '#common/sprints/scrumRules.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** Events stay as they were recorded: a correction is another event, which takes the place of the first. */
export const saveScrumEvent = ({ sprint_id, event }: InputOf<typeof saving>, c: Changing) =>
  c.asSystem.update('Sprint', sprint_id, ({ ceremonies = [], timezone }) => {
    if (ceremonies.some(({ id }) => id === event.id)) return {} // sent again
    const { state = 'recorded', supersedes_id } = event
    if (supersedes_id && !currentScrumEvents(ceremonies).some(({ id }) => id === supersedes_id)) throw stale()
    if (state === 'cancelled' && !supersedes_id) throw wrongInput('Only an event that was planned can be cancelled.')
    if (state === 'recorded' && !event.notes.trim()) throw wrongInput('Write down the outcome of the event.')
    if (state === 'recorded' && event.date > todayInZone(timezone))
      throw wrongInput('An event has an outcome once its day has come.')
    return { ceremonies: [...ceremonies, event] }
  })
