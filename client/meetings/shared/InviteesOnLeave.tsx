/*
 * Names the invitees whose leave overlaps the planned time, and shows nothing if there are none.
 * Leave is asked for in each of the shell's workspaces and matched to the invitees by email.
 */
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/meetings/copy.ts'
import { leaveBetween } from '#client/meetings/shared/leaveBetween.ts'
import { useMeetPeople } from '#client/meetings/useMeetPeople.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface InviteesOnLeaveProps {
  emails: readonly string[]
  start: Date
  minutes: number
}

/** Who of those to invite is away while the meeting is held. They can be invited all the same. */
export function InviteesOnLeave({ emails, start, minutes }: InviteesOnLeaveProps) {
  const t = useText()
  const workspaces = useShellContext()?.workspaces ?? []
  const people = useMeetPeople()
  // The start must be a valid date, since toISOString throws otherwise. A start at 09:50 with 30
  // minutes asks for 09:50 to 10:20.
  const from = start.toISOString()
  const to = new Date(start.getTime() + minutes * 60_000).toISOString()
  const read = () => Promise.all(workspaces.map(({ id }) => leaveBetween({ workspaceId: id, from, to, __fresh: true })))
  // The invitees are not in the key: the answer does not depend on them, and they are matched at
  // each render.
  const { answer = [] } = useAnswer(read, undefined, `${from} ${to}`)
  // A set, so that leave found in two workspaces counts once.
  const away = new Set(answer.flatMap(({ leave }) => leave.map(({ user_email }) => user_email)))
  const names = emails.flatMap(email =>
    away.has(email) ? (people.find(person => person.email === email)?.name ?? email) : [],
  )
  return (
    names.length > 0 && (
      <Notice>
        {names.map(name => (
          <p key={name}>{t('{0} is on leave then.', name)}</p>
        ))}
      </Notice>
    )
  )
}
