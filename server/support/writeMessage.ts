import type { RecordOf } from '#common/core/records.ts'
import { supportCategoryName } from '#common/support/categories.ts'
import { isSupportClosed, type SupportStatus, supportStatusOf } from '#common/support/codes.ts'
import type { NewSupportMessage } from '#common/support/functions.ts'
import type { SupportFile } from '#common/support/records.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { outside } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { readTasks } from '#server/support/describeCase.ts'
import { openCase } from '#server/support/openCase.ts'
import { readCategories } from '#server/support/readCase.ts'
import { amongStaff, createCaseTask } from '#server/support/staffWorkspace.ts'
import { announceCase, newsOfStaff, settleForCustomer, tellCustomer, tellStaff } from '#server/support/tellOfCase.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'

type Case = RecordOf<'SupportCase'>
type Message = RecordOf<'SupportMessage'>

/** Puts something into the conversation of a case. */
export const note = (c: Changing, case_id: string, message: Partial<Message> & Pick<Message, 'kind' | 'is_staff'>) =>
  c.systemIn(PLATFORM).create('SupportMessage', {
    body: '',
    author_id: c.caller.account,
    ...message,
    case_id,
  })

/**
 * Lets those read the files of a message for whom it is there. Staff read them with the task: where they have deleted it, they do so
 * once there is another one.
 */
export async function openFiles(
  c: Changing,
  { task_id, requester_email }: Case,
  { id: message_id, kind }: Message,
  files: SupportFile[],
  settings: Settings,
  hasTask = true,
) {
  if (!files.length) return
  const openToStaff = async () =>
    hasTask && amongStaff(c, settings).create('SupportFiles', { message_id, task_id, files })
  const openToCustomer = async () =>
    kind === 'SUPPORT_MESSAGE' &&
    c.asSystem.create('SupportFiles', { message_id, reader_email: requester_email, files })
  // Whoever has sent them comes first: they hand on only what they still can read.
  const isOwn = requester_email === c.caller.email
  for (const open of isOwn ? [openToCustomer, openToStaff] : [openToStaff, openToCustomer]) await open()
}

/** Gives a case the first status of its list that means this. Where none does, a case that goes on gets one that leaves it open. */
async function setStatus(c: Changing, record: Case, status: SupportStatus, settings: Settings) {
  const { task, workflow, status: current } = (await readTasks(c, [record], settings))(record)
  const findStage = (isWanted: (meant: SupportStatus) => boolean) =>
    workflow.find(each => isWanted(supportStatusOf(each)))?.value
  const stage =
    findStage(meant => meant === status) ?? findStage(meant => isSupportClosed(current) && !isSupportClosed(meant))
  if (task && stage && current !== status) await changeTask(amongStaff(c, settings), task.id, () => ({ status: stage }))
}

export async function writeMessage(c: Changing, input: NewSupportMessage, settings: Settings) {
  const { case_id, body, internal = false, requests_reply = false, as_team = false, attachments = [] } = input
  if (!body && !attachments.length) throw wrongInput('The message is empty.')
  const { record: found, isStaff } = await openCase(c, case_id, settings)
  // Whoever of the staff has opened a case themselves also answers as staff, but never to themselves.
  const isCustomer = found.requester_id === c.caller.account || !isStaff
  const isNote = internal && isStaff
  const { task, status } = (await readTasks(c, [found], settings))(found)
  const isReopened = isCustomer && !isNote && !task
  const record = isReopened ? await reopen(c, found, body, settings) : found
  const message = await note(c, case_id, {
    kind: isNote ? 'SUPPORT_INTERNAL_NOTE' : 'SUPPORT_MESSAGE',
    is_staff: !isCustomer,
    body,
    attachments,
    is_from_team: as_team && !isCustomer && !isNote,
  })
  await openFiles(c, record, message, attachments, settings, !!task || isReopened)
  if (isNote) {
    announceCase(c, record, true)
    return { id: message.id }
  }

  const now = message.created_date
  const known = await c
    .systemIn(PLATFORM)
    .update('SupportCase', case_id, ({ first_response_at }) =>
      isCustomer ? { last_customer_reply_at: now } : { first_response_at: first_response_at ?? now },
    )
  if (isCustomer) {
    // An answer goes on with what was waiting for it, and with what seemed to be over or was put away.
    if (task?.is_archived) await changeTask(amongStaff(c, settings), task.id, () => ({ is_archived: false }))
    if (task && (status === 'WAITING_CUSTOMER' || isSupportClosed(status)))
      await setStatus(c, known, known.first_response_at ? 'IN_PROGRESS' : 'OPEN', settings)
  } else {
    if (requests_reply) await setStatus(c, known, 'WAITING_CUSTOMER', settings)
    else if (status === 'OPEN') await setStatus(c, known, 'IN_PROGRESS', settings)
  }
  // Nobody need look any more at what this answers.
  if (isCustomer) await settleForCustomer(c, known)
  else await settleForAll(c, [newsOfStaff(case_id)])
  const news = body || attachments.map(({ file_name }) => file_name).join(' · ')
  if (isCustomer) await tellStaff(c, known, news, task?.assignee_email, settings)
  else await tellCustomer(c, known, news)
  announceCase(c, known)
  return { id: message.id }
}

/** Staff have deleted the task, and their customer goes on: that is a new one, which opens the files of all that was said. */
async function reopen(c: Changing, { id, title, category }: Case, description: string, settings: Settings) {
  const { items } = await readCategories(c)
  const question = { id, title, description, category }
  const task = await createCaseTask(c, settings, question, supportCategoryName(category, items)[0])
  const desk = c.systemIn(PLATFORM)
  const messages = await desk.list('SupportMessage', { query: { case_id: id }, limit: 10_000 })
  for (const { id: message_id, kind, author_id, attachments: files = [] } of messages) {
    if (!files.length) continue
    // The customer hands on what they can read, and those of an internal note nobody but its author.
    const [author] = kind === 'SUPPORT_MESSAGE' ? [] : await readAccounts(c.queries, [author_id])
    const by = author ? c.as(outside(author.id, author.email)) : c
    await amongStaff(by, settings).create('SupportFiles', { message_id, task_id: task.id, files })
  }
  return desk.update('SupportCase', id, { task_id: task.id, resolved_at: null })
}
