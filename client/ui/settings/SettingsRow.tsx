import './SettingsRow.css'
import type { ReactNode } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { AlertGlyph, CheckGlyph } from '#client/ui/kit/glyphs.tsx'

interface SettingsRowProps {
  icon: PageIcon
  title: ReactNode
  /** How it stands, in a word: "Ready". */
  status?: ReactNode
  /** The person has to do something before it works. */
  needsAttention?: boolean
  /** Small buttons. */
  actions?: ReactNode
  /** A Switch for the whole row. */
  control?: ReactNode
  /** Small lines that say more. */
  children?: ReactNode
}

/** One thing of a panel, such as a way to be reached or a device: what it is, how it stands, and what can be done. */
export function SettingsRow(props: SettingsRowProps) {
  const { icon: Icon, title, status, needsAttention, actions, control, children } = props
  const StatusGlyph = needsAttention ? AlertGlyph : CheckGlyph
  return (
    <div className="settings-row">
      <Icon aria-hidden />
      <div className="settings-row-text">
        <div className="settings-row-title">
          {title}
          {status && (
            <span className={classNames('settings-row-status', needsAttention && 'settings-row-status--attention')}>
              <StatusGlyph />
              {status}
            </span>
          )}
        </div>
        {children}
      </div>
      {actions && <div className="settings-row-actions">{actions}</div>}
      {control && <div className="settings-row-control">{control}</div>}
    </div>
  )
}
