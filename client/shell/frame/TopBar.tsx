import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { isSlotFilled, Slot } from '#client/shell/shared/Slot.tsx'
import { RiridaLogout } from '#client/ui/icons/RiridaLogout.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { WorkspaceSelect } from '#client/ui/people/WorkspaceSelect.tsx'

const isApple = /Mac|iPhone|iPad/.test(navigator.platform)

export function TopBar({ openSearch }: { openSearch: () => void }) {
  const t = useText()
  const { workspace, workspaces, openWorkspace } = useShellContext()!
  return (
    <header className="rd-os-topbar">
      {isSlotFilled('WorkspaceMenu') ? (
        <Slot name="WorkspaceMenu" with={{}} />
      ) : (
        <WorkspaceSelect
          value={workspace?.id}
          workspaces={workspaces}
          onValueChange={id => void openWorkspace(id)}
          triggerClassName="rd-os-workspace"
        />
      )}
      {isSlotFilled('CommandPalette') && (
        <button type="button" className="rd-os-search" aria-keyshortcuts="Control+K Meta+K" onClick={openSearch}>
          <RiridaSearch size={16} />
          <span className="truncate">{t('Search or jump to…')}</span>
          <kbd aria-hidden>{isApple ? '⌘ K' : 'Ctrl K'}</kbd>
        </button>
      )}
      <div className="ms-auto flex items-center gap-sm">
        <Slot name="TopBar" with={{}} />
        <AccountMenu />
      </div>
    </header>
  )
}

function AccountMenu() {
  const t = useText()
  const { user } = useShellContext()!
  const { logout } = useAuth()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <button type="button" aria-label={t('Your account')} className="rounded-full">
          <PersonAvatar profile={user} size={28} />
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuLabel className="truncate">
          <bdi>{user.email}</bdi>
        </DropdownMenuLabel>
        {hasPage('Settings') && (
          <DropdownMenuItem asChild>
            <Link to={createPageUrl('Settings')}>
              <RiridaSettings size={16} />
              {t('Settings')}
            </Link>
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem onSelect={() => void logout()}>
          <RiridaLogout size={16} />
          {t('Sign out')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
