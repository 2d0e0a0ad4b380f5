import { classNames } from '#client/ui/kit/classNames.ts'
import { PAGE_LOADER_ART } from '#client/ui/loaders/loaderKinds.ts'
import { SkeletonLayout } from '#client/ui/loaders/SkeletonLayout.tsx'

/** The start page draws the same before any script has arrived, with the same styles. */
const Orbit = () => (
  <span className="rdl-orbit">
    <span className="rdl-r">
      <i />
    </span>
    <span className="rdl-r rdl-r2">
      <i />
    </span>
    <span className="rdl-r rdl-r3">
      <i />
    </span>
    <span className="rdl-c" />
  </span>
)

/** The shape of the page that is about to open. */
export function PageLoaderArt({ kind = 'orbit', compact }: { kind?: string; compact?: boolean }) {
  const known = Object.hasOwn(PAGE_LOADER_ART, kind) ? (kind as keyof typeof PAGE_LOADER_ART) : 'orbit'
  const shape = PAGE_LOADER_ART[known]
  return (
    <span className="ririda-page-loader" data-page-loader={known} aria-hidden>
      {shape === 'orbit' ? <Orbit /> : <SkeletonLayout variant={shape} page={!compact} compact={compact} />}
    </span>
  )
}

/** The product's own sign of waiting, where no page is about to open. */
export function LoaderArtwork({ compact = false }: { compact?: boolean }) {
  const name = compact ? '/brand/ririda-loader-compact' : '/brand/ririda-loader'
  return (
    <span aria-hidden className={classNames('ririda-loader-artwork', compact && 'ririda-loader-artwork--compact')}>
      <Picture theme="light" file={`${name}.svg`} />
      <Picture theme="dark" file={`${name}-dark.svg`} />
    </span>
  )
}

/** Browsers do not tell a picture that nothing should move, and do not fetch a lazy one that the other theme hides. */
const Picture = ({ theme, file }: { theme: 'light' | 'dark'; file: string }) => (
  <picture>
    <source media="(prefers-reduced-motion: reduce)" srcSet={`${file}#still`} />
    <img
      alt=""
      loading="lazy"
      src={file}
      className={`ririda-loader-artwork__image ririda-loader-artwork__image--${theme}`}
    />
  </picture>
)
