import { type ReactNode, Suspense } from 'react'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { useIsConnected } from '#client/core/live/connection.ts'
import { isMissingAssetError } from '#client/core/navigation/appUpdate.ts'
import { useText } from '#client/tasks/views/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { OfflineDrawing } from '#client/ui/kit/drawings.tsx'

interface LayoutSurfaceProps {
  /** What is shown: when it changes, it gets another chance. */
  layout: string
  children: ReactNode
}

/** A layout whose code may not arrive without a connection. The head of the page stays, and with it the way to another one. */
export function LayoutSurface({ layout, children }: LayoutSurfaceProps) {
  const t = useText()
  const isConnected = useIsConnected()
  return (
    <ErrorBoundary
      name="layout"
      resetKey={`${layout} ${isConnected}`}
      fallback={(error, retry) => {
        if (!isMissingAssetError(error)) throw error // the page knows what to say of it
        return (
          <AppEmptyState
            illustration={<OfflineDrawing />}
            title={t('This view could not be loaded.')}
            description={t('It opens as soon as the connection is back.')}
            action={
              <Button variant="outline" onClick={retry}>
                {t('Try again')}
              </Button>
            }
          />
        )
      }}
    >
      <Suspense>{children}</Suspense>
    </ErrorBoundary>
  )
}
