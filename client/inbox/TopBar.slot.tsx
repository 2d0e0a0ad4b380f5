import { useState } from 'react'
import { useFocusSession } from '#client/focus/shared/useFocusSession.ts'
import { useText } from '#client/inbox/bellCopy.ts'
import type { NotificationPanelProps } from '#client/inbox/NotificationPanel.tsx'
import { useUnreadCount } from '#client/inbox/useInboxItems.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

const load = () => import('#client/inbox/NotificationPanel.tsx')
const usePanel = createLateModule(load)
const preload = () => void load().catch(() => {}) // opening it tries again

/** The bell, and how much is new. While it is quiet, it is a moon. What it opens loads when somebody reaches for it. */
export default function NotificationBell() {
  const t = useText()
  const count = useUnreadCount()
  const isQuiet = !!useFocusSession()
  const label = count ? t('Notifications, {0} unread', count) : t('Notifications')
  const Icon = isQuiet ? RiridaMoon : RiridaNotifications
  const [isOpen, setIsOpen] = useState(false)
  const [isUsed, setIsUsed] = useState(false)
  const open = () => {
    setIsUsed(true)
    setIsOpen(true)
  }
  const bell = (
    <RiridaIconButton
      label={isQuiet ? `${label} · ${t('Focus mode')}` : label}
      aria-haspopup="dialog"
      className="relative"
      onPointerEnter={preload}
      onFocus={preload}
      onClick={isUsed ? undefined : open}
    >
      <Icon size={18} />
      <ShellCountBadge value={count} placement="floating" ariaHidden />
    </RiridaIconButton>
  )
  if (!isUsed) return bell
  return (
    <LatePanel isOpen={isOpen} setIsOpen={setIsOpen}>
      {bell}
    </LatePanel>
  )
}

function LatePanel(props: NotificationPanelProps) {
  const Panel = usePanel()?.default
  return Panel ? <Panel {...props} /> : props.children
}
