import { type SubmitEvent, useState } from 'react'
import { ConnectedCalendars } from '#client/calendar/outside/ConnectedCalendars.tsx'
import { useText } from '#client/calendar/outside/copy.ts'
import { connectAppleCalendar, readCalendarLink } from '#client/calendar/outside/data.ts'
import { ProviderCard } from '#client/calendar/outside/ProviderCard.tsx'
import { useDisconnect } from '#client/calendar/outside/useDisconnect.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Apple lets us in with a password, or reads a link of ours. */
export function AppleCalendar({ connection }: { connection?: RecordOf<'CalendarConnection'> }) {
  const t = useText()
  const disconnect = useDisconnect()
  const isLink = !!connection?.capabilities.includes('subscription')
  const isRefused = !!connection && connection.status !== 'CONNECTED'

  function statusOf() {
    if (isRefused) return t('Needs attention')
    if (isLink) return t('{0} - {1}', t('Connected'), t('Apple subscription (one-way)'))
    if (connection) return t('{0} - {1} CalDAV', t('Connected'), t('Read and write'))
    return t('{0} - {1}', t('Not connected'), t('Two-way'))
  }
  const copyLink = () =>
    attempt(
      () =>
        writeClipboardText(
          readCalendarLink({ connection_id: connection!.id }).then(({ subscription_url }) => subscription_url),
        ),
      { failed: t('The link was not copied.'), done: t('Link copied') },
    )

  return (
    <ProviderCard
      name={t('Apple')}
      status={statusOf()}
      action={
        connection && (
          <>
            {isLink && (
              <Button variant="secondary" size="sm" onClick={() => void copyLink()}>
                {t('Copy subscription link')}
              </Button>
            )}
            <Button variant="ghost" size="sm" onClick={() => void disconnect(connection)}>
              {t('Disconnect')}
            </Button>
          </>
        )
      }
    >
      {connection && !isLink && <ConnectedCalendars connection={connection} />}
      {(!connection || isRefused) && <AppleKeys known={connection?.provider_user_email ?? ''} />}
      {!connection && <SubscriptionOffer />}
    </ProviderCard>
  )
}

function AppleKeys({ known }: { known: string }) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(!!known)
  const [apple_id, setAppleId] = useState(known)
  const [app_password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function connect(event: SubmitEvent) {
    event.preventDefault()
    if (!isOpen) return setIsOpen(true)
    setBusy(true)
    setProblem(undefined)
    try {
      await connectAppleCalendar({ apple_id, app_password })
      toast({ title: t('{0} is connected', t('Apple')) })
    } catch (error) {
      setProblem(error)
    }
    setBusy(false)
  }
  return (
    <form noValidate className="grid gap-sm" onSubmit={event => void connect(event)}>
      <header>
        <div>
          <h4>{t('Two-way with an Apple ID')}</h4>
          <small>{t('Needs an app-specific password, which you make at account.apple.com.')}</small>
        </div>
        {!isOpen && (
          <Button variant="secondary" size="sm">
            {t('Connect')}
          </Button>
        )}
      </header>
      {isOpen && (
        <>
          <FormField label={t('Apple ID email')}>
            <Input
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked for it
              autoFocus={!known}
              type="email"
              dir="ltr"
              autoComplete="off"
              maxLength={320}
              value={apple_id}
              onChange={({ target }) => setAppleId(target.value)}
            />
          </FormField>
          <FormField label={t('App-specific password')}>
            <Input
              type="password"
              dir="ltr"
              autoComplete="off"
              maxLength={500}
              value={app_password}
              onChange={({ target }) => setPassword(target.value)}
            />
          </FormField>
          <ErrorNotice error={problem} />
          <Button busy={busy} className="justify-self-start">
            {t('Connect')}
          </Button>
        </>
      )}
    </form>
  )
}

function SubscriptionOffer() {
  const t = useText()
  const [busy, setBusy] = useState(false)
  async function subscribe() {
    setBusy(true)
    await attempt(() => connectAppleCalendar({}), { failed: t('{0} could not be connected', t('Apple')) })
    setBusy(false)
  }
  return (
    <header>
      <div>
        <h4>{t('Subscription')}</h4>
        <small>
          {t('A secret link for your Apple calendar. It shows what you plan here, and sends nothing back.')}
        </small>
      </div>
      <Button variant="secondary" size="sm" busy={busy} onClick={() => void subscribe()}>
        {t('Make a link')}
      </Button>
    </header>
  )
}
