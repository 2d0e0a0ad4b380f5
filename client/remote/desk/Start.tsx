import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/remote/copy.ts'
import { joinRemoteSession, openRemoteSession } from '#client/remote/data.ts'
import { canCapture } from '#client/remote/desk/screen.ts'
import { ownSession } from '#client/remote/ownSession.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { AppPanel } from '#client/ui/kit/AppPanel.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { CODE_LENGTH, extractCode, normalizeCode } from '#common/remote/codes.ts'

/** Nobody is there yet: one shows their screen, and the other enters the code of it. */
export function Start({ invitation }: { invitation: string }) {
  const t = useText()
  const [code, setCode] = useState(() => normalizeCode(invitation))
  const [busy, setBusy] = useState<'host' | 'viewer'>()
  const [problem, setProblem] = useState<unknown>()

  async function create() {
    setBusy('host')
    await attempt(
      async () => {
        const { session, code } = await openRemoteSession({})
        ownSession.set({ id: session.id, code })
      },
      { failed: t('No code was created') },
    )
    setBusy(undefined)
  }
  async function connect() {
    setBusy('viewer')
    setProblem(undefined)
    try {
      const { session } = await joinRemoteSession({ code })
      ownSession.set({ id: session.id })
    } catch (error) {
      setProblem(error)
    }
    setBusy(undefined)
  }
  return (
    <div className="remote-start">
      <AppPanel className="flex flex-col items-start gap-md">
        <h2 className="type-h3">{t('Show my screen')}</h2>
        <p className="text-muted">
          {canCapture()
            ? t('Get a code, and give it to whoever is to see your screen.')
            : t('This browser cannot show its screen. Use one on a computer.')}
        </p>
        <Button
          variant={invitation ? 'outline' : 'default'}
          busy={busy === 'host'}
          disabled={!canCapture()}
          onClick={() => void create()}
        >
          {t('Create a code')}
        </Button>
      </AppPanel>
      <AppPanel>
        <form
          className="flex flex-col items-start gap-md"
          onSubmit={event => {
            event.preventDefault()
            void connect()
          }}
        >
          <h2 className="type-h3">{t('See another screen')}</h2>
          <FormField
            label={t('Code with 8 digits')}
            hint={t('Whoever shows their screen gives it to you. You can paste the whole invitation.')}
            error={problem ? localizeUiError(problem) : undefined}
          >
            <Input
              dir="ltr"
              inputMode="numeric"
              autoComplete="off"
              className="remote-code-field"
              value={code}
              onChange={({ target }) => setCode(normalizeCode(target.value))}
              onPaste={event => {
                event.preventDefault()
                setCode(extractCode(event.clipboardData.getData('text')))
              }}
            />
          </FormField>
          <Button
            variant={invitation ? 'default' : 'secondary'}
            disabled={code.length < CODE_LENGTH}
            busy={busy === 'viewer'}
          >
            {t('Connect')}
          </Button>
        </form>
      </AppPanel>
      <Earlier />
    </div>
  )
}

/** With whom the person has had sessions. */
function Earlier() {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const { records } = useRecords('RemoteSession', { query: { status: 'ENDED' }, sort: '-created_date', limit: 5 })
  if (!records.length) return null
  return (
    <section className="remote-earlier">
      <h2 className="type-h3">{t('Earlier sessions')}</h2>
      <ul>
        {records.map(({ id, host_email, host_name, viewer_name, created_date }) => (
          <li key={id} className="flex justify-between gap-md">
            <span>
              {host_email === user?.email ? t('{0} saw your screen', viewer_name ?? '') : t('Screen of {0}', host_name)}
            </span>
            <span className="text-muted">{formatDate(created_date)}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
