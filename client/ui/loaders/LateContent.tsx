import { type ReactNode, Suspense } from 'react'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { useIsConnected } from '#client/core/live/connection.ts'
import { isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import { MayBeMissing } from '#client/core/navigation/lazyPage.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing, OfflineDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { useText } from '#client/ui/loaders/copy.ts'

interface LateContentProps {
  /** What is shown: when it changes, it gets another chance. */
  name: string
  /** Shows while its code is on its way. */
  waiting?: ReactNode
  /** Puts what is wrong where the content would stand, if that brings a place of its own. */
  place?: (trouble: ReactNode) => ReactNode
  children: ReactNode
}

/**
 * A part of a page whose code comes when it is opened, and does not without a connection or after an update. All else stays:
 * what was typed beside it, and the way to another part.
 */
export function LateContent({ name, waiting, place = trouble => trouble, children }: LateContentProps) {
  const t = useText()
  const isConnected = useIsConnected()
  return (
    <ErrorBoundary
      name="part"
      resetKey={`${name} ${isConnected}`}
      fallback={(error, retry) => {
        if (isStaleAssetError(error))
          return place(
            <AppEmptyState
              title={t('Update ready')}
              description={t('New app files are available. Reload when you are ready to continue.')}
              action={
                <Button variant="outline" onClick={() => window.location.reload()}>
                  {t('Reload')}
                </Button>
              }
            />,
          )
        const isMissing = isMissingAssetError(error)
        return place(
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
          />,
        )
      }}
    >
      <MayBeMissing value={false}>
        <Suspense fallback={waiting}>{children}</Suspense>
      </MayBeMissing>
    </ErrorBoundary>
  )
}
