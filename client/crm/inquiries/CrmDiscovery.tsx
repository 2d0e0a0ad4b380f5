import { useSearchParams } from 'react-router'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { InquiryIntakeForm } from '#client/crm/inquiries/InquiryIntakeForm.tsx'
import { InquiryText } from '#client/crm/inquiries/InquiryText.tsx'
import { useAssignedInquiries } from '#client/crm/inquiries/shared/useAssignedInquiries.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

/** What visitors of the website have written, and the platform has passed on to the person. The address can name one of them. */
export default function CrmDiscovery() {
  const t = useText()
  const { language } = useLanguage()
  const { instant } = useCrmFormatters()
  const { open } = useCrmPage()
  const asked = useSearchParams()[0].get('inquiry')
  const { answer, error, reload } = useAssignedInquiries()
  const isRefused = isRefusedAccess(error)
  const opened = answer?.find(({ id }) => id === asked)
  const close = () => open({ section: 'discovery' }, { replace: true })
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('discovery'))}
        description={t(
          'Choose the existing inquiry and its original customer. This creates one lead or ticket with the original source reference.',
        )}
      />
      {!answer && !isRefused && <UnreadRecords error={error as Error | null} reload={reload} />}
      {isRefused && (
        <AppEmptyState illustration={<LockedDrawing />} title={t('Web inquiries are for those who manage the CRM.')} />
      )}
      {answer && !!error && <ErrorNotice error={error} onRetry={reload} />}
      {answer && asked && !opened && (
        <Notice>{t('The inquiry that you have followed no longer waits for you.')}</Notice>
      )}
      {answer?.length === 0 && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('No unassigned platform inquiries.')}
          description={t('What visitors of the website write stands here once somebody has passed it on to you.')}
        />
      )}
      <ul aria-label={t('Reviewed platform inquiries')}>
        {answer?.map(inquiry => (
          <li key={inquiry.id} className="flex max-w-[72ch] flex-col items-start gap-md border-b border-grid py-lg">
            <InquiryText inquiry={inquiry} received={instant(inquiry.receivedAt)} />
            <Button variant="secondary" onClick={() => open({ section: 'discovery', inquiry: inquiry.id })}>
              {t('Make a lead or ticket')}
            </Button>
          </li>
        ))}
      </ul>
      {opened && (
        <InquiryIntakeForm
          key={opened.id}
          inquiry={opened}
          onClose={close}
          onMade={({ kind, id }) => open({ section: sectionOfRecord(kind), record: id }, { replace: true })}
        />
      )}
    </AppPage>
  )
}
