import { useState } from 'react'
import { updateAssistantPreferences } from '#client/assistant/settings/data.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { type AssistantSettings, completeAssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** What somebody has changed since they pressed the button. */
const withoutSaved = (changes: Partial<AssistantSettings>, saved: Partial<AssistantSettings>) =>
  Object.fromEntries(
    Object.entries(changes).filter(([name, value]) => saved[name as keyof AssistantSettings] !== value),
  ) as Partial<AssistantSettings>

/** The settings of the assistant as a form: what is stored, with what the person has changed and not saved yet. */
export function useAssistantSettings() {
  const { user } = useAuth()
  const { records, isLoading, error, reload } = useRecords('AssistantPreferences', { limit: 1 })
  const [changes, setChanges] = useState<Partial<AssistantSettings>>({})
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
        setSaved(await updateAssistantPreferences({ workspace_id: getActiveWorkspaceId()!, settings }))
        setChanges(known => withoutSaved(known, settings))
        setState('saved')
      } catch (error) {
        setProblem(error)
        setState(undefined)
      }
    },
  }
}
