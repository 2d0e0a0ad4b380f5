import type { AssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { DailyBriefing } from '#common/assistant/settings/briefing.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** Changes what it names, and leaves the rest. */
export const updateAssistantPreferences = change<
  (input: { workspace_id: string; settings: Partial<AssistantSettings> }) => RecordOf<'AssistantPreferences'>
>({ cooldownMs: 0 })

export interface Named {
  id: string
  name: string
}
/** The spaces and channels that somebody may choose for the assistant. */
export const assistantScopeOptions = read<(input: { workspace_id: string }) => { spaces: Named[]; channels: Named[] }>()

/** Today's briefing, as it is now. */
export const dailyBriefing = read<(input: { workspace_id: string; language: Language }) => DailyBriefing>({
  isDirect: true,
})

/** The caller's meetings that are still to come, or that have no fixed time. */
export const preparationMeetings = read<
  (input: { workspace_id: string }) => Pick<RecordOf<'Meeting'>, 'id' | 'title' | 'start_at' | 'timezone'>[]
>({ isDirect: true })

/** What somebody has prepared for a meeting, and where they may put what follows from it. */
export interface MeetingPreparation {
  preparation: {
    /** What the assistant's report for them should look at. */
    privateInstructions: string
    privateNotes: string
    /** What the assistant may say in the meeting. */
    approvedBriefing: string
    /** The same as it was last written, approved or not. */
    brief: string
  }
  lists: Named[]
  channels: Named[]
}

export const meetingPreparation = read<(input: { workspace_id: string; meeting_id: string }) => MeetingPreparation>({
  isDirect: true,
})

/** Writes an agenda and a private briefing (generate), or keeps what somebody has written. Changes only what it names. */
export const updateMeetingPreparation = read<
  (input: {
    workspace_id: string
    meeting_id: string
    action: 'save_private' | 'generate' | 'approve_brief'
    privateInstructions?: string
    privateNotes?: string
    brief?: string
    /** Without it no brief is approved. */
    confirm?: boolean
    language?: Language
  }) => MeetingPreparation
>({ isDirect: true })
