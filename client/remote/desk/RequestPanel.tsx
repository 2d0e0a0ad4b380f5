import { useState } from 'react'
import { useText } from '#client/remote/copy.ts'
import { endRemoteSession, respondToRemoteRequest } from '#client/remote/data.ts'
import { useOutcome } from '#client/remote/desk/useOutcome.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaRemote } from '#client/ui/icons/RiridaRemote.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface RequestPanelProps {
  session: RecordOf<'RemoteSession'>
  /** The person at this device. */
  email?: string
  /** It is another one now. */
  onChange?: (session: RecordOf<'RemoteSession'>) => void
  /** Leads to the screen, once both want it. Missing where that is right here. */
  onOpen?: () => void
}

/** Somebody offers their help. Whoever is asked decides, and the other sees it at once. */
export function RequestPanel({ session, email, onChange, onOpen }: RequestPanelProps) {
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const outcome = useOutcome(session)
  const { id: sessionId, status, host_email, host_name, viewer_name } = session
  const isAsked = host_email === email
  async function act(work: () => ReturnType<typeof endRemoteSession>) {
    setIsBusy(true)
    const isDone = await attempt(
      async () => {
        const answer = await work()
        onChange?.(answer.session)
      },
      { failed: t('The request was not answered') },
    )
    setIsBusy(false)
    return isDone
  }
  const respond = (accepted: boolean) => act(() => respondToRemoteRequest({ sessionId, accepted }))
  const end = () => void act(() => endRemoteSession({ sessionId }))
  return (
    <section className="flex flex-col items-start gap-md">
      <h2 className="flex items-center gap-sm type-h3">
        <RiridaRemote size={20} aria-hidden />
        {t('Remote support request')}
      </h2>
      <p>
        {isAsked
          ? t('{0} would like to help you through Remote.', viewer_name ?? '')
          : t('Request sent to {0}.', host_name)}
      </p>
      {outcome ? (
        <output>{outcome}</output>
      ) : (
        <p className="text-muted">
          {t(
            'This permission is for this session only. You choose the screen to share and can end the session at any time. Control requires a separate approval.',
          )}
        </p>
      )}
      <div className="flex flex-wrap gap-sm">
        {status === 'PENDING' && isAsked && (
          <>
            <Button disabled={isBusy} onClick={() => void respond(true).then(isDone => isDone && onOpen?.())}>
              {t('Accept and open Remote')}
            </Button>
            <Button variant="outline" disabled={isBusy} onClick={() => void respond(false)}>
              {t('Decline')}
            </Button>
          </>
        )}
        {status === 'PENDING' && !isAsked && (
          <>
            <output className="self-center">{t('Waiting for their response')}</output>
            <Button variant="outline" disabled={isBusy} onClick={end}>
              {t('Cancel request')}
            </Button>
          </>
        )}
        {status === 'ACCEPTED' && onOpen && <Button onClick={onOpen}>{t('Open this session')}</Button>}
        {status === 'ACCEPTED' && (
          <Button variant="outline" disabled={isBusy} onClick={end}>
            {t('End session')}
          </Button>
        )}
      </div>
    </section>
  )
}
