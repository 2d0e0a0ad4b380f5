import { useText } from '#client/automations/scenarios/copy.ts'
import type { ScenariosOfRule } from '#client/automations/scenarios/openScenarios.ts'
import { scenarioPresets } from '#client/automations/scenarios/scenarioPresets.ts'
import { factsOfSample, sampleEventContext } from '#client/automations/trial/sampleEvents.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

const namesOf = (records: readonly { id: string; name?: string | null }[]) =>
  Object.fromEntries(records.map(({ id, name }) => [id, name || id]))

/** What a rule can be tried on, as it would happen where it listens, with the names of what that is about. */
export function useScenarioPresets({ rule, workspaceId, names }: ScenariosOfRule) {
  const t = useText()
  const { language } = useLanguage()
  const { eventType } = rule.trigger_json
  const kinds = factsOfSample(eventType).map(({ kind }) => kind)
  const first = { sort: 'name', limit: 1 } as const
  const { records: chats } = useRecords('ChatChannel', kinds.includes('channel') ? { ...first, limit: 100 } : null, {
    workspaceId,
  })
  const channels = chats.filter(({ type }) => type !== 'DM')
  const { records: forms } = useRecords('Form', kinds.includes('form') ? { limit: 1 } : null, { workspaceId })
  const { records: roles } = useRecords('Role', kinds.includes('role') ? first : null, { workspaceId })
  const { everybody } = useMemberDirectory(workspaceId)

  const usual = { channel: channels[0]?.id, form: forms[0]?.id, role: roles[0]?.id }
  const context = sampleEventContext(rule, { workspaceId, email: everybody[0]?.email, language, usual })
  return {
    presets: scenarioPresets(eventType, t, language).map(({ sample, ...preset }) => ({
      ...preset,
      context: { ...context, ...sample },
    })),
    names: {
      ...names,
      channelNameById: { ...namesOf(channels), ...names.channelNameById },
      formNameById: { ...namesOf(forms), ...names.formNameById },
      roleNameById: { ...namesOf(roles), ...names.roleNameById },
    },
  }
}
