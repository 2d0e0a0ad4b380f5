/*
 * Lets people who write a scoring rule say whether events count too, and with which numbers. The
 * checkbox stands for whether the list of weights has anything in it, and each weight gets its own
 * group of fields. No state is kept here: each change goes to onChange as a new list, and the
 * caller has to give it back as value.
 */
import { useText } from '#client/crm/sales/scoring/copy.ts'
import { WholeNumber } from '#client/crm/sales/scoring/WholeNumber.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import {
  ENGAGEMENT_EVENTS,
  ENGAGEMENT_RANGES,
  type EngagementEvent,
  type EngagementWeight,
} from '#common/crm/sales/scoring/records.ts'

interface EngagementFieldsProps {
  value: EngagementWeight[]
  onChange: (value: EngagementWeight[]) => void
}

/**
 * What the checkbox starts with. Switching it off empties the list, so switching it on again
 * brings these numbers back and not those typed before.
 */
const first: EngagementWeight = { event: 'CREATED', points: 10, halfLifeDays: 30, windowDays: 90, maxEvents: 10 }

/** Whether what has happened with a lead counts too, and how soon that is over. */
export function EngagementFields({ value, onChange }: EngagementFieldsProps) {
  const t = useText()
  // The order of these keys is the order of the fields, since labelsOf reads them with
  // Object.keys.
  const labels = {
    points: t('Points'),
    halfLifeDays: t('Half-life days'),
    windowDays: t('Window days'),
    maxEvents: t('Maximum events'),
  }
  const events = { CREATED: t('Record created'), CUSTOMER_REPLY: t('Confirmed customer reply') }
  /** A lead is made once: the most that count matter only for what happens often. */
  const labelsOf = (event: EngagementEvent) =>
    (Object.keys(labels) as (keyof typeof labels)[]).filter(name => name !== 'maxEvents' || event !== 'CREATED')
  // For CREATED three fields are shown, for CUSTOMER_REPLY all four. Hiding the maximum does not
  // take it out of the weight: it stays at 10, or whatever it was, and is there again when the
  // event changes back. The event is also the React key, so choosing another one builds the group
  // anew.
  return (
    <div>
      <Checkbox checked={value.length > 0} onCheckedChange={isOn => onChange(isOn ? [first] : [])}>
        {t('Engagement score with time decay')}
      </Checkbox>
      {value.map((weight, at) => (
        <fieldset key={weight.event} className="mt-sm grid grid-cols-2 gap-md">
          <legend className="rd-label">{t('Native activity')}</legend>
          <ChoiceField
            label={t('Event')}
            value={weight.event}
            onChange={event => onChange(value.with(at, { ...weight, event }))}
            options={ENGAGEMENT_EVENTS.map(event => [event, events[event]] as const)}
          />
          {labelsOf(weight.event).map(name => (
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
