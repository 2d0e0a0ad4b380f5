import './Notice.css'
import type { ReactNode } from 'react'
import { RiridaInfo } from '#client/ui/icons/RiridaInfo.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/kit/copy.ts'
import { AlertGlyph, CheckCircleGlyph } from '#client/ui/kit/glyphs.tsx'
import type { Tone } from '#client/ui/theme/tones.ts'

export interface NoticeProps {
  tone?: Tone
  icon?: PageIcon
  /** The way on. */
  action?: ReactNode
  /** The same where that is to try again. */
  onRetry?: () => unknown
  className?: string
  children: ReactNode
}

/** What is wrong with a part of the page, where it is wrong. Screen readers say it when it appears. */
export function Notice({
  tone = 'warning',
  icon: Icon = tone === 'success' ? CheckCircleGlyph : tone === 'neutral' ? RiridaInfo : AlertGlyph,
  action,
  onRetry,
  className,
  children,
}: NoticeProps) {
  const t = useText()
  return (
    <div
      role={tone === 'danger' ? 'alert' : 'status'}
      className={classNames('rd-notice', `rd-tone-${tone}`, className)}
    >
      <Icon aria-hidden />
      <div>{children}</div>
      {action}
      {onRetry && (
        <Button type="button" variant="link" onClick={() => void onRetry()}>
          {t('Try again')}
        </Button>
      )}
    </div>
  )
}
