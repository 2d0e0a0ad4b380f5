import { useState } from 'react'
import { useText } from '#client/email/setup/copy.ts'
import { startMailSignIn } from '#client/email/setup/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { MailProvider } from '#common/email/setup/functions.ts'

interface ProviderSignInOptionsProps {
  providers: readonly MailProvider[]
  kind: 'PERSONAL' | 'SHARED'
}
const names = { google: 'Google', outlook: 'Microsoft' }

/** Lets people sign in at a provider, where they let us into their mailbox without giving us a password. */
export function ProviderSignInOptions({ providers, kind }: ProviderSignInOptionsProps) {
  const t = useText()
  const [leaving, setLeaving] = useState<MailProvider>()
  async function signIn(provider: MailProvider) {
    setLeaving(provider)
    const hasLeft = await attempt(async () => location.assign((await startMailSignIn({ provider, kind })).auth_url), {
      failed: t('{0} could not be connected', names[provider]),
    })
    if (!hasLeft) setLeaving(undefined)
  }
  return (
    <div className="flex flex-wrap gap-sm">
      {providers.map(provider => (
        <Button
          key={provider}
          type="button"
          variant="outline"
          className="flex-1"
          busy={leaving === provider}
          onClick={() => void signIn(provider)}
        >
          {names[provider]}
        </Button>
      ))}
    </div>
  )
}
