import './PageLoader.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { useText } from '#client/ui/loaders/copy.ts'
import { LoaderArtwork, PageLoaderArt } from '#client/ui/loaders/LoaderArt.tsx'
import { type LoaderKind, loaderKindForPath } from '#client/ui/loaders/loaderKinds.ts'
import type { SkeletonVariant } from '#client/ui/loaders/SkeletonLayout.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { useLateArrival } from '#client/ui/loaders/useLateArrival.ts'
import { useRemainingSpace } from '#client/ui/loaders/useRemainingSpace.ts'

const TRAILING_ELLIPSIS = /(\.\.\.|…)\s*$/

export interface PageLoaderProps {
  label?: string
  /** Says it instead of the label. */
  message?: string
  description?: string
  fullscreen?: boolean
  /** A whole page is about to open: it shows the shape of that page. */
  page?: boolean
  /** For a panel or a dialog. */
  compact?: boolean
  /** As high as what it stands in. */
  fill?: boolean
  /** As high as the room that is left below it on the page. */
  remaining?: boolean
  /** The page is not there before this is gone. */
  primary?: boolean
  /** "inline" is a small sign among words. */
  mode?: 'fullscreen' | 'page' | 'inline'
  size?: 'sm' | 'md' | 'lg'
  className?: string
  startup?: boolean
  kind?: LoaderKind
  /** The shape of what is coming. */
  variant?: SkeletonVariant
  /** The address that is about to open. Without one it is that of the window. */
  pathname?: string
  search?: string
  viewType?: string
}

/**
 * Stands where a page, a dialog or a part of a screen will be. By itself it is a list that loads: `variant` gives it
 * another shape. Nobody sees it where the wait is short.
 */
export function PageLoader(props: PageLoaderProps) {
  const { message, description, fill, remaining, primary, mode, className, variant } = props
  const { pathname = window.location.pathname, search = window.location.search } = props
  const t = useText()
  const { language } = useLanguage()
  const hasArrived = useLateArrival()
  const screen = useRemainingSpace(!!remaining)

  const isFullscreen = mode ? mode === 'fullscreen' : !!props.fullscreen
  const isPage = mode === 'page' || !!props.page
  const isCompact = !isPage && (mode === 'inline' || !!props.compact)
  const isStartup = !!props.startup && isFullscreen && !isPage && !isCompact
  const pageKind = isPage ? loaderKindForPath(pathname, search, variant, props.viewType) : undefined
  const kind = props.kind ?? (isStartup ? 'orbit' : pageKind)
  const label = message || props.label || t('Loading…')

  if (!kind && (variant || (!isFullscreen && mode !== 'inline')))
    return (
      <ContentSkeleton
        variant={variant}
        label={label}
        page={isPage}
        compact={isCompact}
        fullscreen={isFullscreen}
        className={className}
        dir={language === 'fa' ? 'rtl' : undefined}
      />
    )

  const goesOn = !kind && TRAILING_ELLIPSIS.test(label)
  const Screen = isFullscreen ? 'main' : 'div'
  return (
    <Screen
      ref={screen}
      role={isFullscreen ? undefined : 'group'} // a plain block may not have a name
      aria-label={label}
      aria-busy
      data-page-pending={isPage || isStartup || primary || remaining || fill ? 'true' : undefined}
      className={classNames(
        'ririda-loader-screen',
        `ririda-loader-screen--${isFullscreen ? 'fullscreen' : 'inline'}`,
        isPage && 'ririda-loader-screen--page',
        isCompact && 'ririda-loader-screen--compact',
        fill && 'ririda-loader-screen--fill',
        remaining && 'ririda-loader-screen--remaining',
        mode === 'inline' && 'ririda-loader-screen--micro',
        hasArrived ? 'rd-arrived' : 'invisible',
        className,
      )}
    >
      <div
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an <output> may not hold a picture of blocks
        role="status"
        aria-live="polite"
        className={classNames('ririda-loader', `ririda-loader--${isStartup ? 'startup' : (props.size ?? 'md')}`)}
      >
        {kind ? (
          // The shape of a whole page is hundreds of elements, and most pages are there before anybody sees it.
          (!isPage || hasArrived) && <PageLoaderArt kind={kind} compact={isCompact} />
        ) : (
          <LoaderArtwork compact={isCompact} />
        )}
        {mode !== 'inline' && (
          <span dir="auto" className="ririda-loading-label">
            {goesOn ? label.replace(TRAILING_ELLIPSIS, '') : label}
            {goesOn && <Spinner aria-hidden className="ririda-loading-label__progress" />}
          </span>
        )}
        {mode !== 'inline' && description && <span className="ririda-loading-description">{description}</span>}
      </div>
    </Screen>
  )
}
