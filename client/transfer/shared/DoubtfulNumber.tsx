import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/transfer/copy.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { formatLocalizedNumber } from '#common/fields/localNumbers.ts'
import { parseImportNumber } from '#common/transfer/importValues.ts'

interface DoubtfulNumberProps {
  /** As it stands in the file. */
  number: string
  /** Missing until somebody has said it. */
  hasDecimalCommas?: boolean
  onChange: (hasDecimalCommas: boolean) => void
}

/** Asks what a number of a file is that can mean two, such as "12.500". */
export function DoubtfulNumber({ number, hasDecimalCommas, onChange }: DoubtfulNumberProps) {
  const t = useText()
  const { language } = useLanguage()
  const read = (hasDecimalCommas: boolean) =>
    formatLocalizedNumber(parseImportNumber(number, { hasDecimalCommas })!, language)
  return (
    <ChoiceField
      label={t('“{0}” in the file means', number)}
      placeholder={t('Choose what it means')}
      value={hasDecimalCommas === undefined ? '' : hasDecimalCommas ? 'COMMAS' : 'POINTS'}
      onChange={next => onChange(next === 'COMMAS')}
      options={[
        ['COMMAS', read(true)],
        ['POINTS', read(false)],
      ]}
    />
  )
}
