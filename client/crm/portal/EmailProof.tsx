/*
 * Proves in two steps that somebody owns the address of their account. The password starts the
 * proof and brings back a challenge token; that token and the mailed code then complete it, and
 * onDone tells the parent. One form serves both steps, and whether there is a challenge decides
 * its texts, its field and what submitting does.
 */
import { type SubmitEvent, useState } from 'react'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

/** Only the owner of an invited address may join: they enter a code that is mailed there. */
export function EmailProof({ onDone }: { onDone: () => void }) {
  const t = useText()
  const { user } = useAuth()
  const email = user?.email ?? ''
  const [challenge, setChallenge] = useState('')
  // Holds the password in the first step and the code in the second.
  const [typed, setTyped] = useState('')
  const [state, setState] = useState<{ isBusy?: boolean; problem?: unknown }>({})
  async function submit(event: SubmitEvent) {
    event.preventDefault()
    setState({ isBusy: true })
    try {
      if (challenge) {
        // The code is trimmed, since pasting often brings spaces along; the password below goes
        // out as typed. After success the form stays busy until the parent takes it away.
        await authService.verifySecurityContact({ challenge_token: challenge, code: typed.trim() })
        return onDone()
      }
      const contact = { channel: 'email', destination: email, password: typed } as const
      setChallenge((await authService.startSecurityContact(contact)).challengeToken)
      // Without this the password would stand readable in the code field, which is not a password
      // input.
      setTyped('')
      setState({})
    } catch (problem) {
      // Ends the busy state and keeps the challenge, so a mistyped code can be entered again.
      setState({ problem })
    }
  }
  return (
    <form className="portal-door" onSubmit={event => void submit(event)}>
      <h1>{t('Show that this address is yours')}</h1>
      <p className="text-muted">
        {challenge ? t('We have mailed you a code:') : t('Then you find here what you were invited to:')}{' '}
        <bdi>{email}</bdi>
      </p>
      <FormField key={challenge} label={challenge ? t('Code') : t('Password')}>
        <Input
          required
          dir="ltr"
          {...(challenge
            ? { inputMode: 'numeric', autoComplete: 'one-time-code', maxLength: 20 }
            : { type: 'password', autoComplete: 'current-password' })}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      </FormField>
      <ErrorNotice error={state.problem} />
      <Button size="lg" busy={state.isBusy} disabled={!typed}>
        {challenge ? t('Verify') : t('Mail me a code')}
      </Button>
    </form>
  )
}
