import '#client/chat/shared/stream/Stream.css'
import '#client/crm/records/shared/CrmTimeline.css'
import type { ReactNode } from 'react'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

interface PrivateNoteProps {
  note: { created_by: string; body: string }
  /** When it was written. */
  time: ReactNode
  /** What it is, where it stands among other things. */
  label?: string
  /** The record to which it belongs, where that is not clear. */
  about?: ReactNode
}

/** What somebody has noted on a record for its other people. */
export function PrivateNote({ note: { created_by, body }, time, label, about }: PrivateNoteProps) {
  const { person } = useRecordWords()
  const writer = person(created_by)
  return (
    <article className="crm-note">
      <Face name={writer.name} src={'avatar_url' in writer ? writer.avatar_url : null} size={28} />
      <header>
        <bdi>{writer.name}</bdi>
        {time}
        {label && <span>{label}</span>}
      </header>
      {about}
      <p className="chat-bubble whitespace-pre-wrap" dir="auto">
        {body}
      </p>
    </article>
  )
}
