import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useBlockers } from '#client/tasks/links/useTaskLinks.ts'
import { BlockedBadge } from '#client/tasks/shared/BlockedBadge.tsx'
import { isTaskBlocked } from '#common/links/taskLinks.ts'

/** What is to be seen of an open task at once, beside its code. */
export default function TaskHeader() {
  const { task } = useTaskDetail()
  const blockers = useBlockers(task, isTaskBlocked(task))
  return <BlockedBadge task={task} blockers={blockers} />
}
