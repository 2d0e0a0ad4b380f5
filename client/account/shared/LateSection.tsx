import { type ReactNode, Suspense, useEffect, useEffectEvent } from 'react'
import { useText } from '#client/account/shared/copy.ts'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import type { LazyPage } from '#client/core/navigation/lazyPage.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing, OfflineDrawing } from '#client/ui/kit/drawings.tsx'

interface LateSectionProps<Props extends object> {
  section: LazyPage<Props>
  props: Props
  /** What shows while its code is on its way. */
  waiting: ReactNode
}

/**
 * One of several sections of a page, whose code comes when it is opened. Where that fails, as without a connection, the others
 * stay with all that was typed in them.
 */
export function LateSection<Props extends object>({ section: Section, props, waiting }: LateSectionProps<Props>) {
  return (
    <ErrorBoundary
      name="section"
      fallback={(error, retry) => (
        <SectionTrouble
          error={error}
          retry={() => {
            void Section.preload()
            retry()
          }}
        />
      )}
    >
      <Suspense fallback={waiting}>
        <Section {...props} />
      </Suspense>
    </ErrorBoundary>
  )
}

function SectionTrouble({ error, retry }: { error: unknown; retry: () => void }) {
  const t = useText()
  const isMissing = isMissingAssetError(error)
  const whenOnline = useEffectEvent(() => isMissing && retry())
  useEffect(() => {
    const listener = () => void whenOnline()
    window.addEventListener('online', listener)
    return () => window.removeEventListener('online', listener)
  }, [])
  if (isStaleAssetError(error)) throw error // the page itself offers the newer build
  return (
    <AppEmptyState
      illustration={isMissing ? <OfflineDrawing /> : <FailedDrawing />}
      title={isMissing ? t('This part could not be loaded.') : t('This part has stopped working.')}
      description={isMissing ? t('It opens as soon as the connection is back.') : t('All else on this page goes on.')}
      action={
        <Button variant="outline" onClick={retry}>
          {t('Try again')}
        </Button>
      }
    />
  )
}
