import { useSearchParams } from 'react-router'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { InquiryIntakeForm } from '#client/crm/inquiries/InquiryIntakeForm.tsx'
import { InquiryText } from '#client/crm/inquiries/InquiryText.tsx'
import { useAssignedInquiries } from '#client/crm/inquiries/shared/useAssignedInquiries.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { sectionOfRecord } from '#common/crm/records/records.ts'

/** What visitors of the website have written, and the platform has passed on to the person. The address can name one of them. */
export function AssignedInquiries() {
  const t = useText()
  const { instant } = useCrmFormatters()
  const { open } = useCrmPage()
  const asked = useSearchParams()[0].get('inquiry')
  const { answer, error, reload } = useAssignedInquiries()
  const opened = answer?.find(({ id }) => id === asked)
  const close = () => open({ section: 'discovery' }, { replace: true })
  return (
    <RecordBlock
      title={t('Web inquiries')}
      count={answer?.length || (answer && t('No unassigned platform inquiries.'))}
    >
      {!answer && !error && <WaitingRows className="h-row" />}
      <ErrorNotice error={error} onRetry={reload} />
      {answer && asked && !opened && (
        <Notice>{t('The inquiry that you have followed no longer waits for you.')}</Notice>
      )}
      {!!answer?.length && (
        <p className="text-muted">
          {t(
            'Choose the existing inquiry and its original customer. This creates one lead or ticket with the original source reference.',
          )}
        </p>
      )}
      {!!answer?.length && (
        <ul aria-label={t('Reviewed platform inquiries')}>
          {answer.map(inquiry => (
            <li key={inquiry.id} className="flex max-w-[72ch] flex-col items-start gap-md border-b border-grid py-lg">
              <InquiryText inquiry={inquiry} received={instant(inquiry.receivedAt)} />
              <Button variant="secondary" onClick={() => open({ section: 'discovery', inquiry: inquiry.id })}>
                {t('Make a lead or ticket')}
              </Button>
            </li>
          ))}
        </ul>
      )}
      {opened && (
        <InquiryIntakeForm
          key={opened.id}
          inquiry={opened}
          onClose={close}
          onMade={({ kind, id }) => open({ section: sectionOfRecord(kind), record: id }, { replace: true })}
        />
      )}
    </RecordBlock>
  )
}
