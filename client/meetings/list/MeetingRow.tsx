import type { ReactNode } from 'react'
import { useText } from '#client/meetings/copy.ts'
import { useMeetingRepetition } from '#client/meetings/useMeetingRepetition.ts'
import { useMeetingTime } from '#client/meetings/useMeetingTime.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaRepeat } from '#client/ui/icons/RiridaRepeat.ts'
import { IconTile } from '#client/ui/kit/IconTile.tsx'
import type { Tone } from '#client/ui/theme/tones.ts'
import type { RecordOf } from '#common/core/records.ts'

interface MeetingRowProps {
  meeting: Partial<RecordOf<'Meeting'>>
  icon: RiridaIcon
  tone?: Tone
  /** Instead of when it is. */
  detail?: ReactNode
  /** What matters more than the rest, such as that it begins in ten minutes. */
  note?: ReactNode
  isChosen?: boolean
  onOpen: () => void
  /** What can be done with it here. */
  children?: ReactNode
}

/** A meeting in any list: what, when, and whether it comes back. */
export function MeetingRow(props: MeetingRowProps) {
  const { meeting, icon, tone = 'neutral', detail, note, isChosen, onOpen, children } = props
  const t = useText()
  const time = useMeetingTime()(meeting)
  const repeats = useMeetingRepetition(meeting)
  return (
    <li className="meeting-row" data-chosen={isChosen}>
      <button type="button" className="meeting-row-main" aria-current={isChosen || undefined} onClick={onOpen}>
        <IconTile icon={icon} tone={tone} />
        <span className="meeting-row-words">
          <b dir="auto">{meeting.title || t('Meeting')}</b>
          <small>
            {note && <em>{note}</em>}
            {(detail ?? time) && <span>{detail ?? time}</span>}
            {repeats && (
              <span>
                <RiridaRepeat size={12} />
                {repeats}
              </span>
            )}
          </small>
        </span>
      </button>
      {children && <div className="meeting-row-tools">{children}</div>}
    </li>
  )
}
