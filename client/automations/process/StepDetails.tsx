import { AmountInput } from '#client/automations/process/AmountInput.tsx'
import { useText } from '#client/automations/process/copy.ts'
import { AutomationLocationPicker, type PlaceOption } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { PersonFields } from '#client/ui/people/personProfile.ts'
import { NEW_LIST, type ProcessStep, type StepCondition } from '#common/automations/process/processPlan.ts'
import type { Language } from '#common/core/text/language.ts'

interface StepDetailsProps {
  workspaceId: string
  step: ProcessStep
  members: readonly PersonFields[]
  lists: readonly PlaceOption[]
  language: Language
  canMakeLists: boolean
  onChange: (patch: Partial<ProcessStep>) => void
}

/** What there is to say of one step: what it is, when it is done, and by whom or where. */
export function StepDetails({ workspaceId, step, members, lists, language, canMakeLists, onChange }: StepDetailsProps) {
  const t = useText()
  const { kind, label, condition, threshold, email = '', listId = '' } = step
  const conditions: Record<StepCondition, string> = {
    always: t('Always'),
    above: t('When the amount is above'),
    at_least: t('When the amount is at least'),
    below: t('When the amount is below'),
    at_most: t('When the amount is at most'),
  }
  return (
    <div className="process-details">
      <FormField label={t('What happens')}>
        <Input dir="auto" maxLength={220} value={label} onChange={({ target }) => onChange({ label: target.value })} />
      </FormField>
      <FormField label={t('When')}>
        <Select value={condition} onValueChange={value => onChange({ condition: value as StepCondition })}>
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {Object.entries(conditions).map(([value, label]) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      {condition !== 'always' && (
        <FormField label={t('Amount')}>
          <AmountInput value={threshold ?? null} language={language} onChange={threshold => onChange({ threshold })} />
        </FormField>
      )}
      <div className="process-place">
        <span>{{ approval: t('Who approves'), form: t('Who fills it in'), task: t('Who does it') }[kind]}</span>
        <AutomationPeoplePicker
          members={members}
          value={email}
          label={t('Choose person')}
          onChange={email => onChange({ email })}
        />
      </div>
      {kind === 'task' && (
        <div className="process-place">
          <span>{t('List')}</span>
          <AutomationLocationPicker
            workspaceId={workspaceId}
            label={t('List')}
            value={listId === NEW_LIST ? '' : listId}
            selectedLabel={listId === NEW_LIST ? t('New list') : undefined}
            options={lists}
            onSelect={({ listId }) => onChange({ listId: listId ?? '' })}
          />
          {canMakeLists && (
            <Button variant="link" onClick={() => onChange({ listId: NEW_LIST })}>
              {t('In a new list')}
            </Button>
          )}
        </div>
      )}
    </div>
  )
}
