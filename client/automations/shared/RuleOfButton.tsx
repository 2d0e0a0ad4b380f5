import { useText } from '#client/automations/shared/fieldButtonCopy.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { listAutomationRules } from '#common/automations/overview/functions.ts'

const { listAutomationRules: list } = callable({ listAutomationRules })
const read = () => list({ __fresh: true })

interface RuleOfButtonProps {
  value: string
  onChange: (ruleId: string) => void
}

/** Chooses the automation that a button runs, among those that the person may run by hand. */
export function RuleOfButton({ value, onChange }: RuleOfButtonProps) {
  const t = useText()
  const { answer, error } = useAnswer(read)
  const rules = answer?.items.filter(({ event }) => event === 'manual.requested') ?? []
  const isClosed = !!value && !!answer && !rules.some(({ id }) => id === value)
  return (
    <FormField
      label={t('Automation')}
      hint={
        answer && !rules.length
          ? t('There is none yet that is run by hand. Write one under Automations first.')
          : t('Whoever fills in the fields of a task can run it there.')
      }
      error={error && !answer ? localizeUiError(error) : undefined}
      className="field-form-wide"
    >
      <Select value={value} onValueChange={onChange}>
        <SelectTrigger disabled={!rules.length && !isClosed}>
          <SelectValue placeholder={t('Choose an automation')} />
        </SelectTrigger>
        <SelectContent>
          {isClosed && <SelectItem value={value}>{t('An automation of somebody else')}</SelectItem>}
          {rules.map(({ id, name }) => (
            <SelectItem key={id} value={id}>
              <bdi>{name}</bdi>
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
