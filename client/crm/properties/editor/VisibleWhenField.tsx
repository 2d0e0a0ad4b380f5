import { ConditionGroupEditor } from '#client/automations/shared/conditions/ConditionGroupEditor.tsx'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { useText } from '#client/crm/properties/copy.ts'
import type { PropertyForm, PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { useFieldConditions } from '#client/crm/records/shared/fields/useFieldConditions.ts'
import { flattenConditions, toGroup } from '#common/automations/model/conditionGroups.ts'
import { missingConditionInputs } from '#common/automations/model/conditionRules.ts'
import { ownName } from '#common/crm/properties/ownField.ts'

/** Whether nothing is left blank there. A blank would hide the property from everybody. */
export const isWhole = (conditions: PropertyForm['visibleWhen']) =>
  flattenConditions(conditions).every(condition => !missingConditionInputs(condition).length)

/** Whether a property shows for all, or only where other fields meet some conditions, such as that the customer is a company. */
export function VisibleWhenField({ form, change, ownKey }: PropertyPartProps & { ownKey: string }) {
  const t = useText()
  const offered = useFieldConditions(form.target)
  const fields = offered.fields.filter(({ value }) => value !== ownName(ownKey))
  const group = toGroup(form.visibleWhen)
  const isAlways = !group.conditions.length
  if (!fields.length && isAlways) return null
  return (
    <fieldset>
      <legend className="rd-label">{t('Shown when')}</legend>
      <div className="rule-group">
        {isAlways && <RuleLine isSmall>{t('Always')}</RuleLine>}
        <ConditionGroupEditor
          group={group}
          offered={{ ...offered, fields }}
          onChange={next => change({ visibleWhen: next.conditions.length ? next : null })}
        />
      </div>
      {!isWhole(form.visibleWhen) && <p className="rd-hint">{t('Fill in what each condition compares with.')}</p>}
    </fieldset>
  )
}
