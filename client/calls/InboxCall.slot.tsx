import '#client/calls/ringing/InboxCall.css'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useText } from '#client/calls/copy.ts'
import { getCall } from '#client/calls/data.ts'
import { useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { startCall } from '#client/calls/shared/startCall.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatPlayTime } from '#client/files/shared/player/formatPlayTime.ts'
import type { Slots } from '#client/shell/shared/Slot.tsx'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPhoneMissed } from '#client/ui/icons/RiridaPhoneMissed.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import type { CallView } from '#common/calls/functions.ts'

/** A call that somebody was told of, with what became of it, and a way to call back. */
export default function InboxCall({ item, close }: Slots['InboxCall']) {
  const t = useText()
  const navigate = useNavigate()
  const { formatDate } = useDates()
  const { language } = useLanguage()
  const email = useAuth().user?.email
  const current = useCurrentCall()
  const callId = String(item.metadata?.call_id)
  const [view, setView] = useState<CallView>()
  const [problem, setProblem] = useState<unknown>()
  const [attempts, setAttempts] = useState(0)
  useEffect(() => {
    let isHere = true
    getCall({ callId }).then(
      answer => isHere && setView(answer),
      (error: unknown) => isHere && setProblem(error),
    )
    return () => void (isHere = false)
  }, [callId, attempts])
  function retry() {
    setProblem(undefined)
    setAttempts(attempts + 1)
  }
  if (problem)
    return (
      <Notice tone="danger" className="m-lg" onRetry={retry}>
        {localizeUiError(problem)}
      </Notice>
    )
  if (!view) return <ContentSkeleton />

  const { call, participants } = view
  const { scope_type: scopeType, scope_id: scopeId, is_video: isVideo, answered_at, ended_at, created_date } = call
  const own = participants.find(({ user_email }) => user_email === email)
  const caller = participants.find(({ user_email }) => user_email === call.host_email)
  const isLive = call.status !== 'ENDED'
  const wasMissed = own?.invite_status === 'MISSED'
  const Icon = wasMissed ? RiridaPhoneMissed : isVideo ? RiridaCamera : RiridaPhone
  const moment = (time: string) => formatDate(time, { dateStyle: 'medium', timeStyle: 'short' })
  const seconds = answered_at && ended_at ? (Date.parse(ended_at) - Date.parse(answered_at)) / 1000 : 0
  const place = call.member_emails ? undefined : call.scope_label
  const rows = [
    [t('Called at'), moment(created_date)],
    [t('Ended at'), ended_at && moment(ended_at)],
    [t('Duration'), own?.joined_at && seconds >= 1 && formatPlayTime(seconds, language)],
    [t('Conversation'), place],
  ].filter(([, value]) => value)

  function ring(invitees: string[]) {
    void startCall({ scopeType, scopeId, label: place ?? caller?.user_name ?? '', isVideo, invitees })
    close()
  }
  return (
    <section className="inbox-call" aria-label={t('Call details')}>
      <header>
        <Icon size={24} />
        <h2 className="type-h3">
          <bdi>{caller?.user_name ?? call.host_email}</bdi>
        </h2>
        <p className="text-muted">
          {isVideo ? t('Video call') : t('Voice call')} ·{' '}
          {isLive ? t('Call in progress') : wasMissed ? t('Missed call') : t('Call ended')}
        </p>
      </header>
      <dl>
        {rows.map(([label, value]) => (
          <div key={label as string}>
            <dt className="text-muted">{label}</dt>
            <dd>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
      </dl>
      <div className="flex flex-wrap gap-sm">
        {isLive ? (
          <Button disabled={!!current} onClick={() => ring([])}>
            {t('Join call')}
          </Button>
        ) : (
          call.host_email !== email && (
            <Button disabled={!!current} onClick={() => ring([call.host_email])}>
              {t('Call back')}
            </Button>
          )
        )}
        <Button variant="secondary" onClick={() => void navigate(item.url!)}>
          {scopeType === 'TASK' ? t('Open task') : t('Open conversation')}
        </Button>
      </div>
    </section>
  )
}
