import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getInteractionSettings, updateInteractionSettings } from '#client/interactions/data.ts'
import {
  type InteractionSettings,
  normalizeInteractionSettings,
} from '#client/interactions/settings/normalizeInteractionSettings.ts'

/** What the workspace allows others, also after somebody else has changed it. Missing until it is known. */
export function useInteractionSettings(workspace_id: string) {
  const { answer, error, reload, show } = useAnswer(
    async () => normalizeInteractionSettings({ ...(await getInteractionSettings({ workspace_id })) }),
    ({ entity }) => entity === 'InteractionSettings',
    workspace_id,
  )

  async function save(changes: Partial<InteractionSettings>) {
    const stored = await updateInteractionSettings({
      workspace_id,
      searchable: changes.searchable,
      receive_requests: changes.receiveRequests,
      default_full_interaction: changes.defaultFullInteraction,
      blocked_workspace_ids: changes.blockedWorkspaceIds && [...changes.blockedWorkspaceIds],
    })
    show({ answer: normalizeInteractionSettings({ ...stored }) })
  }
  return { settings: answer, error, reload, save }
}
