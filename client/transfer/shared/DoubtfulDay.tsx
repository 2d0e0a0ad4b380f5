import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/transfer/copy.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { parseImportDay } from '#common/transfer/importValues.ts'

interface DoubtfulDayProps {
  /** As it stands in the file. */
  day: string
  /** Missing until somebody has said it. */
  isDayFirst?: boolean
  onChange: (isDayFirst: boolean) => void
}

/** Asks what a day of a file is that can mean two, such as "5/4/2026". */
export function DoubtfulDay({ day, isDayFirst, onChange }: DoubtfulDayProps) {
  const t = useText()
  const { formatDate } = useDates()
  const read = (isDayFirst: boolean) => formatDate(parseImportDay(day, { timeZone: 'UTC', isDayFirst }))
  return (
    <ChoiceField
      label={t('“{0}” in the file means', day)}
      placeholder={t('Choose what it means')}
      value={isDayFirst === undefined ? '' : isDayFirst ? 'DAY' : 'MONTH'}
      onChange={next => onChange(next === 'DAY')}
      options={[
        ['DAY', read(true)],
        ['MONTH', read(false)],
      ]}
    />
  )
}
