import { useText } from '#client/crm/properties/copy.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { useFields, useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { ownName } from '#common/crm/properties/ownField.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

const ALWAYS = '*'

/** Whether a property shows for all, or only where another field has a certain value, such as that the customer is a company. */
export function VisibleWhenField({ form, change, ownKey }: PropertyPartProps & { ownKey: string }) {
  const t = useText()
  const { titleOf, optionsOf } = useFieldWords()
  const { target, visibleWhen } = form
  const own = useOwnFields(target)
  const ofCustomer = useFields('CUSTOMER')
  const ofDeal = useFields('DEAL')
  const given = target === 'CUSTOMER' ? ofCustomer : target === 'RECORD' ? ofDeal : own
  const fields = given.filter(({ name, type }) => (type === 'word' || type === 'choice') && name !== ownName(ownKey))
  const [condition] = flattenConditions(visibleWhen)
  const field = fields.find(({ name }) => name === condition?.field)
  const first = (field: CrmField) => optionsOf(field)[0]?.[0] ?? ''
  const set = (field: CrmField, value: string) => change({ visibleWhen: { field: field.name, op: 'is', value } })
  if (!fields.length && !condition) return null
  return (
    <div className="flex gap-sm">
      <ChoiceField
        label={t('Shown when')}
        className="min-w-0 flex-1"
        value={condition ? condition.field : ALWAYS}
        onChange={name => {
          const next = fields.find(each => each.name === name)
          if (next) set(next, first(next))
          else change({ visibleWhen: null })
        }}
        options={[[ALWAYS, t('Always')], ...fields.map(each => [each.name, titleOf(each)] as const)]}
      />
      {field && (
        <ChoiceField
          label={t('is')}
          className="min-w-0 flex-1"
          value={String(condition!.value)}
          onChange={value => set(field, value)}
          options={optionsOf(field)}
        />
      )}
    </div>
  )
}
