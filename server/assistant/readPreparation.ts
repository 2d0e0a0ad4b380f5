import { readPreferences } from '#server/assistant/readPreferences.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * What the caller has prepared for a meeting. `instructions` and `notes` are for what only they read. The meeting itself may
 * hear nothing but `briefing`, which they have approved for it.
 */
export async function readPreparation(c: Pick<Reading, 'caller' | 'queries' | 'list'>, meeting_id: string) {
  const [{ shareBriefing }, [prepared]] = await Promise.all([
    readPreferences(c),
    c.list('MeetingPreparation', { query: { meeting_id }, limit: 1 }),
  ])
  return {
    instructions: prepared?.private_instructions ?? '',
    notes: prepared?.private_notes ?? '',
    briefing: shareBriefing ? (prepared?.approved_briefing ?? '') : '',
  }
}
