import { type SubmitEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useText } from '#client/meetings/copy.ts'
import { codeFrom, findMeetingByCode, readMeetingWord } from '#client/meetings/findMeetingByCode.ts'
import { joinMeeting, mayJoin } from '#client/meetings/joinMeeting.ts'
import type { useMeetings } from '#client/meetings/useMeetings.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isMeetingCode } from '#common/meetings/isMeetingCode.ts'
import { isMeetingClosed } from '#common/meetings/isMeetingOver.ts'

interface JoinByCodeProps {
  meetings: ReturnType<typeof useMeetings>
  onFound: (meeting: RecordOf<'Meeting'>) => void
}

/** Leads from a code or a link to its meeting, also to that of somebody else. */
export function JoinByCode({ meetings: { all, live, answerOf }, onFound }: JoinByCodeProps) {
  const t = useText()
  const navigate = useNavigate()
  const { user } = useAuth()
  const now = useMinute() * 60_000
  const [typed, setTyped] = useState('')
  const [problem, setProblem] = useState('')

  /** They know of it, since they were called in once or came by its link, and only the code lets them in. */
  const isUninvited = (meeting: RecordOf<'Meeting'>) =>
    !answerOf(meeting) && !mayJoin(meeting, user?.email) && !isMeetingClosed(meeting)

  function submit(event: SubmitEvent) {
    event.preventDefault()
    const word = codeFrom(readMeetingWord(typed))
    const meeting = findMeetingByCode(all, typed, id => live.has(id), now)
    if (!word) return setProblem(t('Enter a code or a link.'))
    if (!meeting && !isMeetingCode(word)) return setProblem(t('No meeting has this code: {0}', typed.trim()))
    setTyped('')
    if (!meeting || (isMeetingCode(word) && isUninvited(meeting))) return void navigate(`/m/${word}`)
    onFound(meeting)
    void joinMeeting(meeting, user?.email, answerOf(meeting))
  }
  return (
    <form noValidate className="meet-code" onSubmit={submit}>
      <div>
        <Input
          dir="ltr"
          aria-label={t('Code or link')}
          aria-invalid={!!problem}
          aria-describedby={problem && 'meet-code-problem'}
          placeholder={t('Code or link')}
          value={typed}
          onChange={({ target }) => {
            setTyped(target.value)
            setProblem('')
          }}
        />
        {problem && (
          <p id="meet-code-problem" role="alert" className="rd-hint rd-hint--error">
            {problem}
          </p>
        )}
      </div>
      <Button variant="outline">{t('Join')}</Button>
    </form>
  )
}
