import { useState } from 'react'
import { updateAssistantPreferences } from '#client/assistant/settings/data.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { type AssistantSettings, completeAssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** What depends on the other settings, such as one more of a list, is a function of them: they may change elsewhere meanwhile. */
type Change = Partial<AssistantSettings> | ((settings: AssistantSettings) => Partial<AssistantSettings>)

const withChange = (settings: AssistantSettings, change: Change): AssistantSettings => ({
  ...settings,
  ...(typeof change === 'function' ? change(settings) : change),
})

/** The settings of the assistant as a form: what is stored, with what the person has changed and not saved yet. */
export function useAssistantSettings() {
  const { user } = useAuth()
  const { records, isLoading, error, reload } = useRecords('AssistantPreferences', { limit: 1 })
  const [changes, setChanges] = useState<readonly Change[]>([])
  const [state, setState] = useState<'busy' | 'saved'>()
  const [problem, setProblem] = useState<unknown>()
  /** What the last save has answered, until the same is there by itself. */
  const [saved, setSaved] = useState<RecordOf<'AssistantPreferences'>>()
  const [live] = records
  const preferences = saved && saved.record_revision > (live?.record_revision ?? '') ? saved : live
  const stored = completeAssistantSettings(preferences?.settings, user?.timezone || browserTimeZone())

  return {
    preferences,
    isLoaded: !!preferences || !(isLoading || error),
    loadError: preferences ? null : error,
    reload,
    settings: changes.reduce(withChange, stored),
    isBusy: state === 'busy',
    isSaved: state === 'saved',
    problem,
    edit: (change: Change) => {
      setChanges(known => [...known, change])
      setState(state => (state === 'saved' ? undefined : state))
    },
    save: async (settings: Partial<AssistantSettings>) => {
      setProblem(undefined)
      setState('busy')
      try {
        setSaved(await updateAssistantPreferences({ workspace_id: getActiveWorkspaceId()!, settings }))
        setChanges(known => known.filter(change => !changes.includes(change))) // more may have come since
        setState('saved')
      } catch (error) {
        setProblem(error)
        setState(undefined)
      }
    },
  }
}
