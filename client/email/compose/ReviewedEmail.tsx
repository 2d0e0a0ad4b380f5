import { useRef, useState, useSyncExternalStore } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { AnsweredMeanwhile } from '#client/email/compose/AnsweredMeanwhile.tsx'
import { ComposeFiles } from '#client/email/compose/ComposeFiles.tsx'
import { useText } from '#client/email/compose/copy.ts'
import { queueEmail } from '#client/email/compose/data.ts'
import type { DraftKeeper } from '#client/email/compose/draftKeeper.ts'
import { Quote } from '#client/email/compose/Quote.tsx'
import { useEmailFiles } from '#client/email/compose/useEmailFiles.ts'
import { EmailReviewSummary } from '#client/email/shared/compose/EmailReviewSummary.tsx'
import { openQueuedEmail } from '#client/email/shared/openQueuedEmail.ts'
import { OriginalEmailBody } from '#client/email/shared/OriginalEmailBody.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import type { EmailReview } from '#common/email/compose/functions.ts'

interface ReviewedEmailProps {
  keeper: DraftKeeper
  review: EmailReview
  onBack: () => void
  onClose: () => void
}

/** Exactly what others will get. One tick and one press later it goes out. */
export function ReviewedEmail({ keeper, review, onBack, onClose }: ReviewedEmailProps) {
  const t = useText()
  const { id, content } = useSyncExternalStore(keeper.subscribe, keeper.getSnapshot)
  const files = useEmailFiles(keeper)
  const isSent = useRef(false)
  // Also if the answer comes when nobody waits for it any more: nothing here may be saved as a draft again.
  const request = useRequest('SEND', id, () => {
    isSent.current = true
    keeper.forget()
  })
  const [isSeen, setIsSeen] = useState(false)
  const [isSending, setIsSending] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const { subject, html, text, quote } = content

  async function send() {
    setIsSending(true)
    setProblem(undefined)
    try {
      const { reviewHash } = review
      const { id: messageId } = await request.send(queueEmail, { draftId: id, reviewHash }, subject)
      openQueuedEmail({ messageId })
      return onClose()
    } catch (error) {
      if (isSent.current) {
        toast({ title: localizeUiError(error) })
        return onClose()
      }
      setProblem(error)
    }
    setIsSending(false)
  }
  return (
    <section className="mail-reader mail-composer" aria-label={t('Review')}>
      <div className="mail-scroll">
        <header className="mail-head">
          <h2>
            <bdi>{subject.trim() || t('No subject')}</bdi>
          </h2>
        </header>
        <div className="mail-letter">
          <OriginalEmailBody html={html ?? undefined} text={text} inline={files.inline} isPlain={!html} />
          <ComposeFiles attachments={files.attached} uploads={[]} />
          {quote && <Quote quote={quote} inline={files.inline} />}
        </div>
      </div>
      {!subject.trim() && <Notice>{t('This email has no subject.')}</Notice>}
      <AnsweredMeanwhile sourceId={content.reply?.sourceId} />
      <EmailReviewSummary review={review} ack={isSeen} onAck={setIsSeen} />
      <ErrorNotice error={problem} />
      {request.open && <UnconfirmedRequest request={request.open} />}
      <footer className="mail-foot">
        <Button
          type="button"
          disabled={!isSeen || !!request.open}
          busy={isSending && !request.open}
          onClick={() => void send()}
        >
          <RiridaSend size={16} />
          {review.delivery.mode === 'SCHEDULED' ? t('Send later') : t('Send')}
        </Button>
        <Button type="button" variant="ghost" disabled={isSending} onClick={onBack}>
          {t('Keep writing')}
        </Button>
      </footer>
    </section>
  )
}
