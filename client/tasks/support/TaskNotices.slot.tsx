import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'

// Most tasks stand for no question, and load nothing of the help desk.
const CaseOfTask = lazyPage(
  async () => ({ default: (await import('#client/support/shared/CaseOfTask.tsx')).CaseOfTask }),
  'CaseOfTask',
)

/** Says on an open task that it is the question of a customer, and lets staff answer it there. */
export default function QuestionOfCustomer() {
  const { task } = useTaskDetail()
  if (!task.support_case_id) return null
  return (
    <Suspense>
      <CaseOfTask key={task.support_case_id} caseId={task.support_case_id} />
    </Suspense>
  )
}
