import { type ReactNode, useEffect } from 'react'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import type { Language } from '#common/core/text/language.ts'

async function saveWithAccount(language_preference: Language) {
  await authService.updatePreferences({ language_preference })
  dispatchAppEvent('ririda:profile-updated', { user: { language_preference } })
}

/** Keeps the language with the account of whoever is signed in. */
export function LanguageProvider({ children }: { children: ReactNode }) {
  const { user, isLoadingAuth } = useAuth()
  useEffect(() => languageStore.start(saveWithAccount), [])
  useEffect(() => {
    if (!isLoadingAuth) languageStore.enter(user)
  }, [user, isLoadingAuth])
  return children
}
