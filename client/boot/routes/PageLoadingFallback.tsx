import { useText } from '#client/boot/copy.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

// PROVISIONAL: the page loader knows the shape of each page.
export function PageLoadingFallback({ label }: { label?: string }) {
  const t = useText()
  return (
    <output data-page-pending="true" aria-label={label ?? t('Loading page…')} className="grid gap-xl p-xl">
      {[44, 62, 52, 70].map(width => (
        <Skeleton key={width} style={{ width: `${width}%` }} />
      ))}
    </output>
  )
}
