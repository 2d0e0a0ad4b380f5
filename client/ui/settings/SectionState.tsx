import { type ReactNode, useEffect } from 'react'
import { useLocation } from 'react-router'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { useText } from '#client/ui/settings/copy.ts'

interface SectionStateProps {
  /** What the section is called. */
  label: string
  isLoading: boolean
  error?: unknown
  onRetry: () => void
  children: ReactNode
}

/**
 * Shows a section once its records are there, and until then that it waits, or what has failed. An address can lead to a part of
 * it: `#workspace-calendar-schedule`.
 */
export function SectionState({ label, isLoading, error, onRetry, children }: SectionStateProps) {
  const t = useText()
  const { hash } = useLocation()
  const isReady = !error && !isLoading
  useEffect(() => {
    if (isReady && hash) document.getElementById(hash.slice(1))?.scrollIntoView()
  }, [isReady, hash])
  if (error)
    return (
      <Notice
        tone="danger"
        action={
          <Button variant="outline" onClick={onRetry}>
            <RiridaRefresh size={16} />
            {t('Retry')}
          </Button>
        }
      >
        <strong>{t('{0} did not finish loading', label)}</strong>
        <p>{localizeUiError(error) || t('Retry to view and edit these settings.')}</p>
      </Notice>
    )
  if (isLoading) return <ContentSkeleton variant="settings" compact label={t('Loading {0}', label)} />
  return children
}
