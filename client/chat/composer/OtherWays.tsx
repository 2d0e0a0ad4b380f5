import { useText } from '#client/chat/shared/composer/copy.ts'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface OtherWaysProps {
  sendLater: () => void
  sendSilently: () => void
  /** Without it there are no tasks where somebody writes. */
  makeTask?: () => void
  /** Where the person goes on. */
  returnFocus: () => void
}

/** How else a message can leave than at once and with a sound. */
export function OtherWays({ sendLater, sendSilently, makeTask, returnFocus }: OtherWaysProps) {
  const t = useText()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Other ways to send')} className="composer-later">
          <RiridaClock size={18} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent
        side="top"
        align="end"
        onCloseAutoFocus={event => {
          event.preventDefault()
          returnFocus()
        }}
      >
        <DropdownMenuItem onSelect={sendLater}>
          <RiridaClock size={16} />
          {t('Send later')}
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={sendSilently}>
          <RiridaBellOff size={16} />
          {t('Send without sound')}
        </DropdownMenuItem>
        {makeTask && (
          <DropdownMenuItem onSelect={makeTask}>
            <RiridaTasks size={16} />
            {t('New task from this')}
          </DropdownMenuItem>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
