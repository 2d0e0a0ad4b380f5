import { createListeners } from '#client/core/createListeners.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { hasTexts, loadTexts } from '#client/core/text/builtTexts.ts'
import type { Account } from '#common/account/session.ts'
import { directionOf, type Language, languages, normalizeLanguage } from '#common/core/text/language.ts'
import type { Digits } from '#common/core/text/numbers.ts'

const LANGUAGE_STORAGE_KEY = 'language'
const LANGUAGE_USER_STORAGE_KEY = 'language:'

export interface LanguageState {
  language: Language
  /** Whether the account has the language too, so that it comes along to other devices. */
  languageSaveState: 'saved' | 'saving' | 'error'
  /** Those of the numbers in its texts, if an open page has others than the language. */
  digits?: Digits
}

const userKeyOf = (user: Pick<Account, 'id' | 'email'> | null) => (user?.id || user?.email || '').trim().toLowerCase()

/** The language that the interface speaks, on this device and for the signed-in person. */
export function createLanguageStore() {
  const listeners = createListeners()
  const stored = (userKey: string) =>
    normalizeLanguage(userKey && deviceStorage.get(LANGUAGE_USER_STORAGE_KEY + userKey), null) ??
    normalizeLanguage(deviceStorage.get(LANGUAGE_STORAGE_KEY), null)

  // A link that was written in a language opens in it. On the first visit the start page has chosen already.
  const linked = new URLSearchParams(window.location.search).get('language')
  let state: LanguageState = {
    language: normalizeLanguage(linked, null) ?? stored('') ?? normalizeLanguage(document.documentElement.lang, 'en'),
    languageSaveState: 'saved',
  }
  let chosen = state.language
  /** What an open page speaks instead. */
  let lent: Language | undefined
  let userKey = ''
  /** What the account preferred when this last looked. */
  let seen: Language | null = null
  let newestSave = 0
  let lastSave = Promise.resolve()
  let send: (language: Language) => Promise<unknown> = async () => {}

  /** Everything that people read follows this store, so it tells only of what is new. */
  function show(change: Partial<LanguageState>) {
    const { language, languageSaveState, digits } = { ...state, ...change }
    if (language === state.language && languageSaveState === state.languageSaveState && digits === state.digits) return
    state = { language, languageSaveState, digits }
    listeners.tell()
  }

  function speak(language: Language) {
    const page = document.documentElement
    // Browsers look for the direction of every element again, also if it is the same.
    if (page.lang !== language) page.lang = language
    if (page.dir !== directionOf(language)) page.dir = directionOf(language)
    show({ language })
  }

  /** Other tabs hear of each of these, and ask for the person's own one first. */
  function keepOnDevice(language: Language) {
    if (userKey) deviceStorage.set(LANGUAGE_USER_STORAGE_KEY + userKey, language)
    deviceStorage.set(LANGUAGE_STORAGE_KEY, language)
  }

  function apply(language: Language, keep = keepOnDevice) {
    chosen = language
    if (lent) keep(language)
    else begin(language, keep)
  }

  function begin(language: Language, keep: typeof keepOnDevice) {
    if (hasTexts(language)) {
      keep(language)
      return speak(language)
    }
    loadTexts(language).then(
      takeOver => {
        if (language !== (lent ?? chosen)) return
        takeOver()
        keep(language)
        speak(language)
      },
      () => {
        if (language !== (lent ?? chosen)) return
        // The next start speaks it, or a second try. Without a connection that start would not have its texts either.
        if (navigator.onLine) keep(language)
        show({ languageSaveState: 'error' })
      },
    )
  }

  /** One after the other, and of several that wait only the last. */
  function save(language: Language) {
    const number = ++newestSave
    const settle = (languageSaveState: LanguageState['languageSaveState']) => {
      if (number === newestSave) show({ languageSaveState })
    }
    settle('saving')
    const sendNewest = async () => {
      if (number === newestSave) await send(language)
    }
    lastSave = lastSave.then(sendNewest).then(
      () => settle('saved'),
      () => settle('error'),
    )
  }

  function setLanguage(value: string) {
    const language = normalizeLanguage(value, state.language)
    lent = undefined
    apply(language)
    if (userKey) save(language)
  }

  return {
    getSnapshot: () => state,
    subscribe: listeners.subscribe,

    setLanguage,
    toggleLanguage: () => setLanguage(languages[(languages.indexOf(chosen) + 1) % languages.length]!),
    retryLanguageSave: () => setLanguage(chosen),

    /** Speaks another language for as long as a page is open that somebody reads in it, or until they choose one. */
    lend(language: Language) {
      lent = language
      begin(language, () => {})
      return () => {
        if (!lent) return
        lent = undefined
        begin(chosen, () => {})
      }
    },

    /** Writes the numbers in texts with these digits for as long as a page is open. */
    lendDigits(digits: Digits) {
      show({ digits })
      return () => show({ digits: undefined })
    },

    /** What the account prefers holds on every device. An account without a preference takes over this device's. */
    enter(user: Pick<Account, 'id' | 'email' | 'language_preference'> | null) {
      const preferred = normalizeLanguage(user?.language_preference, null)
      const isNews = preferred !== seen
      seen = preferred
      if (userKeyOf(user) === userKey) {
        // Chosen in another browser, unless this one is about to say otherwise.
        if (preferred && isNews && state.languageSaveState === 'saved') apply(preferred)
        return
      }
      userKey = userKeyOf(user)
      newestSave++
      show({ languageSaveState: 'saved' })
      if (!user || !userKey) return
      const known = stored(userKey)
      apply(preferred ?? known ?? 'en')
      if (preferred || !known) return
      const own = userKey
      const take = async () => {
        if (userKey === own) await send(known)
      }
      lastSave = lastSave.then(take).catch(() => {}) // the next sign-in tries again
    },

    /** Begins to follow the other tabs, and to save choices with the account. Answers how to stop. */
    start(save: typeof send) {
      send = save
      apply(state.language)
      const follow = ({ key }: StorageEvent) => {
        if (key !== LANGUAGE_STORAGE_KEY && key !== LANGUAGE_USER_STORAGE_KEY + userKey) return
        const language = stored(userKey)
        // Two tabs that both write what they hear would take back each other's news.
        if (language) apply(language, () => {})
      }
      window.addEventListener('storage', follow)
      return () => window.removeEventListener('storage', follow)
    },
  }
}

export const languageStore = createLanguageStore()
