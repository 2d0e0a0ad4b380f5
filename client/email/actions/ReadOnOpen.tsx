import { useEffect, useEffectEvent, useRef } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { changeOnServer } from '#client/email/actions/data.ts'
import { useMailSettings } from '#client/email/shared/useMailSettings.ts'

interface ReadOnOpenProps {
  messageId: string
  /** Where somebody has found it. Else it is read wherever it lies. */
  folderId?: string
}

/** Whoever sees the words of a mail has read it. It happens once: whoever marks it as unread then means that. */
export function ReadOnOpen({ messageId, folderId }: ReadOnOpenProps) {
  const { record: mail } = useRecord('RetrievedMessage', messageId, { projection: 'row' })
  const { settings, isKnown } = useMailSettings()
  const isOver = useRef(false)
  const isWanted = !!mail && isKnown && settings.markReadOnOpen
  const mark = useEffectEvent(() => {
    if (isOver.current || !mail) return
    isOver.current = true
    const unread = mail.unreadIn.filter(id => !folderId || id === folderId)
    // It stays unread then, and shows it.
    for (const id of unread) changeOnServer([{ mail, folderId: id }], { seen: true, isAutomatic: true }).catch(() => {})
  })
  useEffect(() => {
    if (isWanted) mark()
  }, [isWanted])
  return null
}
