import type { ActionCategory } from '#common/assistant/actionCategories.ts'
import type { Language } from '#common/core/text/language.ts'

/** What a person lets the assistant do in one workspace, and when it reports to them. */
export interface AssistantSettings {
  dailyBriefing: boolean
  /** The time of day in `timeZone`, such as "08:00". */
  briefingTime: string
  timeZone: string
  /** Of the briefing. */
  language: Language
  /** all: whatever the person may see. selected: only these spaces and channels. */
  scopeMode: 'all' | 'selected'
  spaceIds: string[]
  channelIds: string[]
  /** With a selected scope, also what lies in no space, such as personal tasks and meetings. */
  includeUnscoped: boolean
  /** The person's other workspaces too. Like the next two, it rests while the scope is selected. */
  crossWorkspace: boolean
  memoryEnabled: boolean
  learnMemory: boolean
  /** In a meeting it may say the brief that the person has approved for it. */
  shareBriefing: boolean
  /** review: a press, or words that plainly say yes. click_only: nothing but a press. */
  confirmationMode: 'review' | 'click_only'
  /** What it may not do there, nor propose. */
  blockedActions: ActionCategory[]
}

const usual: Omit<AssistantSettings, 'timeZone'> = {
  dailyBriefing: false,
  briefingTime: '08:00',
  language: 'en',
  scopeMode: 'all',
  spaceIds: [],
  channelIds: [],
  includeUnscoped: true,
  crossWorkspace: false,
  memoryEnabled: true,
  learnMemory: true,
  shareBriefing: true,
  confirmationMode: 'review',
  blockedActions: [],
}

/** What was saved, with the usual settings for the rest, and with what rests under a selected scope turned off. */
export function settingsInForce(saved: Partial<AssistantSettings> | undefined, timeZone: string): AssistantSettings {
  const settings = completeAssistantSettings(saved, timeZone)
  if (settings.scopeMode === 'all') return settings
  return { ...settings, crossWorkspace: false, memoryEnabled: false, learnMemory: false }
}

/** What was saved, with the usual settings for all that it does not name. */
export const completeAssistantSettings = (
  saved: Partial<AssistantSettings> | undefined,
  timeZone: string,
): AssistantSettings => ({ ...usual, timeZone, ...saved })

declare module '#common/core/records.ts' {
  interface Records {
    /** One for each person in a workspace, once they have saved something. */
    AssistantPreferences: {
      settings: Partial<AssistantSettings>
      /** Since when the scope is limited as it is. What was said before may rest on more. */
      limited_since?: string | null
      next_briefing_at?: string | null
      /** Why the last briefing did not arrive. */
      last_error?: string | null
    }

    /** Something that the assistant has remembered of a person. Nobody else sees it. */
    AssistantMemory: {
      content: string
      /** "preference", for example. */
      category: string
      /** Where it was said. Without it, it holds everywhere. */
      source_workspace_id?: string | null
      source_workspace_name?: string | null
    }

    /** What a person has prepared for a meeting, for themselves alone. */
    MeetingPreparation: {
      meeting_id: string
      /** What the assistant's report for them should look at. */
      private_instructions: string
      private_notes: string
      /** The only part that the assistant may say in the meeting. */
      approved_briefing: string
      /** What is to become that, as it was last written. */
      brief: string
      /** What the assistant has last put into the notes. It makes room for what it writes next, unless somebody has changed it. */
      generated_notes: string
    }
  }
}
