import { createContext, type ReactElement, type ReactNode, use } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { DropdownMenu, DropdownMenuItem, DropdownMenuTrigger } from '#client/ui/kit/DropdownMenu.tsx'
import { SidebarActionMenu } from '#client/ui/sidebar/SidebarActionMenu.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { defaultResourcePath } from '#common/access/sharing.ts'
import { directionOf } from '#common/core/text/language.ts'

interface PlaceMenuProps {
  name: string
  /** Opens it towards the page, where a long one has the whole height of the window. */
  isBeside?: boolean
  open: boolean
  onOpenChange: (open: boolean) => void
  button: ReactElement
  children: ReactNode
}

/** The menu of a row. It is here and not with the row because few of them are ever opened. */
export default function PlaceMenu({ name, isBeside, button, children, ...layer }: PlaceMenuProps) {
  const towardsPage = directionOf(useLanguage().language) === 'rtl' ? 'left' : 'right'
  const isNarrow = usePhoneLayout()
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{button}</DropdownMenuTrigger>
      <SidebarActionMenu heading={name} side={isBeside && !isNarrow ? towardsPage : undefined}>
        {children}
      </SidebarActionMenu>
    </DropdownMenu>
  )
}

interface PlaceActionProps {
  icon: RiridaIcon
  label: string
  tone?: 'danger'
  onSelect: () => unknown
  'data-work-report-action'?: string
}

export function PlaceAction({ icon: Icon, label, onSelect, ...item }: PlaceActionProps) {
  const arrive = use(ArrivalContext)
  const choose = async () => (!arrive || (await arrive())) && onSelect()
  return (
    <DropdownMenuItem onSelect={() => void choose()} {...item}>
      <Icon size={16} />
      {label}
    </DropdownMenuItem>
  )
}

/** Goes to the place of the menu, and answers whether the person is there. */
const ArrivalContext = createContext<(() => Promise<boolean>) | undefined>(undefined)

interface ActionsThereProps {
  kind: 'Space' | 'Folder' | 'List'
  id: string
  workspaceId: string | null | undefined
  children: ReactNode
}

/** Around actions that only know the open workspace: from the row of a place in another one, they lead to that place first. */
export function ActionsThere({ kind, id, workspaceId, children }: ActionsThereProps) {
  const shell = useShellContext()
  const arrive = () => shell!.openWorkspace(workspaceId!, defaultResourcePath(kind, id))
  return <ArrivalContext value={isElsewhere(shell, workspaceId) ? arrive : undefined}>{children}</ArrivalContext>
}
