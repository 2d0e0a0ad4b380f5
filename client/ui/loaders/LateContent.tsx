import { type ReactNode, Suspense } from 'react'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { useIsConnected } from '#client/core/live/connection.ts'
import { isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing, OfflineDrawing } from '#client/ui/kit/drawings.tsx'
import { useText } from '#client/ui/loaders/copy.ts'

interface LateContentProps {
  /** What is shown: when it changes, it gets another chance. */
  name: string
  /** Shows while its code is on its way. */
  waiting?: ReactNode
  children: ReactNode
}

/**
 * A part of a page whose code comes when it is opened, and does not without a connection. All else stays: what was typed beside
 * it, and the way to another part.
 */
export function LateContent({ name, waiting, children }: LateContentProps) {
  const t = useText()
  const isConnected = useIsConnected()
  return (
    <ErrorBoundary
      name="part"
      resetKey={`${name} ${isConnected}`}
      fallback={(error, retry) => {
        if (isStaleAssetError(error)) throw error // the page itself offers the newer build
        const isMissing = isMissingAssetError(error)
        return (
          <AppEmptyState
            illustration={isMissing ? <OfflineDrawing /> : <FailedDrawing />}
            title={isMissing ? t('This part could not be loaded.') : t('This part has stopped working.')}
            description={
              isMissing ? t('It opens as soon as the connection is back.') : t('All else on this page goes on.')
            }
            action={
              <Button variant="outline" onClick={retry}>
                {t('Try again')}
              </Button>
            }
          />
        )
      }}
    >
      <Suspense fallback={waiting}>{children}</Suspense>
    </ErrorBoundary>
  )
}
