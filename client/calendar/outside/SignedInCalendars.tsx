import { useState } from 'react'
import { ConnectedCalendars } from '#client/calendar/outside/ConnectedCalendars.tsx'
import { useText } from '#client/calendar/outside/copy.ts'
import { startCalendarSignIn } from '#client/calendar/outside/data.ts'
import { ProviderCard } from '#client/calendar/outside/ProviderCard.tsx'
import { useDisconnect } from '#client/calendar/outside/useDisconnect.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface SignedInCalendarsProps {
  provider: 'google' | 'outlook'
  connections: readonly RecordOf<'CalendarConnection'>[]
  /** This server is known there. Unknown while it has not answered. */
  isReady?: boolean
}

/** A provider at which people sign in to let us into their calendars. */
export function SignedInCalendars({ provider, connections, isReady }: SignedInCalendarsProps) {
  const t = useText()
  const { language } = useLanguage()
  const disconnect = useDisconnect()
  const [isLeaving, setIsLeaving] = useState(false)
  const name = provider === 'google' ? t('Google') : t('Outlook')
  const isRefused = connections.some(({ status }) => status !== 'CONNECTED')
  const isMany = provider === 'google'
  const accounts = (count: number) =>
    t(count === 1 ? '{0} connected account' : '{0} connected accounts', formatNumber(count, language))

  function statusOf() {
    if (isRefused) return t('Needs attention')
    if (connections.length)
      return t('{0} - {1}', t('Connected'), isMany ? accounts(connections.length) : t('Read and write'))
    return isReady === false ? t('OAuth setup needed') : t('{0} - {1}', t('Not connected'), t('Two-way'))
  }

  async function signIn() {
    setIsLeaving(true)
    const hasLeft = await attempt(async () => location.assign((await startCalendarSignIn({ provider })).auth_url), {
      failed: t('{0} could not be connected', name),
    })
    if (!hasLeft) setIsLeaving(false)
  }
  const label = isRefused ? t('Connect again') : connections.length ? t('Add account') : t('Connect')

  return (
    <ProviderCard
      name={name}
      status={statusOf()}
      action={
        (isMany || isRefused || !connections.length) && (
          <Button variant="secondary" size="sm" busy={isLeaving} disabled={!isReady} onClick={() => void signIn()}>
            {label}
          </Button>
        )
      }
    >
      {connections.map(connection => {
        const { id, provider_user_email, calendars } = connection
        const count = formatNumber(calendars.length, language)
        return (
          <div key={id} className="grid gap-sm">
            <header>
              <div>
                <h4>
                  <bdi>{provider_user_email}</bdi>
                </h4>
                <small>{t(calendars.length === 1 ? '{0} calendar' : '{0} calendars', count)}</small>
              </div>
              <Button variant="ghost" size="sm" onClick={() => void disconnect(connection)}>
                {isMany ? t('Remove account') : t('Disconnect')}
              </Button>
            </header>
            <ConnectedCalendars connection={connection} />
          </div>
        )
      })}
    </ProviderCard>
  )
}
