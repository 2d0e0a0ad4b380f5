import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice, type AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { factsOfSample } from '#client/automations/trial/sampleEvents.ts'
import { conditionsOf } from '#client/automations/trial/sampleTasks.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { EventContext } from '#common/automations/model/event.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'
import { sayWords } from '#common/core/text/words.ts'

interface SampleContextEditorProps {
  rule: TriedRule
  context: EventContext
  onChange: (patch: EventContext) => void
  editing: Pick<RuleEditing, 'choices' | 'optionsByKind'>
}

/** What can be said about an event that nobody has caused: where it happens, to whom, and all that the rule asks for. */
export function SampleContextEditor({ rule, context, onChange, editing }: SampleContextEditorProps) {
  const { language } = useLanguage()
  const asked = new Set(conditionsOf(rule).map(({ field }) => field))
  return factsOfSample(rule.trigger_json.eventType).map(({ field, of, name, kind, values }) => {
    const ofKind = (kind && editing.optionsByKind[kind]) ?? []
    if (!asked.has(field) && !ofKind.length) return null
    const known: readonly AutomationOption[] = values
      ? Object.entries(values).map(([value, words]) => ({ value, label: sayWords(words, language) }))
      : ofKind
    const label = sayWords(name, language)
    const value = String((context[of] as string | number | null | undefined) ?? '')
    const change = (value: string) => onChange({ [of]: value })
    const input = () => {
      if (kind === 'person')
        return (
          <AutomationPeoplePicker label={label} members={editing.choices.members} value={value} onChange={change} />
        )
      if (known.length)
        return <AutomationChoice label={label} placeholder={label} value={value} options={known} onChange={change} />
      return <Input dir="auto" value={value} onChange={({ target }) => change(target.value)} />
    }
    return (
      <FormField key={field} label={label}>
        {input()}
      </FormField>
    )
  })
}
