import { useState } from 'react'
import { useText } from '#client/email/setup/copy.ts'
import { startMailSignIn } from '#client/email/setup/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { MailProvider } from '#common/email/setup/functions.ts'

interface ProviderSignInOptionsProps {
  providers: readonly MailProvider[]
  kind: 'PERSONAL' | 'SHARED'
  /** What the button says, if not the name of the provider. It is the main one then. */
  label?: string
}
export const providerNames = { google: 'Google', outlook: 'Microsoft' }

/** Where people sign in again for a mailbox that they have connected so. */
export const providerOf = ({ provider }: Pick<RecordOf<'MailboxConnection'>, 'provider'>): MailProvider | undefined =>
  provider === 'GOOGLE_OAUTH' ? 'google' : provider === 'MICROSOFT_OAUTH' ? 'outlook' : undefined

/** Lets people sign in at a provider, where they let us into their mailbox without giving us a password. */
export function ProviderSignInOptions({ providers, kind, label }: ProviderSignInOptionsProps) {
  const t = useText()
  const [leaving, setLeaving] = useState<MailProvider>()
  async function signIn(provider: MailProvider) {
    setLeaving(provider)
    const hasLeft = await attempt(async () => location.assign((await startMailSignIn({ provider, kind })).auth_url), {
      failed: t('{0} could not be connected', providerNames[provider]),
    })
    if (!hasLeft) setLeaving(undefined)
  }
  return (
    <div className="flex flex-wrap gap-sm">
      {providers.map(provider => (
        <Button
          key={provider}
          type="button"
          variant={label ? undefined : 'outline'}
          className={label ? undefined : 'flex-1'}
          busy={leaving === provider}
          onClick={() => void signIn(provider)}
        >
          {label ?? providerNames[provider]}
        </Button>
      ))}
    </div>
  )
}
