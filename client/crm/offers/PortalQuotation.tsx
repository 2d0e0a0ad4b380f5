import '#client/crm/offers/offers.css'
import { type SubmitEvent, useState } from 'react'
import { clearCapturedPortalQuote } from '#client/core/navigation/portalLinks.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/offers/copy.ts'
import {
  acceptPortalQuote,
  downloadPortalQuote,
  listAcceptedQuotes,
  reviewPortalQuote,
} from '#client/crm/offers/data.ts'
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
import type { PortalQuote } from '#common/crm/offers/functions.ts'

/** One version of a quotation, which the customer reads, saves and accepts. */
export default function PortalQuotation({ place, chosen, choose }: PortalSectionProps) {
  const t = useText()
  const token = useCapturedQuote()
  return (
    <article className="portal-open quote-open">
      <header>
        <RiridaIconButton label={t('Back')} onClick={() => choose()}>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
        <h1>{t('Your original quotation')}</h1>
      </header>
      {chosen !== 'offer' ? (
        <AcceptedQuotation place={place} id={chosen} />
      ) : token ? (
        <OpenQuotation key={token} place={place} token={token} onAccepted={choose} />
      ) : (
        <p>{t('Open the original quotation link from the sender to review it.')}</p>
      )}
    </article>
  )
}

function AcceptedQuotation({ place, id }: Pick<PortalSectionProps, 'place'> & { id?: string }) {
  const t = useText()
  const { answer, error, reload } = usePortalAnswer(() => listAcceptedQuotes({ ...place, __fresh: true }))
  const quote = answer?.find(each => each.id === id)
  if (quote) return <Accepted place={place} quote={quote} />
  if (answer) return <p>{t('Open the original quotation link from the sender to review it.')}</p>
  return error ? <ErrorNotice error={error} onRetry={reload} /> : <WaitingRows className="h-row" count={6} />
}

function Accepted({ place, quote }: Pick<PortalSectionProps, 'place'> & { quote: PortalQuote }) {
  const t = useText()
  return (
    <>
      <Notice tone={quote.replaced ? undefined : 'success'}>
        {t('This original quotation version was accepted once.')} <CrmTime value={quote.accepted_at} />
      </Notice>
      {quote.replaced && (
        <Notice>
          {t('A later quotation has taken its place: {0}', quote.replaced.name)} ·{' '}
          <CrmTime value={quote.replaced.accepted_at} />
        </Notice>
      )}
      <PortalQuoteReview review={quote} />
      <div className="quote-accept">
        <DownloadButton held={{ ...place, link_id: quote.id }} name={quote.file_name} />
      </div>
    </>
  )
}

function DownloadButton({ held, name }: { held: Parameters<typeof downloadPortalQuote>[0]; name: string }) {
  const t = useText()
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useProblem()
  async function download() {
    setIsSaving(true)
    setProblem(undefined)
    await downloadPortalQuote(held, name).catch(setProblem)
    setIsSaving(false)
  }
  return (
    <>
      <Button type="button" variant="secondary" busy={isSaving} onClick={() => void download()}>
        <RiridaDownload size={16} />
        {t('Download original quotation PDF')}
      </Button>
      <ErrorNotice error={problem} />
    </>
  )
}

interface OpenQuotationProps extends Pick<PortalSectionProps, 'place'> {
  token: string
  onAccepted: (id: string) => void
}

function OpenQuotation({ place, token, onAccepted }: OpenQuotationProps) {
  const t = useText()
  const held = { ...place, token }
  const { answer, error, reload } = usePortalAnswer(() => reviewPortalQuote({ ...held, __fresh: true }))
  const accepting = useRequest('PORTAL_ACCEPT', place.principal_id, undefined, place.workspace_id)
  const [isReviewed, setIsReviewed] = useReview(answer?.review)
  const [problem, setProblem] = useProblem()
  if (!answer)
    return error ? <ErrorNotice error={error} onRetry={reload} /> : <WaitingRows className="h-row" count={6} />
  if (answer.accepted_at) return <Accepted place={place} quote={answer} />
  const { id, party_name, review, file_name } = answer

  async function accept(event: SubmitEvent) {
    event.preventDefault()
    setProblem(undefined)
    try {
      await accepting.send(acceptPortalQuote, { ...held, party_name, review }, answer!.document.title)
      clearCapturedPortalQuote()
      onAccepted(id)
    } catch (problem) {
      setProblem(problem)
    }
  }
  return (
    <>
      <PortalQuoteReview review={answer} />
      <form className="quote-accept" onSubmit={event => void accept(event)}>
        <DownloadButton held={held} name={file_name} />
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
