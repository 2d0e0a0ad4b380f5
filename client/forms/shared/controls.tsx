import type { ComponentType } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { FormSelect } from '#client/forms/shared/controls/FormSelect.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { RatingField } from '#client/ui/fields/RatingField.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { useEditableFormField, useFormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { FormFieldType } from '#common/forms/schema.ts'

const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
const listOf = (value: unknown) => (Array.isArray(value) ? value.filter(each => typeof each === 'string') : [])

/** What browsers know of the person, they may fill in. */
const inputs: { [Type in FormFieldType]?: { type: string; autoComplete?: string } } = {
  TEXT: { type: 'text' },
  EMAIL: { type: 'email', autoComplete: 'email' },
  PHONE: { type: 'tel', autoComplete: 'tel' },
  URL: { type: 'url', autoComplete: 'url' },
}

const TextControl = ({ field, value, onChange }: FormControlProps) => (
  <Input
    {...inputs[field.type]}
    aria-required={field.required}
    placeholder={field.placeholder}
    value={textOf(value)}
    onChange={({ target }) => onChange(target.value)}
  />
)

const LongTextControl = ({ field, value, onChange }: FormControlProps) => (
  <Textarea
    aria-required={field.required}
    placeholder={field.placeholder}
    value={textOf(value)}
    onChange={({ target }) => onChange(target.value)}
  />
)

const NumberControl = ({ field, value, onChange }: FormControlProps) => (
  <NumberFieldInput
    className="rd-field"
    label={field.label}
    placeholder={field.placeholder}
    value={typeof value === 'number' ? value : null}
    onChange={onChange}
  />
)

function RadioControl({ field, value, onChange }: FormControlProps) {
  return (
    <RadioGroup
      className="form-choices"
      value={textOf(value)}
      onValueChange={onChange}
      aria-required={field.required}
      {...useEditableFormField()}
    >
      {field.options?.map(option => (
        <Radio key={option} value={option}>
          <bdi>{option}</bdi>
        </Radio>
      ))}
    </RadioGroup>
  )
}

function CheckboxGroupControl({ field, value, onChange }: FormControlProps) {
  const chosen = listOf(value)
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- the label of the field names it
    <div role="group" className="form-choices" {...useEditableFormField()}>
      {field.options?.map(option => (
        <Checkbox
          key={option}
          checked={chosen.includes(option)}
          onCheckedChange={isChosen =>
            onChange(isChosen ? [...chosen, option] : chosen.filter(other => other !== option))
          }
        >
          <bdi>{option}</bdi>
        </Checkbox>
      ))}
    </div>
  )
}

function ChoiceControl({ field, value, onChange }: FormControlProps) {
  const t = useText()
  const { options = [], required, placeholder } = field
  return (
    <FormSelect
      aria-required={required}
      none={placeholder || t('Select...')}
      value={textOf(value)}
      onChange={onChange}
      options={[...new Set(options)].map(option => [option, option])}
    />
  )
}

function CheckboxControl({ field, value, onChange }: FormControlProps) {
  return (
    <Checkbox aria-label={field.label} checked={value === true} onCheckedChange={onChange} {...useFormField()}>
      {field.placeholder}
    </Checkbox>
  )
}

const RatingControl = ({ field, value, onChange }: FormControlProps) => (
  <RatingField label={field.label} value={Number(value) || 0} onChange={stars => onChange(stars || null)} />
)

const late = (load: () => Promise<{ default: ComponentType<FormControlProps> }>, name: string) => lazyPage(load, name)
const DateControl = late(() => import('#client/forms/shared/controls/DateControl.tsx'), 'DateControl')

/** The usual ones are there at once. Others come when a form has them, so that a plain form opens fast on any phone. */
export const controls: { [Type in FormFieldType]?: ComponentType<FormControlProps> } = {
  TEXT: TextControl,
  EMAIL: TextControl,
  PHONE: TextControl,
  URL: TextControl,
  TEXTAREA: LongTextControl,
  NUMBER: NumberControl,
  RADIO: RadioControl,
  CHECKBOX: CheckboxControl,
  CHECKBOX_GROUP: CheckboxGroupControl,
  RATING: RatingControl,
  DATE: DateControl,
  TIME: DateControl,
  RANGE: DateControl,
  DROPDOWN: ChoiceControl,
  MULTISELECT: late(() => import('#client/forms/shared/controls/SeveralControl.tsx'), 'SeveralControl'),
  MONEY: late(() => import('#client/forms/shared/controls/MoneyControl.tsx'), 'MoneyControl'),
  FILE: late(() => import('#client/forms/shared/controls/FileControl.tsx'), 'FileControl'),
  SIGNATURE: late(() => import('#client/forms/shared/controls/SignatureControl.tsx'), 'SignatureControl'),
  LOCATION: late(() => import('#client/forms/shared/controls/LocationControl.tsx'), 'LocationControl'),
  PEOPLE: late(() => import('#client/forms/shared/controls/PeopleControl.tsx'), 'PeopleControl'),
  TASK: late(() => import('#client/forms/shared/controls/TaskControl.tsx'), 'TaskControl'),
  REGISTRATION_NUMBER: late(
    () => import('#client/forms/shared/controls/RegistrationControl.tsx'),
    'RegistrationControl',
  ),
}

/** What visitors get instead. */
export const visitorControls: typeof controls = {
  FILE: late(() => import('#client/forms/shared/controls/VisitorFiles.tsx'), 'VisitorFiles'),
  MULTISELECT: props => (
    <div className="form-options">
      <CheckboxGroupControl {...props} />
    </div>
  ),
}
