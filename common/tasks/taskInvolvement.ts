import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'
import type { TaskFields } from '#common/tasks/records.ts'

type Task = Partial<TaskFields> & { id?: string; created_by?: string }
interface User {
  email?: string | null
}

export const isTaskAssignedToUser = ({ assignee_emails }: Task, { email }: User) =>
  normalizeEmails(assignee_emails).includes(normalizeEmail(email))

export const isUserOwnerOrAssigneeOfTask = (task: Task, user: User) =>
  normalizeEmail(task.created_by) === normalizeEmail(user.email) || isTaskAssignedToUser(task, user)

export const tasksInvolvingUser = <Each extends Task>(tasks: readonly Each[], user: User | null | undefined) =>
  user ? tasks.filter(task => isUserOwnerOrAssigneeOfTask(task, user)) : []

/** Those to whom a task was shown by itself, and who may see nothing around it. */
export const taskRecipients = ({ allowed_user_emails, shared_with_emails, guest_emails }: Task) =>
  normalizeEmails([allowed_user_emails, shared_with_emails, guest_emails].flatMap(emails => emails ?? []))

export const isEmailListedOnTask = (task: Task, email: string) =>
  [...taskRecipients(task), ...normalizeEmails(task.followers)].includes(normalizeEmail(email))

/** What shows a task to one more person. */
export const accessPatchFor = (task: Task, email: string) => {
  const recipients = normalizeEmails([...taskRecipients(task), email])
  return {
    allowed_user_emails: recipients,
    shared_with_emails: recipients,
    guest_emails: normalizeEmails([...(task.guest_emails ?? []), email]),
  }
}
