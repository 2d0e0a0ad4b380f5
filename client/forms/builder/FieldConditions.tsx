import { useText } from '#client/forms/builder/copy.ts'
import { changeWorkflow } from '#client/forms/builder/editForm.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import {
  type FormConditionalRule,
  type FormElement,
  type FormSchema,
  formSchemaElements,
  hasOptions,
  isLayoutField,
} from '#common/forms/schema.ts'

interface FieldConditionsProps {
  schema: FormSchema
  field: FormElement
  changeSchema: (change: (schema: FormSchema) => FormSchema) => void
}

const needsNoValue = new Set(['is_empty', 'not_empty'])

/** By which other answers people see a field. */
export function FieldConditions({ schema, field, changeSchema }: FieldConditionsProps) {
  const t = useText()
  const rules = schema.settings.workflow?.conditionalRules ?? []
  const own = rules.filter(({ targetFieldId }) => targetFieldId === field.id)
  const sources = formSchemaElements(schema).filter(
    ({ id, type }) => id !== field.id && !isLayoutField(type) && type !== 'REGISTRATION_NUMBER',
  )
  const store = (conditionalRules: FormConditionalRule[]) =>
    changeSchema(now => changeWorkflow(now, { conditionalRules }))
  const begin = () =>
    store([
      ...rules,
      { targetFieldId: field.id, sourceFieldId: sources.at(0)!.id, operator: 'not_empty', value: '', action: 'show' },
    ])
  if (!sources.length) return null
  return (
    <section className="grid gap-sm">
      {own.map((rule, at) => (
        <Condition
          // oxlint-disable-next-line react/no-array-index-key -- a condition is nothing but what it says, which changes
          key={at}
          rule={rule}
          sources={sources}
          onChange={next => store(rules.map(each => (each === rule ? next : each)))}
          onRemove={() => store(rules.filter(each => each !== rule))}
        />
      ))}
      <Button type="button" variant="outline" size="sm" className="justify-self-start" onClick={begin}>
        <RiridaPlus size={16} aria-hidden /> {t('Add a condition')}
      </Button>
    </section>
  )
}

interface ConditionProps {
  rule: FormConditionalRule
  sources: FormElement[]
  onChange: (rule: FormConditionalRule) => void
  onRemove: () => void
}

function Condition({ rule, sources, onChange, onRemove }: ConditionProps) {
  const t = useText()
  const { sourceFieldId, operator = 'equals', value = '', action = 'show' } = rule
  const source = sources.find(({ id }) => id === sourceFieldId)
  const options = source && hasOptions(source.type) ? (source.options ?? []).filter(Boolean) : undefined
  const isGone = !!value && !!options && !options.includes(value)
  const change = (part: Partial<FormConditionalRule>) => onChange({ ...rule, ...part })
  return (
    <div className="builder-condition">
      <Select value={action} onValueChange={action => change({ action: action as 'show' | 'hide' })}>
        <SelectTrigger aria-label={t('Condition')}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="show">{t('Show when')}</SelectItem>
          <SelectItem value="hide">{t('Hide when')}</SelectItem>
        </SelectContent>
      </Select>
      <ChoiceField
        label={t('Answer to')}
        value={sourceFieldId}
        onChange={sourceFieldId => change({ sourceFieldId, value: '' })}
        options={sources.map(({ id, label }) => [id, label] as const)}
      />
      <ChoiceField
        label={t('Comparison')}
        value={operator}
        onChange={operator => change({ operator })}
        options={[
          ['equals', t('is')],
          ['not_equals', t('is not')],
          ['contains', t('contains')],
          ['not_contains', t('does not contain')],
          ['not_empty', t('is answered')],
          ['is_empty', t('is not answered')],
          ['greater_than', t('is more than')],
          ['less_than', t('is less than')],
        ]}
      />
      {!needsNoValue.has(operator) &&
        (options ? (
          <ChoiceField
            label={t('Value')}
            value={value}
            onChange={value => change({ value })}
            hint={isGone ? t('This option is gone. Choose another one.') : undefined}
            options={[...options, ...(isGone ? [value] : [])].map(option => [option, option] as const)}
          />
        ) : (
          <FormField label={t('Value')}>
            <Input value={value} onChange={({ target }) => change({ value: target.value })} />
          </FormField>
        ))}
      <Button type="button" variant="link" onClick={onRemove}>
        {t('Remove condition')}
      </Button>
    </div>
  )
}
