import { useText } from '#client/crm/sales/scoring/copy.ts'
import { WholeNumber } from '#client/crm/sales/scoring/WholeNumber.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { ENGAGEMENT_RANGES, type EngagementWeight } from '#common/crm/sales/scoring/records.ts'

interface EngagementFieldsProps {
  value: EngagementWeight[]
  onChange: (value: EngagementWeight[]) => void
}

/** A lead is made once: the most that count matter only for what happens often. */
const first: EngagementWeight = { event: 'CREATED', points: 10, halfLifeDays: 30, windowDays: 90, maxEvents: 10 }

/** Whether what has happened with a lead counts too, and how soon that is over. */
export function EngagementFields({ value, onChange }: EngagementFieldsProps) {
  const t = useText()
  const labels = {
    points: t('Points'),
    halfLifeDays: t('Half-life days'),
    windowDays: t('Window days'),
  }
  return (
    <div>
      <Checkbox checked={value.length > 0} onCheckedChange={isOn => onChange(isOn ? [first] : [])}>
        {t('Engagement score with time decay')}
      </Checkbox>
      {value.map((weight, at) => (
        <fieldset key={weight.event} className="mt-sm grid grid-cols-3 gap-md">
          <legend className="rd-label">{t('Record created')}</legend>
          {(Object.keys(labels) as (keyof typeof labels)[]).map(name => (
            <FormField key={name} label={labels[name]}>
              <WholeNumber
                label={labels[name]}
                value={weight[name]}
                range={ENGAGEMENT_RANGES[name]}
                onChange={number => onChange(value.with(at, { ...weight, [name]: number }))}
              />
            </FormField>
          ))}
        </fieldset>
      ))}
    </div>
  )
}
