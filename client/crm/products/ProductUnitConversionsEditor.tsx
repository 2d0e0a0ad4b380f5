import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useText } from '#client/crm/products/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { MOST_UNIT_CONVERSIONS, type UnitConversion } from '#common/crm/products/records.ts'
import { isFactor } from '#common/crm/products/units.ts'

interface UnitFields {
  quantityDecimals: number
  unitConversions: UnitConversion[]
}

interface ProductUnitConversionsEditorProps {
  fields: UnitFields
  update: (patch: Partial<UnitFields>) => void
}

/** How finely a product is counted, and in which other units. */
export function ProductUnitConversionsEditor({ fields, update }: ProductUnitConversionsEditorProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { quantityDecimals, unitConversions: all } = fields
  const change = (at: number, patch: Partial<UnitConversion>) =>
    update({ unitConversions: all.map((each, place) => (place === at ? { ...each, ...patch } : each)) })
  return (
    <div className="grid gap-md md:col-span-2">
      <ChoiceField
        label={t('Quantity decimal places')}
        value={String(quantityDecimals)}
        onChange={places => update({ quantityDecimals: Number(places) })}
        options={[0, 1, 2, 3, 4].map(places => [
          String(places),
          places ? decimal(String(places)) : t('{0} · whole quantities only', decimal('0')),
        ])}
      />
      {all.length > 0 && (
        <p className="type-caption text-muted">
          {t(
            'Prices and document quantities use the base unit. Each factor is the exact number of base units in one alternate unit. Existing quantities and amounts are never converted or rounded.',
          )}
        </p>
      )}
      {all.map((conversion, at) => (
        <div key={at} className="flex items-end gap-sm">
          <FormField label={t('Alternate unit')} className="flex-1">
            <Input
              dir="auto"
              maxLength={40}
              value={conversion.unit}
              onChange={({ target }) => change(at, { unit: target.value })}
            />
          </FormField>
          <FactorField factor={conversion.factor} onChange={factor => change(at, { factor })} />
          <RiridaIconButton
            label={t('Remove conversion')}
            onClick={() => update({ unitConversions: all.filter((_, place) => place !== at) })}
          >
            <RiridaTrash size={16} />
          </RiridaIconButton>
        </div>
      ))}
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="justify-self-start"
        disabled={all.length >= MOST_UNIT_CONVERSIONS}
        onClick={() => update({ unitConversions: [...all, { unit: '', factor: '' }] })}
      >
        <RiridaPlus size={14} />
        {t('Add unit conversion')}
      </Button>
    </div>
  )
}

function FactorField({ factor, onChange }: { factor: string; onChange: (factor: string) => void }) {
  const t = useText()
  const { isWrong, field } = useTypedDecimal({ value: factor, isFit: isFactor, onChange: next => onChange(next ?? '') })
  return (
    <FormField label={t('Base units per alternate unit')} className="flex-1">
      <Input {...field} aria-invalid={isWrong || undefined} />
    </FormField>
  )
}
