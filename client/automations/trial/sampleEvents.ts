import { conditionFieldEntry } from '#common/automations/catalogue/conditionFields.ts'
import { eventOf } from '#common/automations/catalogue/events.ts'
import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import type { EventContext } from '#common/automations/model/event.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayWords } from '#common/core/text/words.ts'

/** Events that people know from their work, ready to try. */
export const sampleEvents = (eventType: string, language: Language) =>
  (eventOf(eventType)?.samples ?? []).map(({ id, name, title, description, context }) => ({
    id,
    label: sayWords(name, language),
    context: { ...context, title: sayWords(title, language), description: sayWords(description, language) },
  }))

/** What an event of this type tells besides its texts. */
export const factsOfSample = (eventType: string) =>
  (eventOf(eventType)?.facts ?? []).flatMap(field => {
    const fact = conditionFieldEntry(field)
    return fact?.of && fact.of !== 'created_by' && fact.of !== 'workspace_id' ? [{ ...fact, of: fact.of, field }] : []
  })

interface Surroundings {
  workspaceId: string
  email: string | undefined
  language: Language
  /** Where it happens if the rule does not say so, by what there is of each kind. */
  usual?: { [Kind in ParameterKind]?: string }
}

const places = { SPACE: 'space_id', LIST: 'list_id', CHANNEL: 'channel_id', FORM: 'form_id' } as const

/** What a rule is tried with until somebody says something else: an event as its trigger and its place let expect one. */
export function sampleEventContext(
  { trigger_json: { eventType, filtersJson }, scope_type, scope_id }: TriedRule,
  { workspaceId, email, language, usual = {} }: Surroundings,
): EventContext {
  const filters = Object.entries(eventOf(eventType)?.filters ?? {})
  const wantedOf = (kind: ParameterKind | undefined) => {
    const [name = ''] = filters.find(([, filter]) => filter.kind === kind) ?? []
    return (filtersJson as Readonly<Record<string, string | undefined>>)[name]
  }
  const context: EventContext = { title: '', description: '', ...sampleEvents(eventType, language)[0]?.context }
  for (const { of, kind } of factsOfSample(eventType)) {
    const value = wantedOf(kind) || (kind === 'person' ? email : kind && usual[kind])
    if (value) Object.assign(context, { [of]: value })
  }
  if (scope_type !== 'WORKSPACE' && scope_id) context[places[scope_type]] = scope_id
  return { ...context, workspace_id: workspaceId, created_by: email ?? null }
}
