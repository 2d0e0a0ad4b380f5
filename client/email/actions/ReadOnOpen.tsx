import { useEffect, useEffectEvent, useRef } from 'react'
import { changeOnServer } from '#client/email/actions/data.ts'
import { useMailSettings } from '#client/email/shared/useMailSettings.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ReadOnOpenProps {
  mail: RecordOf<'RetrievedMessage'>
  folderId: string
}

/** Whoever sees the words of a mail has read it. It happens once: whoever marks it as unread then means that. */
export function ReadOnOpen({ mail, folderId }: ReadOnOpenProps) {
  const { settings, isKnown } = useMailSettings()
  const isOver = useRef(false)
  const isWanted = isKnown && settings.markReadOnOpen
  const isUnread = mail.unreadIn.includes(folderId)
  const mark = useEffectEvent(() => {
    if (isOver.current) return
    isOver.current = true
    // It stays unread then, and shows it.
    if (isUnread) changeOnServer([{ mail, folderId }], { seen: true, isAutomatic: true }).catch(() => {})
  })
  useEffect(() => {
    if (isWanted) mark()
  }, [isWanted])
  return null
}
