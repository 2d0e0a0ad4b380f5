import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ensureRecipientTaskAccess } from '#client/tasks/rules/sharedTaskAccess.ts'
import { useWhyAlone } from '#client/tasks/shared/useWhyAlone.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>
type Reason = NonNullable<Parameters<typeof ensureRecipientTaskAccess>[0]['reason']>

/**
 * Sees to it that people can open a task before they are named on it, one after the other, and asks where this opens it to
 * them. Answers what has to be stored with their names for that, or null if the person does not want it.
 */
export function useAdmittance() {
  const own = normalizeEmail(useAuth().user?.email)
  const whyAlone = useWhyAlone()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  return async function admit(task: Task, emails: Iterable<string>, reason: Reason) {
    let latest = task
    let accessPatch: Partial<Task> = {}
    const isAlone = whyAlone(task)
    if (isAlone && [...emails].some(email => normalizeEmail(email) !== own)) {
      toast({ variant: 'destructive', title: isAlone })
      return null
    }
    for (const targetEmail of new Set(emails)) {
      const outcome = await ensureRecipientTaskAccess({ task: latest, targetEmail, reason, language, confirm })
      if (!outcome.allowed) return null
      latest = outcome.task
      accessPatch = { ...accessPatch, ...outcome.accessPatch }
    }
    return accessPatch
  }
}
