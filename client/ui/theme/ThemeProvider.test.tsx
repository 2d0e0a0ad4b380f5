import { readFileSync } from 'node:fs'
import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { workspaceColorSchemes } from '#client/ui/theme/colorSchemes.ts'
import { ThemeProvider, useTheme } from '#client/ui/theme/ThemeProvider.tsx'
import type { Account, Preferences } from '#common/account/session.ts'

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

type Send = (preferences: Partial<Preferences>) => Promise<void>
const root = document.documentElement

/** A page whose theme the test can change. `send` stands for the server. */
function open(user: Partial<Account> | null, send = vi.fn<Send>(async () => {})) {
  let theme!: ReturnType<typeof useTheme>
  const Page = () => {
    theme = useTheme()
    return null
  }
  const page = (person: Partial<Account> | null) => (
    <AuthContext value={{ user: person, isLoadingAuth: false } as Auth}>
      <ThemeProvider updatePreferences={send}>
        <Page />
      </ThemeProvider>
    </AuthContext>
  )
  const { rerender } = render(page(user))
  return {
    send,
    signIn: (person: Partial<Account> | null) => rerender(page(person)),
    change: (work: (current: typeof theme) => void) => act(() => work(theme)),
    wait: (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms)),
    theme: () => theme,
  }
}

test('what a person chooses stands on the page and on the device, and goes to nobody while they are signed out', async () => {
  const { change, wait, send, theme } = open(null)
  change(current => current.setThemeMode('dark'))
  change(current => current.setColorScheme(' Blue '))
  change(current => current.setColorScheme('purple'))
  change(current => current.setFontScale('largest'))
  expect(root.className).toBe('dark')
  expect(root.dataset).toMatchObject({ themeMode: 'dark', resolvedTheme: 'dark', fontScale: 'largest' })
  expect(root.style.getPropertyValue('--rd-primary')).toBe('#60A5FA')
  expect(root.style.getPropertyValue('--rd-scale-delta')).toBe('7px')
  expect(root.style.getPropertyValue('--rd-scaled-heading')).toBe('22px') // grows by 4 px at most
  expect(localStorage.getItem('theme-mode')).toBe('dark')
  change(current => current.toggleTheme())
  expect(root.className).toBe('')
  await wait(1000)
  expect(send).not.toHaveBeenCalled()
  expect(theme().preferenceSaveState).toBe('saved')
})

test('a person who signs in gets their own look, which is saved once, however fast they then change it', async () => {
  localStorage.setItem('app-color-scheme', 'teal')
  localStorage.setItem('app-font-scale', 'large')
  const { signIn, change, wait, send, theme } = open(null)
  expect(theme()).toMatchObject({ colorScheme: 'teal', fontScale: 'large' })
  // The account decides, also with a scheme that is gone. Where it says nothing, the device does.
  signIn({ id: 'ada', theme_mode: 'dark', color_scheme: 'mauve' })
  expect(theme()).toMatchObject({ themeMode: 'dark', colorScheme: 'ririda', fontScale: 'large' })
  for (const scheme of ['pink', 'blue', 'emerald']) {
    await wait(50)
    change(current => current.setColorScheme(scheme))
  }
  expect(theme().preferenceSaveState).toBe('saving')
  await wait(180)
  expect(send.mock.calls).toEqual([
    [{ theme_mode: 'dark', theme: 'dark', font_size: 'large', color_scheme: 'emerald', unread_chip_color: 'default' }],
  ])
  expect(theme().preferenceSaveState).toBe('saved')
})

test('the mode that a device happens to show becomes no choice of whoever signs in there', async () => {
  localStorage.setItem('theme-mode', 'dark') // from whoever was here before
  const first = open({ id: 'ada' })
  expect(first.theme().themeMode).toBe('dark')
  await first.wait(180)
  expect(first.send.mock.lastCall?.[0]).not.toHaveProperty('theme_mode')
  localStorage.setItem('theme-mode', 'light')
  const later = open({ id: 'ada' })
  expect(later.theme().themeMode).toBe('light')
  later.change(current => current.setThemeMode('system'))
  await later.wait(180)
  expect(later.send.mock.lastCall?.[0]).toMatchObject({ theme_mode: 'system' })
})

test('what the account holds already is not sent again', async () => {
  const look = { theme_mode: 'dark', theme: 'dark', font_size: 'normal', unread_chip_color: 'default' }
  const { change, wait, send, theme } = open({ id: 'ada', ...look, color_scheme: 'blue' })
  await wait(180)
  expect([send.mock.calls, theme().preferenceSaveState]).toEqual([[], 'saved'])
  for (const scheme of ['pink', 'blue']) {
    change(current => current.setColorScheme(scheme))
    await wait(180)
  }
  expect(send.mock.calls.map(([{ color_scheme }]) => color_scheme)).toEqual(['pink', 'blue'])
})

test('a choice that could not be saved says so, lasts beyond a reload, and can be saved again', async () => {
  const account = { id: 'ada', color_scheme: 'ririda' }
  const send = vi.fn<Send>(async () => {}).mockRejectedValue(new Error('offline'))
  const { change, wait, theme } = open(account, send)
  change(current => current.setColorScheme('emerald'))
  await wait(180)
  expect(theme().preferenceSaveState).toBe('error')
  const later = open(account, send)
  expect(later.theme().colorScheme).toBe('emerald')
  await later.wait(180)
  send.mockResolvedValue()
  later.change(current => current.retryPreferenceSave())
  await later.wait(180)
  expect(later.theme().preferenceSaveState).toBe('saved')
  expect(open(account).theme().colorScheme).toBe('ririda') // the account decides again
})

test('a look chosen in another browser shows here too, and never in place of a newer choice of this one', async () => {
  const account = {
    id: 'ada',
    theme: 'light',
    theme_mode: 'light',
    font_size: 'normal',
    color_scheme: 'ririda',
    unread_chip_color: 'default',
  }
  const { signIn, change, wait, send, theme } = open(account)
  await wait(1000)
  signIn({ ...account, theme_mode: 'dark' })
  await wait(1000)
  expect(theme().isDark).toBe(true)
  expect(send).not.toHaveBeenCalled()

  change(current => current.setThemeMode('light'))
  signIn({ ...account, theme_mode: 'dark', font_size: 'largest' })
  await wait(1000)
  expect(theme().isDark).toBe(false)
  expect(send.mock.calls.at(-1)![0].theme_mode).toBe('light')
})

test('the style sheet has the colours of the default scheme', () => {
  const [light = '', dark = ''] = readFileSync('client/ui/theme/tokens.css', 'utf8').toUpperCase().split('.DARK {')
  for (const [sheet, mode] of [[light, 'light'] as const, [dark, 'dark'] as const]) {
    const { primary, primaryHover, primarySoft } = workspaceColorSchemes.ririda[mode]
    expect(sheet).toContain(`--RD-PRIMARY: ${primary};`)
    expect(sheet).toContain(`--RD-PRIMARY-STRONG: ${primaryHover};`)
    expect(sheet).toContain(`--RD-PRIMARY-SOFT: ${primarySoft};`)
  }
})
