import type { ComponentProps } from 'react'
import { Link, useLocation } from 'react-router'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { SidebarEdge } from '#client/shell/frame/SidebarEdge.tsx'
import { SidebarRow, SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { isSlotFilled, Slot } from '#client/shell/shared/Slot.tsx'
import { Brand } from '#client/ui/Brand.tsx'
import { RiridaHome } from '#client/ui/icons/RiridaHome.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

/** The column beside the rail. The brand leads home, and what is below scrolls. */
export function SidebarColumn({ width, onResize }: ComponentProps<typeof SidebarEdge>) {
  const t = useText()
  return (
    <aside className="rd-os-sidebar" aria-label={t('Navigation')}>
      <Link to="/" className="sidebar-brand">
        <Brand />
      </Link>
      <div className="sidebar-scroll">
        {isSlotFilled('Sidebar') ? (
          <Slot name="Sidebar" with={{ hidden: false }} placeholder={<SidebarSkeleton />} />
        ) : (
          <PlainSidebar />
        )}
      </div>
      <SidebarEdge width={width} onResize={onResize} />
    </aside>
  )
}

export function SidebarSkeleton() {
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

function PlainSidebar() {
  const t = useText()
  const { pathname } = useLocation()
  const rows = [
    { label: t('Home'), to: '/', icon: RiridaHome },
    { label: t('Spaces'), to: '/Spaces', icon: RiridaSpaces },
  ]
  return rows
    .filter(({ to }) => to === '/' || hasPage(to))
    .map(({ label, to, icon: Icon }) => (
      <SidebarRow key={to}>
        <Link to={to} aria-current={pathname === to ? 'page' : undefined}>
          <Icon size={16} />
          <SidebarRowLabel>{label}</SidebarRowLabel>
        </Link>
      </SidebarRow>
    ))
}
