import { useAuth } from '#client/core/session/useAuth.ts'
import { useAdmittance } from '#client/tasks/useAdmittance.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

/** Gives a task to somebody or takes it from them, and asks first where that lets them in. Null: the person does not want it. */
export function useAssignment() {
  const { user } = useAuth()
  const admit = useAdmittance()
  return async function assign(
    task: RecordOf<'Task'>,
    email: string,
    isChosen: boolean,
  ): Promise<Patch<'Task'> | null> {
    const others = (task.assignee_emails ?? []).filter(other => other !== email)
    if (!isChosen) return { assignee_emails: others }
    const isOwn = normalizeEmail(user?.email) === normalizeEmail(email)
    const access = isOwn ? {} : await admit(task, [email], 'assigned')
    return access && { ...access, assignee_emails: [...others, email] }
  }
}
