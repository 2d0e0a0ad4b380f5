/*
 * Shows an answer for reading: a record is taken as a place with its title, and anything else is
 * parsed as files.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { LocationField } from '#client/ui/map/LocationField.tsx'
import { isRecord } from '#common/core/isRecord.ts'
import { parseFilesValue } from '#common/fields/fieldValues.ts'
import { locationTitles } from '#common/forms/answerNames.ts'

/** Files, or a place: what people do not only read, but open. */
export default function LongAnswer({ value }: { value: unknown }) {
  const titles: Record<string, string> = locationTitles(useLanguage().language)
  if (!isRecord(value)) return <FileTiles files={parseFilesValue(value)} />
  const title = typeof value.title === 'string' ? value.title : ''
  // A title without a translation is shown as it was stored, and one that is no string counts as
  // empty.
  return (
    <div className="form-answer">
      {titles[title] ?? title}
      <LocationField readOnly value={value} onChange={() => {}} />
    </div>
  )
}
