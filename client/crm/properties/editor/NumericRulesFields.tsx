import { useText } from '#client/crm/properties/copy.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { NumberPolicy } from '#common/crm/properties/records.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

const bounds = [
  { name: 'minimum', title: ['Minimum (inclusive)', 'کمینه (با خود عدد)', 'En az (dahil)'], type: 'number', uses: [] },
  {
    name: 'maximum',
    title: ['Maximum (inclusive)', 'بیشینه (با خود عدد)', 'En çok (dahil)'],
    type: 'number',
    uses: [],
  },
] as const satisfies CrmField[]

/** Which numbers fit. */
export function NumericRulesFields({ form: { numberPolicy }, change }: PropertyPartProps) {
  const t = useText()
  const set = (part: { [Name in keyof NumberPolicy]?: string | number }) => {
    const policy = Object.entries({ decimalPlaces: 4, ...numberPolicy, ...part }).filter(([, value]) => value !== '')
    change({ numberPolicy: Object.fromEntries(policy) as unknown as NumberPolicy })
  }
  return (
    <fieldset className="grid gap-md">
      <legend className="rd-label">{t('Numeric rules')}</legend>
      <Checkbox
        checked={!!numberPolicy}
        onCheckedChange={isLimited => (isLimited ? set({}) : change({ numberPolicy: null }))}
      >
        {t('Limit numeric values')}
      </Checkbox>
      {numberPolicy && (
        <>
          <ChoiceField
            label={t('Decimal places')}
            value={String(numberPolicy.decimalPlaces)}
            onChange={places => set({ decimalPlaces: Number(places) })}
            options={['0', '1', '2', '3', '4'].map(each => [each, each])}
          />
          <div className="flex gap-md">
            {bounds.map(field => (
              <div key={field.name} className="flex-1">
                <FieldInput field={field} values={{ minimum: '', maximum: '', ...numberPolicy }} onChange={set} />
              </div>
            ))}
          </div>
          <p className="rd-hint">
            {t(
              'Values are validated without rounding. A default is an unsaved suggestion for a missing value; saved values and history remain unchanged.',
            )}
          </p>
        </>
      )}
    </fieldset>
  )
}
