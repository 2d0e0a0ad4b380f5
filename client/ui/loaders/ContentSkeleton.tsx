import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/loaders/copy.ts'
import { SkeletonLayout, type SkeletonVariant } from '#client/ui/loaders/SkeletonLayout.tsx'
import { useLateArrival } from '#client/ui/loaders/useLateArrival.ts'

interface ContentSkeletonProps {
  variant?: SkeletonVariant
  /** What screen readers say. */
  label?: string
  /** With a header, as a whole page has. */
  page?: boolean
  /** For a panel or a dialog. */
  compact?: boolean
  fullscreen?: boolean
  className?: string
  dir?: 'ltr' | 'rtl'
}

/** Takes the place of data that is on its way, in the shape of what will stand there. */
export function ContentSkeleton(props: ContentSkeletonProps) {
  const { variant = 'rows', label, page = false, compact = false, fullscreen = false, className, dir } = props
  const t = useText()
  const hasArrived = useLateArrival()
  return (
    <div
      dir={dir}
      aria-busy
      data-skeleton-variant={variant}
      className={classNames(
        'content-skeleton',
        page && 'content-skeleton-page',
        compact && 'content-skeleton-compact',
        fullscreen && 'content-skeleton-fullscreen',
        hasArrived ? 'rd-arrived' : 'invisible',
        className,
      )}
    >
      <output dir="auto" className="sr-only">
        {label ?? t('Loading content')}
      </output>
      <SkeletonLayout variant={variant} page={page} compact={compact} />
    </div>
  )
}
