import type { ReactElement } from 'react'
import type { MessageAction } from '#client/chat/shared/message/messageMenu/MobileMessageMenu.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'

interface MessageMenuProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  button: ReactElement
  actions: readonly MessageAction[]
  /** The part of the text that somebody has marked. */
  selectedText: () => string
}

/** What can be done with a message. It is here and not with the message because few of them are ever opened. */
export default function MessageMenu({ button, actions, selectedText, ...layer }: MessageMenuProps) {
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{button}</DropdownMenuTrigger>
      <DropdownMenuContent>
        {actions.map(({ label, icon, onSelect, tone }) => (
          <DropdownMenuItem key={label} tone={tone} onSelect={() => onSelect(selectedText())}>
            {icon}
            {label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
