import type { TaskFields } from '#common/tasks/records.ts'

type Fields = Record<string, unknown>

/** Some fields of a task have several names. What people send under any of them becomes one. */
export function withOneName({ name, assignee_email, status_value, task_status, ...patch }: Fields): Fields {
  const one: Fields = {
    title: patch.title ?? name,
    status: patch.status ?? status_value ?? task_status,
    assignee_emails:
      patch.assignee_emails ?? (assignee_email === undefined ? undefined : [assignee_email || []].flat()),
  }
  for (const [field, value] of Object.entries(one)) if (value !== undefined) patch[field] = value
  return patch
}

/** What is read under two names is stored under both. */
export function withAllNames<Patch extends Partial<TaskFields>>(patch: Patch): Patch {
  const { title, assignee_emails: people } = patch
  return {
    ...patch,
    ...(title !== undefined && { name: title }),
    ...(people && { assignee_email: people[0] ?? null }),
  }
}
