import { useText } from '#client/crm/records/page/copy.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What people have written about a record at more length. */
export function RecordTexts({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { description, qualification, close_reason } = record
  const texts = [
    [t('Description'), description],
    [t('Qualification'), qualification],
    [t('Close reason'), close_reason],
  ] as const
  return texts.map(
    ([title, text]) =>
      text && (
        <RecordBlock key={title} title={title}>
          <p className="whitespace-pre-wrap" dir="auto">
            {text}
          </p>
        </RecordBlock>
      ),
  )
}
