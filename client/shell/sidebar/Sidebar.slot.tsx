/*
 * Lays out the sidebar column and handles the keys and the pointer for all of it in one place. The
 * order of the spaces, channels and direct sections comes from useSectionOrder, which finds them
 * by their data-sidebar-section attribute, while the parts above and below them stay put. Favorite
 * tasks and the dock at the foot wait until a workspace is known.
 */
import '#client/shell/sidebar/Sidebar.css'
import type { KeyboardEvent } from 'react'
import { AppSpace } from '#client/shell/sidebar/AppSpace.tsx'
import { NavigationSection } from '#client/shell/sidebar/NavigationSection.tsx'
import { SpacesSection } from '#client/shell/sidebar/SpacesSection.tsx'
import { useSectionOrder } from '#client/shell/sidebar/useSectionOrder.ts'
import { FavoriteTasks, PinnedTaskDock } from '#client/tasks/shared/PinnedTaskDock.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { SidebarPlace } from '#client/ui/sidebar/SidebarPart.tsx'

/** All ways into the work in one column: pages, spaces with their lists, and conversations. */
export default function Sidebar() {
  const workspace = useShellContext()?.workspace
  const { order, sidebar, onPointerDown, onKeyDown } = useSectionOrder()
  // Both may see the same key, but they do not clash: the first takes arrows with Alt to move a
  // section, and moveByArrows leaves at once when Alt is held.
  const follow = (event: KeyboardEvent<HTMLElement>) => {
    onKeyDown(event)
    moveByArrows(event)
  }
  return (
    <div
      ref={sidebar}
      role="presentation"
      className="sidebar-sections"
      onKeyDown={follow}
      onPointerDown={onPointerDown}
    >
      <SidebarPlace />
      <NavigationSection />
      <AppSpace />
      {workspace && <FavoriteTasks workspaceId={workspace.id} />}
      {order.map(id => (
        <div key={id} id={`sidebar-${id}`} data-sidebar-section={id} className="sidebar-sections">
          {id === 'spaces' ? <SpacesSection /> : <Slot name="SidebarConversations" with={{ only: id }} />}
        </div>
      ))}
      <div className="sidebar-foot">{workspace && <PinnedTaskDock workspaceId={workspace.id} />}</div>
    </div>
  )
}

/** Up and down go from row to row; along the line of reading a row opens, and against it closes. */
function moveByArrows(event: KeyboardEvent<HTMLElement>) {
  const { key, currentTarget, target } = event
  // Read afresh at each key press, in document order, so rows that were just opened or closed are
  // counted rightly.
  const rows = [...currentTarget.querySelectorAll<HTMLElement>('.sidebar-row-main, .sidebar-section-title')]
  // This is -1 when the key was pressed in something else, such as a tool button beside a row,
  // which then keeps its own arrows.
  const place = rows.indexOf(target as HTMLElement)
  if (place < 0 || event.altKey || event.ctrlKey || event.metaKey) return
  const expanded = rows[place]!.getAttribute('aria-expanded')
  const isRtl = getComputedStyle(currentTarget).direction === 'rtl'
  const steps: Record<string, () => unknown> = {
    // There is no wrapping round: past the last row or before the first the index finds nothing,
    // and the focus stays.
    ArrowDown: () => rows[place + 1]?.focus(),
    ArrowUp: () => rows[place - 1]?.focus(),
    // A row without aria-expanded gives null here, so it is neither opened nor closed, and a row
    // already open is not clicked shut.
    [isRtl ? 'ArrowLeft' : 'ArrowRight']: () => expanded === 'false' && rows[place]!.click(),
    [isRtl ? 'ArrowRight' : 'ArrowLeft']: () => expanded === 'true' && rows[place]!.click(),
  }
  if (!steps[key]) return
  event.preventDefault()
  steps[key]()
}
