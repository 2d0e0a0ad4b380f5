import { useSyncExternalStore } from 'react'
import { languageStore } from '#client/core/text/languageStore.ts'

const { getSnapshot, subscribe, setLanguage, toggleLanguage, retryLanguageSave } = languageStore

/** The language of the interface, and how to change it: at once everywhere, and with the account. */
export const useLanguage = () => ({
  ...useSyncExternalStore(subscribe, getSnapshot),
  setLanguage,
  toggleLanguage,
  retryLanguageSave,
})
