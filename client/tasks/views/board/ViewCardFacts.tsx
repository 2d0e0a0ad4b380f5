/*
 * Says beside the title of a card which number the task has, when it is due and who has it. The
 * row brings the task, the present day and whether the task is complete, and the directory of
 * members turns the emails of assignees into people. A number, day or person that is missing takes
 * no place on the card.
 */
import { useShortDay } from '#client/core/text/useDayLabel.ts'
import { BlockedBadge } from '#client/tasks/BlockedBadge.tsx'
import { useText } from '#client/tasks/copy.ts'
import type { TaskRowState } from '#client/tasks/rows/useTaskRow.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** A card of a saved view says which task it is, since those of many lists may bear the same title. */
export function ViewCardFacts({ row: { task, today, isComplete } }: { row: TaskRowState }) {
  const t = useText()
  const shortDay = useShortDay()
  const { everybody } = useMemberDirectory()
  // The card names the first of them and counts the rest: three people give one name and a count
  // of 2.
  const people = findProfiles(everybody, task.assignee_emails ?? [])
  // Without its time a date compares with today as text: '2024-05-03T09:00' becomes '2024-05-03',
  // which is less than '2024-05-04' and so late. A task due today is not late yet, and a complete
  // one is not late on any day.
  const due = task.due_date?.slice(0, 10)
  return (
    <>
      {!!task.task_number && (
        <bdi dir="ltr" className="board-number">
          #{task.task_number}
        </bdi>
      )}
      <span className="board-facts">
        {due && (
          <span className={classNames('task-due', due < today && !isComplete && 'is-late')}>
            <RiridaPlainCalendar size={13} aria-label={t('Due date')} />
            {shortDay(due, today)}
          </span>
        )}
        {people[0] && (
          <span className="board-person">
            <RiridaUser size={13} aria-label={t('Assignee')} />
            <bdi>{personName(people[0])}</bdi>
            <MoreCount count={people.length - 1} />
          </span>
        )}
        <BlockedBadge task={task} />
      </span>
    </>
  )
}
