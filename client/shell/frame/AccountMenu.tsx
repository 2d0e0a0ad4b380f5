import type { ReactElement } from 'react'
import { Link } from 'react-router'
import { useSignOut } from '#client/account/shared/useSignOut.tsx'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { useViewSwitch } from '#client/shell/simple/useViewSwitch.ts'
import { RiridaLogout } from '#client/ui/icons/RiridaLogout.ts'
import { RiridaPanelLeft } from '#client/ui/icons/RiridaPanelLeft.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'

export interface AccountMenuProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The button that opens it. */
  children: ReactElement
}

/** Who is here, what they have set up, and the way out. */
export default function AccountMenu({ children, ...layer }: AccountMenuProps) {
  const t = useText()
  const { user } = useAuth()
  const signOut = useSignOut()
  const { available, isSimple, busy, turn } = useViewSwitch()
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{children}</DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuLabel className="truncate">
          <bdi className="block truncate">{user?.email}</bdi>
        </DropdownMenuLabel>
        {hasPage('Settings') && (
          <DropdownMenuItem asChild>
            <Link to={createPageUrl('Settings')}>
              <RiridaSettings size={16} />
              {t('Settings')}
            </Link>
          </DropdownMenuItem>
        )}
        {hasPage('Support') && (
          <DropdownMenuItem asChild>
            <Link to={createPageUrl('Support')}>
              <RiridaSupport size={16} />
              {t('Get help')}
            </Link>
          </DropdownMenuItem>
        )}
        {available && (
          <DropdownMenuItem disabled={busy} onSelect={() => void turn(!isSimple)}>
            <RiridaPanelLeft size={16} />
            {isSimple ? t('Advanced view') : t('Simple view')}
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem onSelect={() => void signOut()}>
          <RiridaLogout size={16} />
          {t('Sign out')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
