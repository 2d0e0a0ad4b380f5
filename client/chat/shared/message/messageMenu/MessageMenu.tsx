import { type ComponentProps, type ReactElement, useState } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '#client/chat/copy.ts'
import type { MessageAction } from '#client/chat/shared/message/messageMenu/MobileMessageMenu.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { noteMenuOrigin } from '#client/ui/kit/useFocusOrigin.ts'

interface MenuProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  actions: readonly MessageAction[]
  /** The part of the text that somebody has marked. */
  selectedText: () => string
}

interface ButtonMenuProps extends MenuProps {
  button: ReactElement
  content?: ComponentProps<typeof DropdownMenuContent>
}

interface PointMenuProps extends MenuProps {
  at: { x: number; y: number }
}

/** What can be done with a message. It is here and not with the message because few of them are ever opened. */
export default function MessageMenu(props: ButtonMenuProps | PointMenuProps) {
  return 'at' in props ? <PointMenu {...props} /> : <ButtonMenu {...props} />
}

function ButtonMenu({ button, content, actions, selectedText, ...layer }: ButtonMenuProps) {
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{button}</DropdownMenuTrigger>
      <DropdownMenuContent {...content}>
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

/** Where somebody has clicked with the right button. It is there for as long as it is open. */
function PointMenu({ at, ...menu }: PointMenuProps) {
  const t = useText()
  const [origin] = useState(() => document.activeElement)
  const content: ButtonMenuProps['content'] = {
    ref: element => noteMenuOrigin(element, origin),
    'aria-label': t('More actions'),
    'aria-labelledby': undefined,
    onCloseAutoFocus(event) {
      event.preventDefault()
      // Unless the chosen item has opened a field.
      if (document.activeElement === document.body && origin instanceof HTMLElement) origin.focus()
    },
  }
  const point = <span aria-hidden className="fixed size-0" style={{ left: at.x, top: at.y }} />
  // Within the messages, whose paint is contained, it would stand elsewhere.
  return createPortal(<ButtonMenu button={point} content={content} {...menu} />, document.body)
}
