import {
  createContext,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { authService } from '#client/core/session/authService.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import {
  applyWorkspaceColorScheme,
  type ColorSchemeKey,
  normalizeColorScheme,
  storedWorkspaceColorScheme,
  type ThemeShade,
  WORKSPACE_COLOR_SCHEME_CHOICES,
} from '#client/ui/theme/colorSchemes.ts'
import { applyFontScale, findFontScaleStep, FONT_SCALE_STEPS } from '#client/ui/theme/fontScale.ts'
import { settingKey } from '#client/ui/theme/settingKey.ts'
import { normalizeUnreadChipColor, UNREAD_CHIP_COLORS, unreadChipStyle } from '#client/ui/theme/unreadChip.ts'
import type { Account, Preferences } from '#common/account/session.ts'

declare global {
  interface WindowEventMap {
    /** The page has put on its theme; `data-resolved-theme` on the root says which. */
    'theme-changed': Event
  }
}

const THEME_MODES = ['system', 'light', 'dark'] as const
type ThemeMode = (typeof THEME_MODES)[number]

interface Appearance {
  themeMode: ThemeMode
  /** The key of a step. */
  fontScale: string
  colorScheme: ColorSchemeKey
  unreadChipColor: string
}

/** How each setting reads what was stored, whatever it was. */
const normalize: { [Setting in keyof Appearance]: (value: unknown) => Appearance[Setting] } = {
  themeMode: value => THEME_MODES.find(mode => mode === settingKey(value)) ?? 'system',
  fontScale: value => findFontScaleStep(value)?.key ?? 'normal',
  colorScheme: value => normalizeColorScheme(value),
  unreadChipColor: normalizeUnreadChipColor,
}

const storageKeys: Record<keyof Appearance, string> = {
  themeMode: 'theme-mode', // the start page reads it too, before anything is painted
  fontScale: 'app-font-scale',
  colorScheme: 'app-color-scheme',
  unreadChipColor: 'app-unread-chip-color',
}

interface ThemeProviderProps {
  /** Saves them with the account. */
  updatePreferences?: (preferences: Partial<Preferences>) => Promise<unknown>
  children: ReactNode
}

type ThemeContextValue = ReturnType<typeof useAppearance>
const ThemeContext = createContext<ThemeContextValue | null>(null)

export function useTheme() {
  const theme = use(ThemeContext)
  if (!theme) throw new Error('useTheme needs a ThemeProvider above it')
  return theme
}

/** The look that a person has chosen: on the page, on this device, and with their account. */
export function ThemeProvider({ updatePreferences = authService.updatePreferences, children }: ThemeProviderProps) {
  return <ThemeContext value={useAppearance(updatePreferences)}>{children}</ThemeContext>
}

function useAppearance(updatePreferences: NonNullable<ThemeProviderProps['updatePreferences']>) {
  const { user, isLoadingAuth } = useAuth()
  const systemIsDark = useSyncExternalStore(watchSystemTheme, () => darkQuery().matches)
  const [appearance, setAppearance] = useState(() => readAppearance())
  // Else it is what the device happens to show, and no matter of the person's account.
  const [isModeChosen, setIsModeChosen] = useState(false)
  const [owner, setOwner] = useState('')
  const [retries, setRetries] = useState(0)
  // The person may change it in another browser. What came from there is not sent back.
  const [seen, setSeen] = useState('')
  const [followed, setFollowed] = useState<Appearance>()

  // A person's own settings come with them when they sign in. When they leave, the page stays as it is.
  const identity = isLoadingAuth ? owner : settingKey(user?.id)
  const inAccount = isLoadingAuth ? seen : lookOf(user)
  if (identity !== owner || inAccount !== seen) {
    setOwner(identity)
    setSeen(inAccount)
    // A choice of this page that is still on its way is newer.
    const isOwnNewer = identity === owner && !!deviceStorage.get(unsavedKey(identity))
    if (user && identity && !isOwnNewer) {
      const next = readAppearance(user, identity)
      setAppearance(next)
      if (identity === owner) setFollowed(next)
      setIsModeChosen(!!(user.theme_mode || deviceStorage.get(ownKey('themeMode', identity))))
    }
  }

  const { themeMode, fontScale, colorScheme, unreadChipColor } = appearance
  const isDark = themeMode === 'dark' || (themeMode === 'system' && systemIsDark)
  const resolvedTheme: ThemeShade = isDark ? 'dark' : 'light'

  useLayoutEffect(() => {
    const root = document.documentElement
    root.classList.toggle('dark', resolvedTheme === 'dark')
    root.dataset.themeMode = themeMode
    root.dataset.resolvedTheme = resolvedTheme
    window.dispatchEvent(new Event('theme-changed'))
  }, [themeMode, resolvedTheme])
  useLayoutEffect(() => void applyFontScale(fontScale), [fontScale])
  useLayoutEffect(
    () => applyWorkspaceColorScheme({ mode: resolvedTheme, colorScheme, enabled: true }),
    [resolvedTheme, colorScheme],
  )
  useLayoutEffect(() => {
    const root = document.documentElement
    root.dataset.unreadChip = unreadChipColor
    for (const [part, value] of Object.entries(unreadChipStyle(unreadChipColor)))
      root.style.setProperty(`--unread-chip-${part}`, value)
  }, [unreadChipColor])

  useEffect(() => {
    for (const setting of Object.keys(storageKeys) as (keyof Appearance)[]) {
      deviceStorage.set(storageKeys[setting], appearance[setting])
      if (owner && (setting !== 'themeMode' || isModeChosen))
        deviceStorage.set(ownKey(setting, owner), appearance[setting])
    }
  }, [appearance, isModeChosen, owner])

  // What the account holds, as far as this page knows: what stands there already is not saved again.
  const known = useRef<{ owner: string; preferences: Partial<Preferences> | null }>(null)
  const preferenceSaveState = useSaving(owner, appearance, retries, async () => {
    const preferences: Partial<Preferences> = {
      ...(isModeChosen && { theme_mode: themeMode, ...(themeMode !== 'system' && { theme: themeMode }) }),
      font_size: fontScale,
      color_scheme: colorScheme,
      unread_chip_color: unreadChipColor,
    }
    const held = known.current?.owner === owner ? known.current.preferences : user
    const names = Object.keys(preferences) as (keyof Preferences)[]
    if (appearance === followed) {
      known.current = { owner, preferences }
      return
    }
    if (held && names.every(name => held[name] === preferences[name])) return
    known.current = { owner, preferences: null } // should the answer get lost, nobody knows
    await updatePreferences(preferences)
    known.current = { owner, preferences }
  })

  return useMemo(() => {
    const change = (changes: Partial<Appearance>) => {
      if (owner) deviceStorage.set(unsavedKey(owner), 'true')
      setAppearance(current => ({ ...current, ...changes }))
    }
    const setThemeMode = (mode: unknown) => {
      setIsModeChosen(true)
      change({ themeMode: normalize.themeMode(mode) })
    }
    return {
      isDark: resolvedTheme === 'dark',
      systemIsDark,
      resolvedTheme,
      themeMode,
      setThemeMode,
      themeModeOptions: THEME_MODES,
      toggleTheme: () => setThemeMode(resolvedTheme === 'dark' ? 'light' : 'dark'),
      fontScale,
      setFontScale: (key: unknown) => {
        const step = findFontScaleStep(key)
        if (step) change({ fontScale: step.key })
      },
      fontScaleOptions: FONT_SCALE_STEPS,
      colorScheme,
      setColorScheme: (key: unknown) => {
        const scheme = normalizeColorScheme(key, null)
        if (scheme) change({ colorScheme: scheme })
      },
      colorSchemeOptions: WORKSPACE_COLOR_SCHEME_CHOICES,
      unreadChipColor,
      setUnreadChipColor: (key: unknown) => change({ unreadChipColor: normalizeUnreadChipColor(key) }),
      unreadChipColorOptions: UNREAD_CHIP_COLORS,
      preferenceSaveState,
      retryPreferenceSave: () => setRetries(count => count + 1),
    }
  }, [owner, systemIsDark, resolvedTheme, themeMode, fontScale, colorScheme, unreadChipColor, preferenceSaveState])
}

/** What the account says of the look, to compare it. */
const lookOf = (user: Account | null) =>
  user ? JSON.stringify([user.theme_mode, user.font_size, user.color_scheme, user.unread_chip_color]) : ''

const darkQuery = () => matchMedia('(prefers-color-scheme: dark)')

function watchSystemTheme(onChange: () => void) {
  const query = darkQuery()
  query.addEventListener('change', onChange)
  return () => query.removeEventListener('change', onChange)
}

const ownKey = (setting: keyof Appearance, owner: string) => `${storageKeys[setting]}:${owner}`

/** Is there while the account does not know the person's last choice: a reload or a lost connection came first. */
const unsavedKey = (owner: string) => `app-appearance-unsaved:${owner}`

/** The first place that knows a setting decides it, also with a value that means nothing any more. */
function readAppearance(account: Account | null = null, owner = ''): Appearance {
  const user = deviceStorage.get(unsavedKey(owner)) ? null : account
  const onDevice = (setting: keyof Appearance) => deviceStorage.get(storageKeys[setting])
  const own = (setting: keyof Appearance) => (owner ? deviceStorage.get(ownKey(setting, owner)) : null)
  const first = (...values: unknown[]) => values.find(value => value !== undefined && value !== null && value !== '')
  return {
    themeMode: normalize.themeMode(
      first(user?.theme_mode, own('themeMode'), user?.theme_preference, onDevice('themeMode')),
    ),
    fontScale: normalize.fontScale(first(user?.font_size, own('fontScale'), onDevice('fontScale'))),
    colorScheme: normalize.colorScheme(
      first(
        user?.color_scheme,
        own('colorScheme'),
        onDevice('colorScheme'),
        account && storedWorkspaceColorScheme(getActiveWorkspaceId()),
      ),
    ),
    unreadChipColor: normalize.unreadChipColor(
      first(user?.unread_chip_color, owner ? own('unreadChipColor') : onDevice('unreadChipColor')),
    ),
  }
}

/** Saves a while after the last change, one save after the other. What a later change has overtaken is left out. */
function useSaving(owner: string, appearance: Appearance, retries: number, save: () => Promise<unknown>) {
  const request = useMemo(() => ({ owner, appearance, retries }), [owner, appearance, retries])
  const [outcome, setOutcome] = useState<{ request: object; state: 'saved' | 'error' }>()
  const lastSave = useRef(Promise.resolve())
  const saveNow = useEffectEvent(save)

  useEffect(() => {
    if (!request.owner) return
    let isOvertaken = false
    const wait = setTimeout(() => {
      lastSave.current = lastSave.current.then(async () => {
        if (isOvertaken) return
        try {
          await saveNow()
          if (!isOvertaken) deviceStorage.remove(unsavedKey(request.owner))
          setOutcome({ request, state: 'saved' })
        } catch {
          setOutcome({ request, state: 'error' })
        }
      })
    }, 180)
    return () => {
      isOvertaken = true
      clearTimeout(wait)
    }
  }, [request])

  if (!owner) return 'saved'
  return outcome?.request === request ? outcome.state : 'saving'
}
