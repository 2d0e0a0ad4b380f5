import { useEffect, useState } from 'react'
import { useText } from '#client/account/sign-on/copy.ts'
import { phonePlatform } from '#client/core/native/shell.ts'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaProvider } from '#client/ui/icons/RiridaProvider.ts'
import { Button } from '#client/ui/kit/Button.tsx'

const emailPattern = /^[^\s@]+@[^\s@]+\.[^\s@]+$/

interface CompanySignOnProps {
  /** The address that the person has typed so far. */
  readEmail: () => string
  onWrongEmail: () => void
  onFailure: (problem: unknown) => void
  /** Leads on, before the session shows. */
  beforeCommit: () => Promise<void>
  onSignedIn?: () => void
}

/** Lets people sign in where their company knows them. Shows nothing where no company does. */
export function CompanySignOn({ readEmail, onWrongEmail, onFailure, beforeCommit, onSignedIn }: CompanySignOnProps) {
  const t = useText()
  const { language } = useLanguage()
  const { takeUp } = useAuth()
  const [isOffered, setIsOffered] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  useEffect(() => {
    authService.ssoOptions().then(
      ({ available }) => setIsOffered(available),
      () => {}, // then the password is the way in
    )
  }, [])

  async function start(identifier: string) {
    if (phonePlatform()) {
      const { nativeCompanySso } = await import('#client/account/sign-on/nativeSso.ts')
      const { mfaRequired } = await takeUp(nativeCompanySso(identifier, language), { beforeCommit })
      return mfaRequired ? undefined : onSignedIn?.()
    }
    const here = new URL(window.location.href)
    here.searchParams.delete('sso_error')
    const { authorizationUrl } = await authService.startSso({ identifier, language, return_url: here.href })
    if (!authorizationUrl) throw new Error(t('Company sign-on has failed. Please try again.'))
    window.location.assign(authorizationUrl)
    await new Promise(() => {}) // the page is on its way out
  }

  async function signOn() {
    const email = readEmail().trim()
    if (!emailPattern.test(email)) return onWrongEmail()
    setIsBusy(true)
    await start(email).catch(onFailure)
    setIsBusy(false)
  }

  if (!isOffered) return null
  return (
    <>
      <span className="auth-or">{t('or')}</span>
      <Button type="button" size="lg" variant="outline" busy={isBusy} onClick={() => void signOn()}>
        {!isBusy && <RiridaProvider size={16} />}
        {t('Company sign-on')}
      </Button>
    </>
  )
}
