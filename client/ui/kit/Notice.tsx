import './Notice.css'
import type { ReactNode } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'
import type { Tone } from '#client/ui/theme/tones.ts'

interface NoticeProps {
  tone?: Tone
  icon?: PageIcon
  /** The way on. */
  action?: ReactNode
  className?: string
  children: ReactNode
}

/** What is wrong with a part of the page, where it is wrong. Screen readers say it when it appears. */
export function Notice({ tone = 'warning', icon: Icon = AlertGlyph, action, className, children }: NoticeProps) {
  return (
    <div
      role={tone === 'danger' ? 'alert' : 'status'}
      className={classNames('rd-notice', `rd-tone-${tone}`, className)}
    >
      <Icon aria-hidden />
      <div>{children}</div>
      {action}
    </div>
  )
}
