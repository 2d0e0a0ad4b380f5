import { useText } from '#client/automations/scenarios/copy.ts'
import type { ScenariosOfRule } from '#client/automations/scenarios/openScenarios.ts'
import { scenarioPresets } from '#client/automations/scenarios/scenarioPresets.ts'
import { sampleEventContext } from '#client/automations/trial/sampleEvents.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { EventContext } from '#common/automations/model/event.ts'

const namesOf = (records: readonly { id: string; name?: string | null }[]) =>
  Object.fromEntries(records.map(({ id, name }) => [id, name || id]))

/** What a rule can be tried on, as it would happen where it listens, with the names of what that is about. */
export function useScenarioPresets({ rule, workspaceId, names }: ScenariosOfRule) {
  const t = useText()
  const { eventType } = rule.trigger_json
  const isAbout = (family: string) => eventType.startsWith(`${family}.`)
  const first = { sort: 'name', limit: 1 } as const
  const { records: chats } = useRecords('ChatChannel', isAbout('chat') ? { sort: 'name', limit: 100 } : null, {
    workspaceId,
  })
  const channels = chats.filter(({ type }) => type !== 'DM')
  const { records: forms } = useRecords('Form', isAbout('form') ? { limit: 1 } : null, { workspaceId })
  const { records: roles } = useRecords('Role', isAbout('member') ? first : null, { workspaceId })
  const { everybody } = useMemberDirectory(workspaceId)

  const usual = sampleEventContext(rule, workspaceId, everybody[0]?.email)
  const context: EventContext = {
    ...usual,
    ...(isAbout('chat') && { channel_id: usual.channel_id || channels[0]?.id }),
    ...(isAbout('form') && { form_id: usual.form_id || forms[0]?.id }),
    ...(isAbout('member') && { role_id: usual.role_id || roles[0]?.id }),
  }
  return {
    presets: scenarioPresets(eventType, t).map(({ sample, ...preset }) => ({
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
