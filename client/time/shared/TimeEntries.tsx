import './TimeEntries.css'
import { type ReactNode, useEffect, useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/time/copy.ts'
import { getTimeEntries, removeTimeEntry } from '#client/time/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import { sayDuration } from '#common/core/text/durations.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type * as functions from '#common/time/functions.ts'

type Entries = AnswerOf<typeof functions.getTimeEntries>

interface TimeEntriesProps {
  taskId: string
  /** Changes with the sum that the task holds. */
  revision: number
  /** Stands there if nobody has logged any. */
  children?: ReactNode
}

/** The time that people have logged on a task, and the way to take one's own back. */
export default function TimeEntries({ taskId, revision, children }: TimeEntriesProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { user } = useAuth()
  const { everybody } = useMemberDirectory()
  const { confirmRemoval } = useRemovalConfirmation()
  const nameOf = (email: string) => everybody.find(person => person.email === email)?.name ?? email
  const [answer, setAnswer] = useState<Entries>()
  const [problem, setProblem] = useState<unknown>()
  useEffect(() => {
    let isOver = false
    getTimeEntries({ task_id: taskId, __fresh: true }).then(
      entries => {
        if (isOver) return
        setAnswer(entries)
        setProblem(undefined)
      },
      error => isOver || setProblem(error),
    )
    return () => void (isOver = true)
  }, [taskId, revision])
  if (problem) return <ErrorNotice error={problem} />
  if (!answer) return null
  if (!answer.entries.length) return children
  async function remove(id: string, duration: string, day: string) {
    if (!(await confirmRemoval(duration, day))) return
    const isDone = await attempt(() => removeTimeEntry({ entry_id: id }), { failed: t('The time was not removed.') })
    if (isDone) setAnswer(now => now && { ...now, entries: now.entries.filter(entry => entry.id !== id) })
  }
  return (
    <section className="task-time-entries">
      <h3 className="type-caption">{answer.isWhole ? t('Logged so far') : t('Your time so far')}</h3>
      <ul>
        {answer.entries.map(({ id, user_email, start_at, duration_seconds, note }) => {
          const duration = sayDuration(duration_seconds / 60, language)
          return (
            <li key={id}>
              <span>{duration}</span>
              <span className="truncate text-muted">
                {joinFacts([formatDate(start_at), answer.isWhole && nameOf(user_email), note])}
              </span>
              {user_email === user?.email && (
                <RiridaIconButton
                  label={t('Remove {0}', duration)}
                  onClick={() => void remove(id, duration, formatDate(start_at))}
                >
                  <RiridaTrash size={14} />
                </RiridaIconButton>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
