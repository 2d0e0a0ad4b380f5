import { useText as useScenarioText } from '#client/automations/scenarios/copy.ts'
import type { Scenario } from '#client/automations/scenarios/keptScenarios.ts'
import type { ScenariosOfRule } from '#client/automations/scenarios/openScenarios.ts'
import { useText } from '#client/automations/trial/copy.ts'
import { sampleContextPresets, sampleEventContext } from '#client/automations/trial/sampleEvents.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { EventContext } from '#common/automations/model/event.ts'

interface Preset {
  scenario: Scenario
  context: EventContext
}

const namesOf = (records: readonly { id: string; name?: string | null }[]) =>
  Object.fromEntries(records.map(({ id, name }) => [id, name || id]))

/** Events on which a rule can be tried, as they would happen where it listens, with the names of what they are about. */
export function useScenarioPresets({ rule, workspaceId, names }: ScenariosOfRule) {
  const t = useText()
  const ofScenarios = useScenarioText()
  const { user } = useAuth()
  const { eventType } = rule.trigger_json
  const isAbout = (family: string) => eventType.startsWith(`${family}.`)
  const first = { sort: 'name', limit: 2 } as const
  const { records: channels } = useRecords('ChatChannel', isAbout('chat') ? { sort: 'name', limit: 100 } : null, {
    workspaceId,
  })
  const { records: forms } = useRecords('Form', isAbout('form') ? { limit: 1 } : null, { workspaceId })
  const { records: roles } = useRecords('Role', isAbout('member') ? first : null, { workspaceId })
  const { everybody } = useMemberDirectory(workspaceId)
  const { scope_type, scope_id } = rule
  const placed = (scope: string, records: readonly { id: string }[]) =>
    (scope_type === scope && scope_id ? [scope_id] : records.map(({ id }) => id)).map(value => ({ value, label: '' }))
  const known = {
    channels: placed(
      'CHANNEL',
      channels.filter(({ type }) => type !== 'DM'),
    ),
    forms: placed('FORM', forms),
    roles: placed('', roles),
    people: everybody.map(({ email }) => ({ value: email, label: '' })),
  }
  const usual = sampleEventContext(rule, workspaceId, user?.email)
  const presets = sampleContextPresets(eventType, known, t)
  if (!presets.length) presets.push({ label: ofScenarios('Default scenario'), patch: {} })
  const events = presets.map(({ label, patch }, at): Preset => ({
    scenario: { preset_id: `${eventType}-${at}`, preset_label: label, task_id: '' },
    context: { ...usual, ...patch },
  }))
  const named = {
    ...names,
    channelNameById: { ...namesOf(channels), ...names.channelNameById },
    formNameById: { ...namesOf(forms), ...names.formNameById },
    roleNameById: { ...namesOf(roles), ...names.roleNameById },
  }
  return { presets: events, names: named }
}
