import { useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/remote/copy.ts'
import { joinRemoteSession, openRemoteSession } from '#client/remote/data.ts'
import { ownSession } from '#client/remote/shared/ownSession.ts'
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
        <p className="text-muted">{t('Get a code, and give it to whoever is to see your screen.')}</p>
        <Button variant={invitation ? 'outline' : 'default'} busy={busy === 'host'} onClick={() => void create()}>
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
    </div>
  )
}
