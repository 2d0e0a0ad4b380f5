import { useState } from 'react'
import { updateAssistantPreferences } from '#client/assistant/settings/data.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { type AssistantSettings, completeAssistantSettings } from '#common/assistant/settings.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** The settings of the assistant as a form: what is stored, with what the person has changed and not saved yet. */
export function useAssistantSettings() {
  const { user } = useAuth()
  const { records, isLoading, error, reload } = useRecords('AssistantPreferences', { limit: 1 })
  const [changes, setChanges] = useState<Partial<AssistantSettings>>({})
  const [state, setState] = useState<'busy' | 'saved'>()
  const [problem, setProblem] = useState<unknown>()
  const [preferences] = records
  const stored = completeAssistantSettings(preferences?.settings, user?.timezone || browserTimeZone())

  return {
    preferences,
    isLoaded: !!preferences || !(isLoading || error),
    loadError: preferences ? null : error,
    reload,
    settings: { ...stored, ...changes },
    isBusy: state === 'busy',
    isSaved: state === 'saved',
    problem,
    edit: (change: Partial<AssistantSettings>) => {
      setChanges(known => ({ ...known, ...change }))
      setState(state => (state === 'saved' ? undefined : state))
    },
    save: async (settings: Partial<AssistantSettings>) => {
      setProblem(undefined)
      setState('busy')
      try {
        await updateAssistantPreferences({ workspace_id: getActiveWorkspaceId()!, settings })
        setState('saved')
      } catch (error) {
        setProblem(error)
        setState(undefined)
      }
    },
  }
}
