import { Suspense } from 'react'
import { PageTrouble } from '#client/boot/trouble/PageTrouble.tsx'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { MayBeMissing } from '#client/core/navigation/lazyPage.ts'
import { pageRegistry, preloadPage } from '#client/core/navigation/pageRegistry.ts'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

interface PageSurfaceProps {
  page: string
  props?: Record<string, unknown>
  /** Where the person is: a page that has failed there is tried again when they go elsewhere. */
  address: string
  /** Leads back to the page over which this one lies. */
  onClose?: () => void
}

/** A page, with what shows while its code is on its way and when it fails. The page before it stays meanwhile. */
export function PageSurface({ page, props, address, onClose }: PageSurfaceProps) {
  const Page = pageRegistry[page]!
  return (
    <ErrorBoundary
      name="page"
      resetKey={page + address}
      fallback={(error, retry, isReported) => (
        <PageTrouble
          error={error}
          isReported={isReported}
          onClose={onClose}
          retry={() => {
            void preloadPage(page)
            retry()
          }}
        />
      )}
    >
      <MayBeMissing value={false}>
        <Suspense fallback={<PageLoader page pathname={`/${page}`} />}>
          <Page {...props} />
        </Suspense>
      </MayBeMissing>
    </ErrorBoundary>
  )
}
