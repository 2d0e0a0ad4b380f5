import './SidebarRow.css'
import { Slot } from 'radix-ui'
import type { ComponentProps, ReactNode } from 'react'
import { useNumber } from '#client/core/text/useNumber.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ChevronDownGlyph, ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'

interface SidebarRowProps extends ComponentProps<'div'> {
  /** How deep it lies: a list in a space is 1, one in a folder 2. */
  level?: number
  /** Something new is in there. */
  isUnread?: boolean
  /** Buttons at its end. With a pointer they show when it is over the row; the keyboard always reaches them. */
  tools?: ReactNode
  /**
   * The one link or button that is the row, holding its icon, its `SidebarRowLabel` and its count. `aria-current="page"`
   * on it says that the person is there.
   */
  children: ReactNode
}

/** Any line of the sidebar. What else it is given goes to the row: where it is dragged, what is dropped on it. */
export function SidebarRow({ level = 0, isUnread, tools, className, children, ...props }: SidebarRowProps) {
  return (
    <div
      className={classNames('sidebar-row', className)}
      data-level={level}
      data-unread={isUnread || undefined}
      {...props}
    >
      <Slot.Root className="sidebar-row-main">{children}</Slot.Root>
      {tools && <span className="sidebar-row-tools">{tools}</span>}
    </div>
  )
}

/** A name on one line. The sidebar can be made as wide as these need. */
export const SidebarRowLabel = ({ children }: { children: ReactNode }) => (
  <span data-sidebar-autofit-label className="sidebar-row-label">
    <bdi>{children}</bdi>
  </span>
)

/** Says whether the row shows what lies in it. */
export function SidebarRowArrow({ isOpen }: { isOpen: boolean }) {
  const Arrow = isOpen ? ChevronDownGlyph : ChevronRightGlyph
  return <Arrow className="sidebar-row-arrow rtl:-scale-x-100" />
}

/** How many there are, quietly. */
export function SidebarRowCount({ count }: { count: number | null | undefined }) {
  const number = useNumber()
  if (!Number.isFinite(count)) return null
  return <span className="sidebar-row-count">{number(count!)}</span>
}
