import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice, type AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { factsOfSample } from '#client/automations/trial/sampleEvents.ts'
import { conditionsOf } from '#client/automations/trial/sampleTasks.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { EventContext } from '#common/automations/model/event.ts'
import { namedVariables } from '#common/automations/model/unknownVariables.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { sayWords } from '#common/core/text/words.ts'
import { ANSWER_FACT } from '#common/forms/answerFacts.ts'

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
  const written = new Set(namedVariables(rule.actions_json).map(([, name]) => name))
  const asksAnswers = [...asked].some(field => field.startsWith(ANSWER_FACT))
  return factsOfSample(rule.trigger_json.eventType).map(({ field, of, name, kind, values }) => {
    const ofKind = (kind && editing.optionsByKind[kind]) ?? []
    if (field === 'response_id' && asksAnswers)
      return (
        <ResponseChoice
          key={field}
          label={sayWords(name, language)}
          context={context}
          forms={editing.choices.formOptions}
          onChange={onChange}
        />
      )
    if (!asked.has(field) && !ofKind.length && !written.has(`event.${field}`)) return null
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

interface ResponseChoiceProps extends Pick<SampleContextEditorProps, 'context' | 'onChange'> {
  label: string
  forms: readonly AutomationOption[]
}

/** What somebody has answered is not made up: it is that of a response that there is. */
function ResponseChoice({ label, context: { form_id, response_id }, forms, onChange }: ResponseChoiceProps) {
  const { formatDate } = useDates()
  const search = { query: { form_id }, sort: '-created_date', projection: 'row', limit: 50 } as const
  const { records } = useRecords('FormResponse', form_id ? search : null)
  function choose(id: string) {
    const { excerpt: description, submitted_by } = records.find(record => record.id === id)!
    const title = forms.find(({ value }) => value === form_id)?.label
    // The texts of the steps name the same as they will in earnest.
    onChange({ response_id: id, title, description, created_by: submitted_by, member_email: submitted_by })
  }
  const options = records.map(({ id, excerpt, created_date }) => ({
    value: id,
    label: joinFacts([excerpt, formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })]),
  }))
  return (
    <FormField label={label}>
      <AutomationChoice
        label={label}
        placeholder={label}
        value={response_id ?? ''}
        options={options}
        onChange={choose}
      />
    </FormField>
  )
}
