/*
 * Draws the header and main area that surround whatever portal content is passed as children. The
 * caller holds the list of joined customers and the current choice; the frame only shows them and
 * reports a new pick through choose. Language, theme and sign-out come from hooks, so those tools
 * are there even while no name has been given yet.
 */
import type { ReactNode } from 'react'
import { useSignOut } from '#client/account/shared/useSignOut.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { textIn, useText } from '#client/crm/portal/copy.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaLogout } from '#client/ui/icons/RiridaLogout.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { RiridaSun } from '#client/ui/icons/RiridaSun.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { useSettlingWords } from '#client/ui/requests/settlingWords.ts'
import { LanguagePicker } from '#client/ui/text/LanguagePicker.tsx'
import { useTheme } from '#client/ui/theme/ThemeProvider.tsx'

interface PortalFrameProps {
  /** Of the workspace. */
  name?: string
  /**
   * The options of the select in the header: id is what goes back through choose, label is shown
   * as it stands. With one entry or none there is nothing to choose between, so the select is left
   * out.
   */
  joined: { id: string; label: string }[]
  chosen?: string
  choose: (id: string) => void
  children: ReactNode
}

/**
 * The texts are looked up each time this is called. A plain object would look them up once, when
 * the module loads, and keep those strings from then on. Being defined outside the component, it
 * is also the same function at every render.
 */
const sayOfRequests = () => ({
  unconfirmed: textIn()('Check your unconfirmed request first.'),
  check: textIn()('Check saved request'),
  cancel: textIn()('Cancel unsaved request'),
  confirmed: textIn()('Your request was saved once. Refresh your current access to view it.'),
  cancelled: textIn()('The unsaved request is cancelled.'),
})

/** Nothing of the workspace but its name, and what everybody needs everywhere. */
export function PortalFrame({ name, joined, chosen, choose, children }: PortalFrameProps) {
  const t = useText()
  const { language, setLanguage } = useLanguage()
  const { isDark, toggleTheme } = useTheme()
  const signOut = useSignOut()
  // Takes the function itself and not its result, so the lookup is left to the hook.
  useSettlingWords(sayOfRequests)
  return (
    <div className="portal">
      <header>
        {name && (
          <>
            <WorkspaceMark workspace={{ name }} />
            <b dir="auto">{name}</b>
          </>
        )}
        {joined.length > 1 && (
          <Select value={chosen} onValueChange={choose}>
            <SelectTrigger aria-label={t('Customer')} className="portal-customer">
              <SelectValue dir="auto" />
            </SelectTrigger>
            <SelectContent>
              {joined.map(({ id, label }) => (
                <SelectItem key={id} value={id}>
                  {label}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        )}
        <span className="portal-tools">
          <LanguagePicker language={language} onChange={setLanguage} />
          <RiridaIconButton label={isDark ? t('Light theme') : t('Dark theme')} onClick={() => toggleTheme()}>
            {isDark ? <RiridaSun size={16} /> : <RiridaMoon size={16} />}
          </RiridaIconButton>
          <RiridaIconButton label={t('Sign out')} onClick={() => void signOut()}>
            <RiridaLogout size={16} />
          </RiridaIconButton>
        </span>
      </header>
      <main>{children}</main>
    </div>
  )
}
