import './Launcher.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { AppDirectory } from '#client/shell/launcher/AppDirectory.tsx'
import { useText } from '#client/shell/launcher/copy.ts'
import { LAUNCHER_APPS } from '#client/ui/frame/launcherApps.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { RiridaStore } from '#client/ui/icons/RiridaStore.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

/** All apps, over the page. The way back closes it, wherever people are. */
export default function Launcher({ close, counts }: Slots['Launcher']) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { canOpenWorkspaceSettings } = useWorkspaceAccess()
  useMobileLayerHistory(true, close, { isEverywhere: true })
  return (
    <Dialog open historyBack={false} onOpenChange={isOpen => !isOpen && close()}>
      <DialogContent
        aria-label={t('Ririda apps')}
        aria-labelledby={undefined} // the title alone says less
        className="rd-launcher"
        onOpenAutoFocus={event => {
          if (!isPhone) return
          event.preventDefault() // the field would bring up the keyboard, over the apps
          ;(event.currentTarget as HTMLElement).focus()
        }}
      >
        <header>
          {isPhone && <img src="/branding/ririda-symbol-square.svg" alt="" width={40} height={40} />}
          <div>
            <DialogTitle>{isPhone ? t('Ririda') : t('Ririda Apps')}</DialogTitle>
            <DialogDescription>{t('Open the tool you need without crowding your workspace.')}</DialogDescription>
          </div>
        </header>
        {hasPage('AppStore') && (
          <Door page="AppStore" variant="outline" onOpen={close}>
            <RiridaStore size={16} />
            {t('App Store')}
          </Door>
        )}
        <AppDirectory apps={LAUNCHER_APPS} counts={counts} onOpen={close} />
        {canOpenWorkspaceSettings && hasPage('WorkspaceSettings') && (
          <Door page="WorkspaceSettings" variant="ghost" onOpen={close}>
            <RiridaSettings size={16} />
            {t('Workspace settings')}
          </Door>
        )}
      </DialogContent>
    </Dialog>
  )
}

interface DoorProps {
  page: string
  variant: 'outline' | 'ghost'
  onOpen: () => void
  children: ReactNode
}

const Door = ({ page, variant, onOpen, children }: DoorProps) => (
  <Button asChild variant={variant} className="rd-launcher-door">
    <Link to={createPageUrl(page)} onClick={onOpen}>
      {children}
      <RiridaChevronRight size={14} className="ms-auto rtl:-scale-x-100" />
    </Link>
  </Button>
)
