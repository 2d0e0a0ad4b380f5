/*
 * Lays out the sidebar: the brand on top, a scrolling part filled through the Sidebar slot, and
 * the edge that resizes it. The width is not kept here; it is passed on to the edge, whose changes
 * go back through onResize.
 */
import { type ComponentProps, memo } from 'react'
import { Link } from 'react-router'
import { useText } from '#client/shell/frame/copy.ts'
import { SidebarEdge } from '#client/shell/frame/SidebarEdge.tsx'
import { Brand } from '#client/ui/Brand.tsx'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

/** The column beside the rail. The brand leads home, and what is below scrolls. */
export const SidebarColumn = memo(function SidebarColumn({ width, onResize }: ComponentProps<typeof SidebarEdge>) {
  const t = useText()
  return (
    <aside className="rd-os-sidebar" aria-label={t('Navigation')}>
      <Link to="/" className="sidebar-brand">
        <Brand />
      </Link>
      <div className="sidebar-scroll">
        <Slot name="Sidebar" with={{}} placeholder={<SidebarSkeleton />} />
      </div>
      <SidebarEdge width={width} onResize={onResize} />
    </aside>
  )
})

/**
 * Stands in the slot as its placeholder, with bars of uneven length. The widths serve as keys too,
 * so they must differ from each other.
 */
function SidebarSkeleton() {
  const t = useText()
  return (
    <div
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- nothing to fill in here
      role="group"
      aria-busy
      aria-label={t('Loading navigation')}
      className="grid gap-lg p-sm"
    >
      {[78, 92, 64, 86, 72].map(width => (
        <Skeleton key={width} style={{ width: `${width}%` }} />
      ))}
    </div>
  )
}
