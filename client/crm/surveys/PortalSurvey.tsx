import '#client/crm/surveys/surveys.css'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { useText } from '#client/crm/surveys/copy.ts'
import { answerPortalSurvey, getPortalSurvey } from '#client/crm/surveys/data.ts'
import { FillInForm } from '#client/forms/shared/FillInForm.tsx'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

/** One survey, which a customer fills in once. */
export default function PortalSurvey({ place, chosen, choose }: PortalSectionProps & { chosen: string }) {
  const t = useText()
  const asked = { ...place, survey_id: chosen }
  // Read once: it is closed as soon as the answers are there, and what somebody types stays.
  const { answer, error, reload } = useAnswer(() => getPortalSurvey({ ...asked, __fresh: true }))
  const [isSent, setIsSent] = useState(false)
  // Whoever opens the link in their mail once more, or has never heard that their answers arrived.
  const isAnswered = isSent || refusalCode(error) === 'CRM_SURVEY_ANSWERED'
  return (
    <article className="portal-open portal-survey">
      <RiridaIconButton label={t('Back')} onClick={() => choose()}>
        <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
      {isAnswered ? (
        <Notice tone="success">{t('Thank you. Your answers have arrived.')}</Notice>
      ) : answer ? (
        <FillInForm
          {...answer}
          isPublic
          send={request => answerPortalSurvey({ ...request, ...asked })}
          onSent={() => setIsSent(true)}
        />
      ) : error ? (
        <ErrorNotice error={error} onRetry={reload} />
      ) : (
        <WaitingRows className="h-row" count={5} />
      )}
    </article>
  )
}
