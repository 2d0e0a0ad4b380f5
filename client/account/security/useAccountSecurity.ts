import { useCallback, useEffect, useRef, useState } from 'react'
import { useText } from '#client/account/security/copy.ts'
import { isCancelled } from '#client/account/step-up/repeatAfterStepUp.ts'
import { isToReadAgain } from '#client/core/data/changes.ts'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { AccountSecurity, ListedSession } from '#common/account/session.ts'

export type SecurityArea = 'contacts' | 'two-step' | 'sessions'

/** What became of the last thing that the person did, and where they did it. */
export interface Outcome {
  area: SecurityArea
  isFailure: boolean
  text: string
}

/** What protects the signed-in person's account, and one way to change it: one thing at a time. */
export function useAccountSecurity() {
  const t = useText()
  const { language } = useLanguage()
  const accountId = useAuth().user?.id
  const [state, setState] = useState<{ security: AccountSecurity; sessions: ListedSession[] }>()
  const [loadError, setLoadError] = useState<unknown>()
  const [outcome, setOutcome] = useState<Outcome>()
  const [isBusy, setIsBusy] = useState(false)
  const newest = useRef(0)

  const reload = useCallback(() => {
    const reading = ++newest.current
    return Promise.all([authService.security(), authService.sessions()]).then(
      ([security, sessions]) => {
        if (reading !== newest.current) return
        setState({ security, sessions })
        setLoadError(undefined)
      },
      error => {
        if (reading === newest.current && !isAbortError(error)) setLoadError(error)
      },
    )
  }, [])

  useEffect(() => {
    void reload()
    // The server tells of every change to the account, also when somebody has signed out elsewhere.
    const follow = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
      if (detail.entity === 'User' && detail.id === accountId) void reload()
    }
    const connections = new AbortController()
    const { signal } = connections
    window.addEventListener('ririda:entity-changed', follow, { signal })
    window.addEventListener('ririda:realtime-connected', ({ detail }) => isToReadAgain(detail) && void reload(), {
      signal,
    })
    return () => connections.abort()
  }, [reload, accountId])

  async function runSecurityAction(area: SecurityArea, action: () => Promise<string | void>) {
    if (isBusy) return
    setIsBusy(true)
    setOutcome(undefined)
    try {
      const text = await action()
      if (text) setOutcome({ area, isFailure: false, text })
    } catch (error) {
      if (isCancelled(error)) return
      const text = requestErrorText(error, language, t('The operation failed.'))
      setOutcome({ area, isFailure: true, text })
    } finally {
      setIsBusy(false)
    }
  }

  return { state, loadError, outcome, isBusy, reload, runSecurityAction }
}
