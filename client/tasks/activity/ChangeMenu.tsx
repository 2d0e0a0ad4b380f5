import { type SyntheticEvent, useRef } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { useActivityActions } from '#client/tasks/activity/useActivityActions.tsx'
import type { Told, useTaskFromActivity } from '#client/tasks/activity/useTaskFromActivity.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

const MessageMenu = lazyPage(() => import('#client/chat/shared/message/messageMenu/MessageMenu.tsx'), 'MessageMenu')

interface ChangeMenuProps {
  told: Told
  taskId: string
  makeTask: ReturnType<typeof useTaskFromActivity>
}

/** What can be made of a change of a task. */
export function ChangeMenu({ told, taskId, makeTask }: ChangeMenuProps) {
  const t = useText()
  const actionsOf = useActivityActions(taskId, makeTask)
  const { isLoaded, reach, layer } = useLateLayer(MessageMenu.preload)
  /** The part of the text that the person has marked. Pressing the button takes the mark away. */
  const marked = useRef('')
  function note({ currentTarget }: SyntheticEvent) {
    const selection = getSelection()
    const isWithin = !!selection?.rangeCount && selection.getRangeAt(0).intersectsNode(currentTarget.parentElement!)
    marked.current = isWithin ? selection.toString().trim() : ''
  }
  const button = (
    <RiridaIconButton
      label={t('More actions')}
      className="activity-change-more"
      onPointerDownCapture={note}
      onKeyDownCapture={note}
      {...(!isLoaded && reach)}
    >
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  if (!isLoaded) return button
  return <MessageMenu button={button} actions={actionsOf(told)} selectedText={() => marked.current} {...layer} />
}
