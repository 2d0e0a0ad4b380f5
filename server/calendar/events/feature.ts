import { z } from 'zod'
import { OUTSIDE_EVENT_FIELDS } from '#common/calendar/events/outsideEventFields.ts'
import { feature } from '#server/core/feature.ts'

const text = z.string().max(20_000).nullish()
const name = z.string().max(500).nullish()

/** So much of a text is looked through. A calendar can have fifty thousand long ones, and all share the index. */
const MOST_SEARCHED = 500

/** What stands in a calendar beside meetings and tasks. */
export default feature({}, f => {
  f.record('CalendarExternalEvent', {
    home: 'account',
    fields: {
      provider: z.string().min(1).max(50),
      external_id: z.string().min(1).max(2000),
      title: z.string().max(1000),
      start_at: z.iso.datetime(),
      end_at: z.iso.datetime(),
      timezone: name,
      all_day: z.boolean().optional(),
      agenda: text,
      location: text,
      status: z.enum(['active', 'deleted', 'away']).optional(),
      is_free: z.boolean().optional(),
      meeting_url: z
        .url({ protocol: /^https?$/ })
        .max(2000)
        .nullish(),
      attendees: z
        .array(
          z.object({
            email: z.string().max(320).optional(),
            display_name: z.string().max(500).optional(),
            status: z.string().max(50).optional(),
            organizer: z.boolean().optional(),
            self: z.boolean().optional(),
          }),
        )
        .max(1000)
        .optional(),
      organizer_email: name,
      organizer_name: name,
      provider_account_id: name,
      provider_account_email: name,
      provider_calendar_id: name,
      provider_uid: z.string().max(2000).nullish(),
      provider_version: name,
      ririda_event_id: name,
      ririda_event_type: z.enum(['meeting', 'task']).nullish(),
    },
    write: 'SYSTEM',
    skipsTrash: true,
    index: ['external_id', 'ririda_event_id'],
    search: ['title', ({ location, agenda }) => [location, agenda].map(text => (text ?? '').slice(0, MOST_SEARCHED))],
    // Of a copy the meeting or task itself is found.
    isSearched: ({ status, ririda_event_id }) => status !== 'deleted' && !ririda_event_id,
    found: ({ title, start_at, all_day }) => ({
      kind: 'event',
      title,
      due: all_day ? start_at.slice(0, 10) : start_at,
    }),
    projections: { calendar_external: [...OUTSIDE_EVENT_FIELDS] },
  })
})
