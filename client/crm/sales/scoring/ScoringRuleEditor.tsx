import '#client/crm/sales/scoring/scoring.css'
import { ConditionWords } from '#client/automations/shared/conditions/ConditionGroupEditor.tsx'
import { focusNewest } from '#client/automations/shared/conditions/focusNewest.ts'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { PersianNameField } from '#client/crm/configuration/shared/PersianNameField.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/sales/scoring/copy.ts'
import { saveScoringRule } from '#client/crm/sales/scoring/data.ts'
import { EngagementFields } from '#client/crm/sales/scoring/EngagementFields.tsx'
import { useScoringConditions } from '#client/crm/sales/scoring/useScoringConditions.ts'
import { WholeNumber } from '#client/crm/sales/scoring/WholeNumber.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { missingConditionInputs } from '#common/automations/model/conditionRules.ts'
import type { RecordOf } from '#common/core/records.ts'
import { ENGAGEMENT_RANGES, MOST_SCORING_CONDITIONS, type ScoringCondition } from '#common/crm/sales/scoring/records.ts'

interface ScoringRuleEditorProps {
  /** Missing for a new one. */
  rule?: RecordOf<'CrmScoringRule'>
  onClose: () => void
}

const newCondition = (): ScoringCondition => ({
  id: crypto.randomUUID(),
  field: 'lead.status',
  op: 'is',
  value: 'QUALIFIED',
  points: 10,
})
/** It stays the same while somebody looks at it, as long as they have not changed it. */
const firstConditions = [newCondition()]

/** What a lead gets points for, and whether the rule also says who should have it. */
export default function ScoringRuleEditor({ rule, onClose }: ScoringRuleEditorProps) {
  const t = useText()
  const offered = useScoringConditions()
  const definition = useDefinition(
    'CrmScoringRule',
    rule,
    now => ({
      labelFa: now?.labelFa ?? '',
      conditions: now?.conditions ?? firstConditions,
      engagement: now?.engagement ?? [],
      routeFromTerritory: now?.routeFromTerritory ?? false,
    }),
    'CrmScoringRuleVersion',
    { isPublished: true },
  )
  const { request, update } = definition
  const { name: _name, key: _key, ...content } = definition.fields
  const { labelFa, conditions, engagement, routeFromTerritory } = content
  const replace = (at: number, ...next: ScoringCondition[]) =>
    update('conditions', conditions.toSpliced(at, 1, ...next))
  const isWhole = conditions.every(condition => !missingConditionInputs(condition).length)
  return (
    <DefinitionDialog
      title={rule ? t('New rule version') : t('New scoring rule')}
      definition={definition}
      hasFixedKey
      canSave={isWhole}
      save={input => request.send(saveScoringRule, { ...input, ...content }, input.name)}
      onClose={onClose}
      className="rd-side-sheet scoring-editor"
    >
      <PersianNameField value={labelFa} onChange={labelFa => update('labelFa', labelFa)} />
      <fieldset>
        <legend className="rd-label">{t('Points for')}</legend>
        <div className="rule-group">
          {conditions.map((condition, at) => (
            <fieldset
              key={condition.id}
              aria-label={t('Condition {0}', at + 1)}
              className="scoring-line"
              data-condition=""
            >
              <RuleLine
                lead={at ? '' : t('If')}
                tool={
                  conditions.length > 1 && (
                    <RiridaIconButton label={t('Remove condition')} onClick={() => replace(at)}>
                      <CloseGlyph />
                    </RiridaIconButton>
                  )
                }
              >
                <ConditionWords
                  condition={condition}
                  offered={offered}
                  onChange={({ field, op, value }) => replace(at, { ...condition, field, op, value })}
                />
              </RuleLine>
              <WholeNumber
                label={t('Points')}
                value={condition.points}
                range={ENGAGEMENT_RANGES.points}
                onChange={points => replace(at, { ...condition, points })}
              />
            </fieldset>
          ))}
          {conditions.length < MOST_SCORING_CONDITIONS && (
            <RuleLine isSmall>
              <button
                type="button"
                className="automation-add"
                onClick={event => {
                  update('conditions', [...conditions, newCondition()])
                  focusNewest(event.currentTarget)
                }}
              >
                <RiridaPlus size={14} />
                {t('Add condition')}
              </button>
            </RuleLine>
          )}
        </div>
      </fieldset>
      {!isWhole && <p className="rd-hint">{t('Fill in what each condition compares with.')}</p>}
      <EngagementFields value={engagement} onChange={engagement => update('engagement', engagement)} />
      <Checkbox checked={routeFromTerritory} onCheckedChange={isOn => update('routeFromTerritory', isOn)}>
        {t('Recommend the owner from the active territory assignment; each assignment requires review.')}
      </Checkbox>
    </DefinitionDialog>
  )
}
