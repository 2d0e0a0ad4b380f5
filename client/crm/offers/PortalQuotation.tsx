import '#client/crm/offers/offers.css'
import { type SubmitEvent, useState } from 'react'
import { clearCapturedPortalQuote } from '#client/core/navigation/portalLinks.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/offers/copy.ts'
import { acceptPortalQuote, downloadPortalQuote, reviewPortalQuote } from '#client/crm/offers/data.ts'
import { PortalQuoteReview } from '#client/crm/offers/PortalQuoteReview.tsx'
import { useCapturedQuote } from '#client/crm/offers/useCapturedQuote.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { usePortalAnswer } from '#client/crm/portal/shared/usePortalAnswer.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { QuoteReview } from '#common/crm/offers/functions.ts'

/** One version of a quotation, which the customer reads, saves and accepts. */
export default function PortalQuotation({ place, choose }: PortalSectionProps) {
  const t = useText()
  const token = useCapturedQuote()
  const [accepted, setAccepted] = useState<QuoteReview>()
  return (
    <article className="portal-open quote-open">
      <header>
        <RiridaIconButton label={t('Back')} onClick={() => choose()}>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
        <h1>{t('Your original quotation')}</h1>
      </header>
      {accepted ? (
        <>
          <Notice tone="success">{t('This original quotation version was accepted once.')}</Notice>
          <PortalQuoteReview review={accepted} />
        </>
      ) : token ? (
        <OpenQuotation key={token} place={place} token={token} onAccepted={setAccepted} />
      ) : (
        <p>{t('Open the original quotation link from the sender to review it.')}</p>
      )}
    </article>
  )
}

interface OpenQuotationProps extends Pick<PortalSectionProps, 'place'> {
  token: string
  onAccepted: (review: QuoteReview) => void
}

function OpenQuotation({ place, token, onAccepted }: OpenQuotationProps) {
  const t = useText()
  const held = { ...place, token }
  const { answer, error, reload } = usePortalAnswer(() => reviewPortalQuote({ ...held, __fresh: true }))
  const accepting = useRequest('PORTAL_ACCEPT', place.principal_id, undefined, place.workspace_id)
  const [isReviewed, setIsReviewed] = useReview(answer?.review)
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useProblem()
  if (!answer)
    return error ? <ErrorNotice error={error} onRetry={reload} /> : <WaitingRows className="h-row" count={6} />
  const { party_name, review, file_name } = answer

  async function download() {
    setIsSaving(true)
    setProblem(undefined)
    await downloadPortalQuote(held, file_name).catch(setProblem)
    setIsSaving(false)
  }
  async function accept(event: SubmitEvent) {
    event.preventDefault()
    setProblem(undefined)
    try {
      await accepting.send(acceptPortalQuote, { ...held, party_name, review }, answer!.document.title)
      clearCapturedPortalQuote()
      onAccepted(answer!)
    } catch (problem) {
      setProblem(problem)
    }
  }
  return (
    <>
      <PortalQuoteReview review={answer} />
      <form className="quote-accept" onSubmit={event => void accept(event)}>
        <Button type="button" variant="secondary" busy={isSaving} onClick={() => void download()}>
          <RiridaDownload size={16} />
          {t('Download original quotation PDF')}
        </Button>
        <ErrorNotice error={problem} />
        <fieldset disabled={accepting.isSending || !!accepting.open} className="contents">
          <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
            {t('I reviewed the exact original terms and PDF and accept as this named party.')}
          </Checkbox>
          <Button disabled={!isReviewed} busy={accepting.isSending}>
            {t('Accept original quotation')}
          </Button>
        </fieldset>
        {accepting.open && <Notice>{t('Check your saved acceptance request before trying again.')}</Notice>}
        <p className="type-caption text-muted">
          {t('This records your acceptance as the named party; it is not a digital signature.')}
        </p>
      </form>
    </>
  )
}
