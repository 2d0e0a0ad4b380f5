import { type TaskAccessCheck, taskAccess } from '#client/core/tasks/taskAccess.ts'
import { submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'
import { textIn } from '#client/tasks/rules/copy.ts'
import { mentionError } from '#client/tasks/rules/errors.ts'
import type { ConfirmDialogOptions } from '#client/ui/kit/useAppDialogs.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { accessPatchFor, taskRecipients } from '#common/tasks/taskInvolvement.ts'

type Task = RecordOf<'Task'>
/** What somebody is about to become on a task. */
type Reason = 'shared' | 'assigned' | 'followed' | 'mentioned'
/** Whether they reach it: only it and not its space, not even the task, or nobody can say. */
type Reach = 'allowed' | 'space' | 'task' | 'unknown'

interface Wish {
  task: Task
  targetEmail: string
  reason?: Reason
  language?: Language
  /** Asks the person. Without it, a task can be shared and nobody added to it. */
  confirm?: (options: ConfirmDialogOptions) => Promise<boolean>
}

interface Outcome {
  allowed: boolean
  task: Task
  /** Goes along with the change of the followers: nothing is stored yet. */
  accessPatch?: Partial<Task>
}

function reachOf({ hasAccess, hasSpaceAccess }: Partial<TaskAccessCheck>, reason: Reason): Reach {
  if (typeof hasAccess !== 'boolean') return 'unknown'
  if (!hasAccess) return 'task'
  if (reason !== 'assigned' && reason !== 'followed') return 'allowed'
  return hasSpaceAccess === undefined ? 'unknown' : hasSpaceAccess ? 'allowed' : 'space'
}

/**
 * Sees to it that somebody can open a task before they are named on it. The signed-in person is asked where this opens the
 * task to them: that one task, and never the space around it.
 */
export async function ensureRecipientTaskAccess({
  task,
  targetEmail,
  reason = 'shared',
  language,
  confirm,
}: Wish): Promise<Outcome> {
  const email = normalizeEmail(targetEmail)
  if (!task.id || !email) return { allowed: true, task }

  let answer: Partial<TaskAccessCheck> = {}
  try {
    answer = await taskAccess.checkUserAccess(task.id, email, { reason })
  } catch (error) {
    if (reason === 'mentioned') throw mentionError('MENTION_ACCESS_CHECK_FAILED', error)
    console.warn('Unable to preflight task recipient access; confirmation is required.', error)
  }
  const reach = reachOf(answer, reason)
  if (reason === 'mentioned' && reach === 'unknown') throw mentionError('MENTION_ACCESS_CHECK_FAILED')
  if (reason === 'mentioned' && reach === 'task' && answer.canShare === false)
    throw mentionError('MENTION_ACCESS_REQUIRED')
  // Whoever sees a task because of its space is still shown it when somebody shares it with them.
  if (reach === 'allowed' && (reason !== 'shared' || taskRecipients(task).includes(email)))
    return { allowed: true, task }

  const isAgreed = confirm
    ? await confirm(questionOf(task, reason, reach, answer.isIntern, language))
    : reason === 'shared'
  if (!isAgreed) return { allowed: false, task }
  // Being assigned opens the task, and so does following it, for those who may not share it otherwise.
  const isOpened = reason === 'assigned' || (reason === 'followed' && answer.canShare === false)
  if (reach === 'space' || isOpened) return { allowed: true, task }
  const accessPatch = accessPatchFor(task, email)
  if (reason === 'followed') return { allowed: true, task: { ...task, ...accessPatch }, accessPatch }
  const saved = await submitTaskUpdate(task.id, accessPatch, { ...task })
  return { allowed: true, task: saved.task }
}

function questionOf(
  { title }: Task,
  reason: Reason,
  reach: Reach,
  isIntern?: boolean,
  language?: Language,
): ConfirmDialogOptions {
  const t = textIn(language)
  const name = title || t('this task')
  const isAdded = reason === 'assigned' || reason === 'followed'
  const role = t(reason === 'assigned' ? 'as an assignee' : reason === 'followed' ? 'to Notify' : 'in this activity')
  const describe = () => {
    if (reach === 'space')
      return t(
        'This person can access “{0}” but not its Space directly. Do you want to add them {1}? This will not grant access to the whole Space.',
        name,
        role,
      )
    if (reach === 'unknown')
      return t(
        "We couldn't verify this person's access to “{0}”. Do you want to add them {1}? They will receive task-only access if needed, not access to the whole Space.",
        name,
        role,
      )
    if (isAdded)
      return t(
        "This person doesn't have access to “{0}”. Do you want to add them {1}? Confirming gives them access only to this task and does not grant access to the whole Space.",
        name,
        role,
      )
    if (reach === 'allowed')
      return t('This person can open “{0}” already. After you confirm, it will appear in their Shared with me.', name)
    return t(
      "This user doesn't have access to “{0}”. Do you want to share this task with them? After you confirm, it will appear in their Shared with me and they will receive “Task {0} Shared with you” in Inbox.",
      name,
    )
  }
  const agree = () => {
    if (reason === 'assigned') return t('Add assignee')
    if (reason === 'followed') return t('Add to Notify')
    return reach === 'task' ? t('Share task') : t('Continue')
  }
  return {
    title: reach === 'task' && !isAdded ? t('Share “{0}”?', name) : t('Add person to “{0}”?', name),
    emphasis: isIntern && t('This User is an Intern'),
    description: describe(),
    confirmLabel: agree(),
    cancelLabel: t('No'),
  }
}
