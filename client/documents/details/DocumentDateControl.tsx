import '#client/ui/kit/Field.css'
import '#client/ui/kit/Select.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import DateRangePicker from '#client/ui/editors/DateRangePicker.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { RiridaCalendar } from '#client/ui/icons/RiridaCalendar.ts'
import { formatDocumentDate } from '#common/documents/formatDocument.ts'

interface DocumentDateControlProps {
  startDate?: string
  dueDate: string
  label: string
  disabled?: boolean
  /** Only the due date. */
  singleDate?: boolean
  onChange: (dates: { startDate?: string; dueDate?: string }) => unknown
}

/** From when to when something lasts, or when it is due. */
export function DocumentDateControl(props: DocumentDateControlProps) {
  const { startDate = '', dueDate, label, disabled, singleDate, onChange } = props
  const { language } = useLanguage()
  const shown = singleDate || !startDate ? [dueDate] : [startDate, dueDate]
  const days = shown.map(day => formatDocumentDate(day, language)).join(' — ')
  const button = (
    <button type="button" aria-label={`${label}: ${days}`} disabled={disabled} className="rd-field rd-select-trigger">
      <RiridaCalendar size={14} />
      <span>{days}</span>
    </button>
  )
  if (singleDate)
    return (
      <DayPicker label={label} value={dueDate || null} onChange={day => onChange({ dueDate: day ?? '' })}>
        {button}
      </DayPicker>
    )
  return (
    <DateRangePicker
      field={dueDate && !startDate ? 'start_date' : 'due_date'}
      range={{ start_date: startDate || null, due_date: dueDate || null }}
      onChange={async ({ start_date, due_date }) => {
        await onChange({
          ...(start_date !== undefined && { startDate: start_date ?? '' }),
          ...(due_date !== undefined && { dueDate: due_date ?? '' }),
        })
        return true
      }}
    >
      {button}
    </DateRangePicker>
  )
}
