import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { InquiryText } from '#client/crm/inquiries/InquiryText.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

/** What a visitor of the website has written, of which this lead or ticket was made. */
export default function InquiryOfRecord({ record }: RecordSectionProps) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const { answer, error, isLoading, reload } = useAnswer(() => inquiries.getInquiryOfRecord({ record_id: record.id }))
  return (
    <RecordBlock isWaiting={isLoading && !answer} title={t('Original inquiry')}>
      {isLoading && <WaitingRows className="h-row" />}
      <ErrorNotice error={error} onRetry={reload} />
      {answer && <InquiryText inquiry={answer} received={instant(answer.receivedAt)} />}
    </RecordBlock>
  )
}
