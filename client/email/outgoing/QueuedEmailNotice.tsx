import '#client/email/outgoing/outgoing.css'
import { type CSSProperties, useEffect, useEffectEvent, useState } from 'react'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CancelOutgoing } from '#client/email/outgoing/CancelOutgoing.tsx'
import { useText } from '#client/email/outgoing/copy.ts'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import type { QueuedEmail } from '#client/email/shared/openQueuedEmail.ts'
import { outgoingStatusLabel } from '#client/email/shared/outgoingStatusLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const sectionAddress = ({ workspace_id: workspace, connectionId: connection }: RecordOf<'OutgoingEmail'>) =>
  createPageUrl('WorkspaceEmail', { workspace, connection, section: 'OUTGOING' })

/** Says of the mail that was sent last how long it can still be taken back, and then what has become of it. */
export default function QueuedEmailNotice({ messageId, onClose }: QueuedEmail & { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { record: email } = useRecord('OutgoingEmail', messageId, { projection: 'row' })
  const isQueued = email?.state === 'QUEUED'
  const isScheduled = email?.delivery.mode === 'SCHEDULED'
  const seconds = useSecondsUntil(isQueued && !isScheduled ? email.notBefore : undefined)
  const isOver = email?.state === 'ACCEPTED' || email?.state === 'CANCELLED'
  const hasFailed = !isOver && !isQueued && email?.state !== 'SENDING'
  /** Why it still waits, though its time has come. */
  const reason = isQueued && email.code ? describeEmailError(email.code, language) : undefined
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (!isOver) return
    const timer = setTimeout(() => close(), 5000)
    return () => clearTimeout(timer)
  }, [isOver])
  if (!email) return null

  const total = (Date.parse(email.notBefore) - Date.parse(email.created_date)) / 1000 || 1
  const timeZone = email.delivery.timeZone ?? undefined
  function say() {
    if (isOver) return email!.state === 'ACCEPTED' ? t('Email sent') : t('Email cancelled')
    if (hasFailed) return <strong>{outgoingStatusLabel(email!.state, language)}</strong>
    if (!isQueued) return t('Submission has started. Open outgoing email for its current result.')
    if (reason) return <strong>{t('Email queued')}</strong>
    if (isScheduled) return t('Email scheduled')
    return seconds
      ? t('Email queued. Undo available for {0} seconds.', formatNumber(seconds, language))
      : t('Email queued')
  }
  return (
    <aside className="mail-undo" aria-live="polite">
      {seconds > 0 && (
        <b
          aria-hidden
          className="mail-seconds tabular-nums"
          style={{ '--left': `${Math.min(100, (seconds / total) * 100)}%` } as CSSProperties}
        >
          {formatNumber(seconds, language)}
        </b>
      )}
      <p>
        {say()}
        {reason && <small>{reason}</small>}
        {isQueued && isScheduled && !reason && (
          <small>
            {formatDate(email.notBefore, { dateStyle: 'medium', timeStyle: 'short', ...(timeZone && { timeZone }) })}
            {timeZone && <bdi> {timeZone}</bdi>}
          </small>
        )}
        {(hasFailed || isOver) && (
          <small>
            <bdi>{email.subject || t('No subject')}</bdi>
          </small>
        )}
      </p>
      {(seconds > 0 || isScheduled) && <CancelOutgoing email={email} onCancelled={onClose} />}
      {(hasFailed || reason) && (
        <Button variant="outline" size="sm" asChild>
          <Link to={sectionAddress(email)} onClick={onClose}>
            {t('Open outgoing')}
          </Link>
        </Button>
      )}
      <RiridaIconButton label={t('Dismiss')} onClick={onClose}>
        <CloseGlyph />
      </RiridaIconButton>
    </aside>
  )
}

/** Counts down, a second at a time. */
function useSecondsUntil(instant?: string) {
  const [now, setNow] = useState(Date.now)
  const seconds = instant ? Math.max(0, Math.ceil((Date.parse(instant) - now) / 1000)) : 0
  const isCounting = seconds > 0
  useEffect(() => {
    if (!isCounting) return
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isCounting])
  return seconds
}
