import '#client/ui/kit/SideSheet.css'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { PersianNameField } from '#client/crm/configuration/shared/PersianNameField.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { configureProperty } from '#client/crm/properties/data.ts'
import { defaultAmong } from '#client/crm/properties/editor/defaultAmong.ts'
import { DefaultValueField } from '#client/crm/properties/editor/DefaultValueField.tsx'
import { FormulaEditor } from '#client/crm/properties/editor/FormulaEditor.tsx'
import { NumericRulesFields } from '#client/crm/properties/editor/NumericRulesFields.tsx'
import { OptionsEditor } from '#client/crm/properties/editor/OptionsEditor.tsx'
import { ProductRoleFields } from '#client/crm/properties/editor/ProductRoleFields.tsx'
import { PropertyUses } from '#client/crm/properties/editor/PropertyUses.tsx'
import { isWhole, VisibleWhenField } from '#client/crm/properties/editor/VisibleWhenField.tsx'
import { getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import { FieldTypeIcon } from '#client/ui/fields/FieldTypeIcon.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { PROPERTY_TYPE_KEYS, PROPERTY_TYPES, type PropertyTypeKey } from '#common/crm/properties/propertyTypes.ts'
import type { PropertySchema, PropertyTarget } from '#common/crm/properties/records.ts'

interface PropertyEditorProps {
  /** Missing for a new one. */
  property?: RecordOf<'CrmProperty'>
  /** What has it. */
  target: PropertyTarget
  onClose: () => void
}

/** Sizes of clothes go by these, unless a workspace has others. */
const usualSizes = ['XS', 'S', 'M', 'L', 'XL', 'XXL']

/** All that a form holds: what a property does not say is null, or else the server would leave it as it was. */
const toForm = (target: PropertyTarget, now?: PropertySchema) => ({
  target,
  labelFa: now?.labelFa ?? '',
  type: now?.type ?? 'text',
  visibility: now?.visibility ?? 'SHARED',
  required: !!now?.required,
  options: now?.options ?? [],
  catalogRole: now?.catalogRole ?? (target === 'PRODUCT' ? ('ATTRIBUTE' as const) : null),
  categoryParents: now?.categoryParents ?? null,
  commercialOutput: !!now?.commercialOutput,
  numberPolicy: now?.numberPolicy ?? null,
  defaultValue: now?.defaultValue ?? null,
  formula: now?.formula ?? null,
  visibleWhen: now?.visibleWhen ?? null,
})
export type PropertyForm = ReturnType<typeof toForm>

/** What each part of the editor gets. */
export interface PropertyPartProps {
  form: PropertyForm
  change: (part: Partial<PropertyForm>) => void
}

/** What a property is called, what it holds, and who sees it. */
export default function PropertyEditor({ property, target, onClose }: PropertyEditorProps) {
  const t = useText()
  const definition = useDefinition('CrmProperty', property, now => toForm(target, now), 'CrmPropertyVersion', {
    isPublished: true,
  })
  const { request, replace: change } = definition
  const { name: _name, key, ...form } = definition.fields
  const { type, catalogRole, labelFa } = form
  const { hasOptions, hasDefault } = PROPERTY_TYPES[type]
  const options = form.options.map(option => option.trim()).filter(Boolean)
  const part = { form, change }

  function choose(type: PropertyTypeKey) {
    const isSize = type === 'tshirt_size' && !options.length
    change({ type, defaultValue: null, ...(isSize && { options: usualSizes }) })
  }
  return (
    <DefinitionDialog
      title={property ? t('Property') : t('Add property')}
      definition={definition}
      hasFixedKey
      canSave={(!hasOptions || options.length > 0) && isWhole(form.visibleWhen)}
      save={input =>
        request.send(
          configureProperty,
          {
            ...input,
            ...form,
            labelFa: labelFa.trim(),
            options,
            ...(hasOptions && { defaultValue: defaultAmong(options, form.defaultValue) }),
          },
          input.name,
        )
      }
      onClose={onClose}
      className="rd-side-sheet property-editor"
    >
      <PersianNameField value={labelFa} onChange={labelFa => change({ labelFa })} />
      {target === 'PRODUCT' && <ProductRoleFields {...part} isFixed={!!property?.current} />}
      {(catalogRole ?? 'ATTRIBUTE') === 'ATTRIBUTE' && (
        <FormField label={t('Type')}>
          <Select value={type} onValueChange={value => choose(value as PropertyTypeKey)}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {PROPERTY_TYPE_KEYS.map(each => (
                <SelectItem key={each} value={each}>
                  <span className="flex items-center gap-sm">
                    <FieldTypeIcon type={each} />
                    {getFieldTypeLabel(each)}
                  </span>
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      )}
      {hasOptions && <OptionsEditor {...part} />}
      {!!property?.current && (
        <PropertyUses
          property_id={property.id}
          removed={(hasOptions && definition.record?.current?.options?.filter(each => !options.includes(each))) || []}
        />
      )}
      {type === 'formula' && <FormulaEditor {...part} ownKey={key} />}
      {type === 'number' && <NumericRulesFields {...part} />}
      {hasDefault && catalogRole !== 'IMAGE' && <DefaultValueField {...part} />}
      {type !== 'formula' && (
        <Checkbox checked={form.required} onCheckedChange={required => change({ required })}>
          {t('Required: nobody clears it')}
        </Checkbox>
      )}
      <ChoiceField
        label={t('Seen by')}
        value={form.visibility}
        onChange={visibility => change({ visibility })}
        options={[
          ['SHARED', t('Everyone')],
          ['OWNER', t('The owner of the record, and admins')],
        ]}
      />
      <VisibleWhenField {...part} ownKey={key} />
      {target === 'RECORD' && form.visibility === 'SHARED' && (
        <div>
          <Checkbox checked={form.commercialOutput} onCheckedChange={commercialOutput => change({ commercialOutput })}>
            {t('Quotations can show it')}
          </Checkbox>
          <p className="rd-hint">
            {t('Each item of a quotation gets a field of this name. What a deal holds is not taken over.')}
          </p>
        </div>
      )}
      {!!property?.current && <p className="rd-hint">{t('Saved values stay as they are.')}</p>}
    </DefinitionDialog>
  )
}
