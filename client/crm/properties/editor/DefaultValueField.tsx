import { useText } from '#client/crm/properties/copy.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { toField } from '#common/crm/properties/ownField.ts'
import { emptyPropertyValue } from '#common/crm/properties/propertyTypes.ts'

/** What is suggested where there was never a value. */
export function DefaultValueField({ form, change }: PropertyPartProps) {
  const t = useText()
  const { defaultValue, type } = form
  const field = {
    ...toField({ id: '', key: 'default', name: t('Default value'), version: 0, current: form }),
    title: [t('Default value'), t('Default value'), t('Default value')] as const,
  }
  const isSuggested = defaultValue !== null
  return (
    <fieldset className="grid gap-md">
      <Checkbox
        checked={isSuggested}
        onCheckedChange={isOn => change({ defaultValue: isOn ? emptyPropertyValue(type) : null })}
      >
        {t('Suggest a default value')}
      </Checkbox>
      {isSuggested && (
        <>
          <FieldInput
            field={field}
            values={{ [field.name]: defaultValue }}
            onChange={changes => change({ defaultValue: changes[field.name] ?? '' })}
          />
          <p className="rd-hint">
            {t(
              'A default is an unsaved suggestion for a new value. Existing values, explicit clears and history stay unchanged.',
            )}
          </p>
        </>
      )}
    </fieldset>
  )
}
