import { useText } from '#client/automations/editor/copy.ts'
import { CustomFieldPicker } from '#client/automations/editor/CustomFieldPicker.tsx'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { NumberWord } from '#client/automations/shared/Words.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

/** A day that is counted from another one. */
export interface RelativeDate {
  target?: string
  targetFieldKey?: string
  source?: string
  fieldKey?: string
  days?: number | string
  businessDays?: boolean
}

interface RelativeDateEditorProps {
  value: RelativeDate
  onChange: (value: RelativeDate) => void
  /** It also says which date is set. Otherwise it is only the day on which something happens. */
  hasTarget?: boolean
}

const dateTypes = ['date']
const MOST_DAYS = 3660

export function RelativeDateEditor({ value, onChange, hasTarget }: RelativeDateEditorProps) {
  const t = useText()
  const change = (patch: RelativeDate) => onChange({ ...value, ...patch })
  const dates = [
    { value: 'due_date', label: t('Due date') },
    { value: 'start_date', label: t('Start date') },
    { value: 'custom_field', label: t('Custom date field') },
  ]
  const target = value.target || 'due_date'
  const source = value.source || (hasTarget ? 'today' : 'due_date')
  const days = value.days ?? 1
  return (
    <>
      {hasTarget && (
        <>
          <AutomationChoice
            look="word"
            label={t('Date to update')}
            value={target}
            options={dates}
            onChange={target => change({ target })}
          />
          {target === 'custom_field' && (
            <CustomFieldPicker
              types={dateTypes}
              value={value.targetFieldKey ?? ''}
              onChange={targetFieldKey => change({ targetFieldKey })}
            />
          )}
        </>
      )}
      <span className="rule-join">{t('by')}</span>
      <span title={t('Use a negative number for before, zero for the same day, or a positive number for after.')}>
        <NumberWord
          label={t('Days before or after')}
          value={days}
          onChange={days =>
            change({ days: days === '' ? '' : Math.max(-MOST_DAYS, Math.min(MOST_DAYS, Math.trunc(days))) })
          }
        />
      </span>
      <span className="rule-join">{t('days from')}</span>
      <AutomationChoice
        look="word"
        label={t('Starting date')}
        value={source}
        options={[...(hasTarget ? [{ value: 'today', label: t('Today') }] : []), ...dates]}
        onChange={source => change({ source, fieldKey: '' })}
      />
      {source === 'custom_field' && (
        <CustomFieldPicker types={dateTypes} value={value.fieldKey ?? ''} onChange={fieldKey => change({ fieldKey })} />
      )}
      <Checkbox checked={!!value.businessDays} onCheckedChange={businessDays => change({ businessDays })}>
        {t('Count working days')}
      </Checkbox>
    </>
  )
}
