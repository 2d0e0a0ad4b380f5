/*
 * Draws one member as a row: who they are, what can be done with them, their state, their last
 * check-in and their day. The state has two parts, a presence from memberPresence and a smaller
 * line below it that say chooses. The row keeps no state of its own: the parent knows which row is
 * open and which team is picked, and hears of clicks through onToggle and onTeam.
 */
import { useText } from '#client/attendance/copy.ts'
import type { Bar } from '#client/attendance/team/dayLine.ts'
import { DayLine } from '#client/attendance/team/DayLine.tsx'
import { formatLastSeen } from '#client/attendance/team/formatLastSeen.ts'
import { memberPresence, type TeamMember, teamTone } from '#client/attendance/team/teamMembers.ts'
import { useOpenConversation } from '#client/chat/shared/useOpenConversation.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { leaveEnd } from '#client/ui/people/leaveEnd.ts'
import { NavigationAvatar } from '#client/ui/people/NavigationAvatar.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { isOk, type WellbeingSettings } from '#common/attendance/wellbeingSettings.ts'
import type { WorkPeriod } from '#common/calendar/workTime.ts'

interface MemberRowProps {
  member: TeamMember
  /** All of the workspace, by whose order they have their colours. */
  teams: readonly { id: string }[]
  settings: WellbeingSettings
  /**
   * Moments are in milliseconds. The bars are this member's own, while the line and now are the
   * same for all rows of the page.
   */
  day: { bars: readonly Bar[]; line: WorkPeriod; now: number }
  /** On a phone, the rest of it shows only then. */
  isOpen: boolean
  onToggle: () => void
  onTeam: (id: string) => void
}

/** Somebody of the workspace: whether they are there, and their day. */
export function MemberRow({ member, teams, settings, day, isOpen, onToggle, onTeam }: MemberRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate, dayOf } = useDates()
  const { startDirectMessage } = useOpenConversation()
  const { id, name, email, isMe, leave, worked, availability, lastOkAt } = member
  // Only the first team is shown and offered as a filter, also for somebody in several; without
  // one, both the tag and the button are left out.
  const [team] = member.teams
  const presence = memberPresence(member)
  const details = `attendance-member-details-${(id || email).replace(/[^\w-]/g, '-')}`
  const time = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
  const lastSeen = (moment: string | null | undefined) =>
    formatLastSeen(moment, language, { today: t('Today'), yesterday: t('Yesterday') }, formatDate, dayOf)

  const states = { online: t('Online'), leave: t('On leave'), offline: t('Offline') }
  const ways = { AVAILABLE: '', BUSY: t('Busy'), AWAY: t('Away') }
  // Busy and away are told only of somebody online, as "Online · Busy". AVAILABLE has an empty
  // word, so the state then reads "Online" alone.
  const way = presence === 'online' && availability ? ways[availability] : ''
  // A period of work without an end is still running. Where worked is missing, nothing is found,
  // and no time of clocking in is told.
  const open = worked?.find(({ end_at }) => !end_at)
  // The first case that fits wins, so leave hides a running clock, and a note goes before it only
  // while the person is busy or away. Any other note is still in the tooltip. Last seen is told
  // only of others who are not online, and the line stays empty when that moment is missing.
  function say() {
    if (leave) return t('Until {0}', leaveEnd(leave, formatDate))
    if (way && member.note) return member.note
    if (open) return t('Clocked in at {0}', formatDate(open.start_at, time))
    if (isMe) return t('Not clocked in')
    return presence === 'online' || !member.lastSeenAt ? '' : lastSeen(member.lastSeenAt)
  }
  const tag = team && (
    <span className="attendance-team" data-tone={teamTone(teams, team.id)}>
      <bdi className="block truncate">{team.name}</bdi>
    </span>
  )
  // Every row has the same buttons, so the name in the label tells a screen reader whose button it
  // is.
  const label = (action: string) => `${action}: ${name}`
  const chat = () => attempt(() => startDirectMessage(email), { failed: t('Could not open chat') })
  const copy = () =>
    attempt(() => writeClipboardText(email), { failed: t('The email was not copied'), done: t('Email copied') })

  // The email is left out where it already serves as the name, and it runs left to right in
  // right-to-left languages too. Nobody gets a chat button for themselves. The check-in shows only
  // as long as isOk accepts it for the settings and the current minute, so it can vanish without
  // any change to the member.
  return (
    <li className={classNames('attendance-member', isMe && 'is-mine', isOpen && 'is-open')}>
      <div className="attendance-who">
        <NavigationAvatar label={name} avatarUrl={member.avatarUrl} presence={presence} size={32} />
        <span className="min-w-0 flex-1">
          <span className="attendance-name">
            <bdi className="truncate">{name}</bdi>
            {isMe && <small>{t('You')}</small>}
            {tag}
          </span>
          {name !== email && (
            <small className="block truncate">
              <bdi dir="ltr" className="block truncate">
                {email}
              </bdi>
            </small>
          )}
        </span>
        <span className="attendance-tools">
          {!isMe && (
            <RiridaIconButton label={label(t('Chat'))} onClick={() => void chat()}>
              <RiridaPlainChat size={16} />
            </RiridaIconButton>
          )}
          <RiridaIconButton label={label(t('Copy email'))} onClick={() => void copy()}>
            <RiridaCopy size={16} />
          </RiridaIconButton>
          {team && (
            <RiridaIconButton label={`${t('Filter by team')}: ${team.name}`} onClick={() => onTeam(team.id)}>
              <RiridaTeams size={16} />
            </RiridaIconButton>
          )}
        </span>
      </div>
      <div
        className="attendance-state"
        title={[member.note, leave?.public_reason].filter(Boolean).join('\n') || undefined}
      >
        <span>{way ? `${states[presence]} · ${way}` : states[presence]}</span>
        <small dir="auto">{say()}</small>
      </div>
      <div id={details} className="attendance-check">
        {isOk(lastOkAt, settings, day.now) && (
          <>
            <span className="attendance-live">{t('LIVE')}</span>
            {formatDate(lastOkAt, time)}
          </>
        )}
      </div>
      <DayLine {...day} />
      <RiridaIconButton
        label={label(isOpen ? t('Hide details') : t('Show details'))}
        aria-expanded={isOpen}
        aria-controls={details}
        className="attendance-more"
        onClick={onToggle}
      >
        <RiridaChevronDown size={16} />
      </RiridaIconButton>
    </li>
  )
}
