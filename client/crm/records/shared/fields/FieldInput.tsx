import type { ReactNode } from 'react'
import { useHeldCurrency } from '#client/automations/shared/conditions/useHeldCurrency.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { localCurrency } from '#client/core/text/localCurrency.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { OptionsField } from '#client/crm/properties/shared/OptionsField.tsx'
import { PlaceField } from '#client/crm/properties/shared/PlaceField.tsx'
import { PriceField } from '#client/crm/properties/shared/PriceField.tsx'
import { ReferenceField } from '#client/crm/properties/shared/ReferenceField.tsx'
import { AmountField } from '#client/crm/records/shared/fields/AmountField.tsx'
import { ContactFields } from '#client/crm/records/shared/fields/ContactFields.tsx'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import { CrmDay } from '#client/crm/records/shared/fields/CrmDay.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { StageField } from '#client/crm/records/shared/fields/StageField.tsx'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { isDecimal, toDecimal } from '#common/core/decimals.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { factPrefix } from '#common/crm/automations/fieldFacts.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'
import type {
  ProductImage,
  PropertyMoney,
  PropertyPlace,
  PropertyReference,
} from '#common/crm/properties/propertyTypes.ts'
import { type CrmField, fieldTitle, type FieldType, mostLetters } from '#common/crm/records/fields.ts'

const ProductImageField = lazyPage(() => import('#client/crm/properties/shared/ProductImageField.tsx'), 'ProductImage')

interface FieldInputProps<Values extends object> {
  field: CrmField
  /** All that stands in the form, each under the name of its field. What is not filled in is an empty text. */
  values: Values
  onChange: (changes: Partial<Values>) => void
  /** What it is called that stands there, where that is something else in the workspace. */
  named?: string
}

/** Asks for what a field of a customer or a record holds, under its title. What belongs to it is asked for too, as the currency of an amount. */
export function FieldInput<Values extends object>({ field, values, onChange, named }: FieldInputProps<Values>) {
  const { language } = useLanguage()
  const Control = controls[field.type] as (props: ControlProps<unknown>) => ReactNode
  const control = (
    <Control
      field={field}
      label={fieldTitle(field, language)}
      value={values[field.name as keyof Values]}
      onChange={value => onChange({ [field.name]: value } as object)}
      currency={'currency' in values ? String(values.currency) : ''}
      onCurrency={currency => onChange({ currency } as object)}
      named={named}
    />
  )
  return field.isLocked ? (
    <fieldset disabled className="contents">
      {control}
    </fieldset>
  ) : (
    control
  )
}

interface ControlProps<Value = string> {
  field: CrmField
  label: string
  value: Value
  onChange: (value: Value) => void
  currency: string
  onCurrency: (currency: string) => void
  named?: string
}

/** What forms hold for these. For all others it is a text. */
interface Values {
  number: number | ''
  flag: boolean | ''
  contacts: TypedContact[]
  choices: string[] | ''
  price: PropertyMoney | '' | null
  place: Partial<PropertyPlace> | '' | null
  reference: PropertyReference | '' | null
  image: Partial<ProductImage> | '' | null
}
const controls: {
  [Type in FieldType]: (props: ControlProps<Type extends keyof Values ? Values[Type] : string>) => ReactNode
} = {
  text: TextControl,
  textarea: TextControl,
  word: ChoiceControl,
  number: NumberControl,
  // All amounts of a record are in its one currency.
  money: ({ label, value, onChange, currency, onCurrency }) => (
    <AmountField label={label} amount={value} onAmount={onChange} currency={currency} onCurrency={onCurrency} />
  ),
  currency: ({ label, value, onChange }) => (
    <FormField label={label}>
      <CurrencyChoice value={value} onChange={onChange} />
    </FormField>
  ),
  day: ({ label, value, onChange }) => <CrmDay label={label} value={value} onChange={onChange} />,
  // These are noted, and nobody fills them in.
  instant: () => null,
  lifecycle: DefinitionControl,
  territory: DefinitionControl,
  flag: ({ label, value, onChange }) => (
    <Checkbox checked={!!value} onCheckedChange={onChange}>
      {label}
    </Checkbox>
  ),
  person: PersonControl,
  team: ChoiceControl,
  customer: ({ value, onChange }) => <CustomerField value={value} onChange={onChange} />,
  pipeline: ChoiceControl,
  stage: ({ label, value, onChange }) => <StageField label={label} value={value} onChange={onChange} />,
  queue: ChoiceControl,
  contacts: ({ value, onChange }) => <ContactFields contacts={value} onChange={onChange} />,
  email: TextControl,
  phone: TextControl,
  website: TextControl,
  choice: ChoiceControl,
  choices: ({ field, ...props }) => <OptionsField {...props} options={field.options ?? []} />,
  price: PriceControl,
  place: PlaceField,
  reference: ({ field, ...props }) => <ReferenceField {...props} type={field.own!.schema.type} />,
  image: ({ label, value, onChange }) => <ProductImageField label={label} value={value} onChange={onChange} />,
  formula: () => null,
}

const inputs: { [Type in FieldType]?: object } = {
  email: { type: 'email', dir: 'ltr' },
  phone: { type: 'tel', dir: 'ltr' },
  website: { type: 'url', dir: 'ltr' },
}

function PriceControl({ field, label, value, onChange, currency }: ControlProps<Values['price']>) {
  const { language } = useLanguage()
  const isNew = !currency && !value
  const held = useHeldCurrency(isNew && !!field.own && factPrefix(field.own.schema.target) + field.name)
  const usual = useUsualCurrency(isNew, localCurrency(language))
  return <PriceField label={label} value={value} onChange={onChange} usual={currency || held || usual} />
}

function TextControl({ field, label, value, onChange }: ControlProps) {
  const { language } = useLanguage()
  const isLong = field.type === 'textarea'
  const props = {
    dir: 'auto',
    ...inputs[field.type],
    maxLength: mostLetters(field),
    placeholder: field.example && pickLanguageText(language, ...field.example),
    value,
  }
  return (
    <FormField label={label}>
      {isLong ? (
        <Textarea rows={3} {...props} onChange={event => onChange(event.target.value)} />
      ) : (
        <Input {...props} onChange={event => onChange(event.target.value)} />
      )}
    </FormField>
  )
}

/** Radix knows no item without a value. */
const NONE = '*'

function ChoiceControl({ field, label, value, onChange }: ControlProps) {
  const t = useText()
  const { optionsOf, textOf } = useFieldWords()
  const options = [...optionsOf(field)]
  // It may stand in a queue that was archived since.
  if (value && !options.some(([each]) => each === value))
    options.push([value, field.own ? t('Former option: {0}', value) : textOf(field, value)])
  const isOptional = !field.uses.includes('required') && !field.begins
  return (
    <ChoiceField
      label={label}
      value={value || (isOptional ? NONE : '')}
      options={isOptional ? [[NONE, '—'], ...options] : options}
      onChange={next => onChange(next === NONE ? '' : next)}
    />
  )
}

/** `options`: the ids of those that can be chosen right now, if that is not every one. */
function DefinitionControl({ field: { type, options }, label, value, onChange }: ControlProps) {
  const { optionsWith } = useCustomerDefinitions(type === 'territory' ? 'CrmTerritory' : 'CrmLifecycleStage')
  const offered = optionsWith(value).filter(([id]) => id === value || (options?.includes(id) ?? true))
  return (
    <ChoiceField
      label={label}
      value={value || NONE}
      options={[[NONE, '—'], ...offered]}
      onChange={next => onChange(next === NONE ? '' : next)}
    />
  )
}

function NumberControl({ field: { range = [] }, label, value, onChange }: ControlProps<number | ''>) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const [least = -Infinity, most = Infinity] = range
  const { isWrong, field } = useTypedDecimal({
    value: value === '' ? '' : toDecimal(value),
    isPercent: true, // it may be a rate
    isFit: text => isDecimal(text) && Number(text) >= least && Number(text) <= most,
    onChange: next => next !== undefined && onChange(next && Number(next)),
  })
  const [from, to] = [least, most].map(bound => (Number.isFinite(bound) ? decimal(toDecimal(bound)) : '…'))
  const error = range.some(bound => bound !== undefined)
    ? t('Write a number from {0} to {1}.', from!, to!)
    : t('Write a number.')
  return (
    <FormField label={label} error={isWrong ? error : undefined}>
      <Input {...field} />
    </FormField>
  )
}

function PersonControl({ label, value, onChange }: ControlProps) {
  const { people, isLoading } = useCrmPeople()
  return (
    <FormField label={label}>
      <PeopleMultiPicker
        selectionMode="single"
        fitTrigger
        members={people}
        loading={isLoading}
        selectedEmails={value ? [value] : []}
        ariaLabel={label}
        onToggle={(email, isSelected) => onChange(isSelected ? email : '')}
        onClear={() => onChange('')}
      />
    </FormField>
  )
}
