/*
 * Lists the settings sections as links under three group headings, marks the open one and scrolls
 * it into view whenever openKey changes. The ref is given to the open link alone, so the effect
 * finds it once the links are drawn.
 */
import './SettingsNavigation.css'
import { useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { useText } from '#client/admin/shared/copy.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface SettingsNavigationProps {
  /** In the order of their groups. */
  sections: readonly WorkspaceSection[]
  /**
   * Without it no link is marked and nothing is scrolled.
   */
  openKey?: string
}

/** The way to each section: a column beside it, or a row above it where there is less room. */
export function SettingsNavigation({ sections, openKey }: SettingsNavigationProps) {
  const t = useText()
  const { language } = useLanguage()
  const openLink = useRef<HTMLAnchorElement>(null)
  useEffect(() => {
    // Read anew for each scroll, so a change of the system setting counts from the next one.
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
    const behavior = isCalm ? 'auto' : 'smooth'
    // Nearest keeps vertical movement to what is needed, while center brings the link to the
    // middle of a row that scrolls sideways.
    const frame = requestAnimationFrame(() =>
      openLink.current?.scrollIntoView({ block: 'nearest', inline: 'center', behavior }),
    )
    // Drops a scroll that has not run yet when another section opens or the navigation goes away.
    return () => cancelAnimationFrame(frame)
  }, [openKey])

  const titles = { general: t('General'), workspace: t('Workspace'), connections: t('Connections') }
  return (
    <nav aria-label={t('Workspace settings')} className="settings-navigation">
      {(['general', 'workspace', 'connections'] as const).map(group => {
        // The fixed list decides the order of the groups, and a group without sections gets no
        // heading. A section of any other group would not appear, so a new group has to be added
        // to the list and to titles.
        const inGroup = sections.filter(section => section.group === group)
        return (
          inGroup.length > 0 && (
            <div key={group}>
              <h2>{titles[group]}</h2>
              {inGroup.map(({ key, title, icon: Icon }) => (
                <Link
                  key={key}
                  ref={key === openKey ? openLink : undefined}
                  to={createPageUrl('WorkspaceSettings', { section: key })}
                  aria-current={key === openKey ? 'page' : undefined}
                >
                  <Icon aria-hidden />
                  {pickLanguageText(language, ...title)}
                </Link>
              ))}
            </div>
          )
        )
      })}
    </nav>
  )
}
