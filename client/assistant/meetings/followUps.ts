import type { proposeMeetingFollowUp } from '#common/assistant/meetings/functions.ts'
import type { MeetingReport } from '#common/assistant/meetings/meetingReport.ts'
import type { InputOf } from '#common/core/functions.ts'
import { parseInviteEmailList } from '#common/people/memberEmails.ts'

/** An action item of a report as a task that somebody may make of it. */
export interface FollowUpRow {
  title: string
  /** A plain day, or nothing. */
  dueDate: string
  /** E-mail addresses, as they are typed. */
  assignees: string
  listId: string
  isSelected: boolean
  /** It is a task already. */
  isMade: boolean
}

export interface FollowUpMessage {
  text: string
  channelId: string
}

export const rowsOf = ({ actionItems = [] }: MeetingReport) =>
  actionItems.map(({ title, dueDate, ownerEmail, taskId }): FollowUpRow => ({
    title,
    dueDate: dueDate ?? '',
    assignees: ownerEmail?.includes('@') ? ownerEmail : '',
    listId: '',
    isSelected: false,
    isMade: !!taskId,
  }))

/** What was decided, for those who were not there. */
export const summaryMessage = ({ executiveSummary = '', decisions = [] }: MeetingReport) =>
  [executiveSummary, ...decisions.map(({ summary }) => `• ${summary}`)].join('\n')

const isFilled = ({ title, listId }: FollowUpRow) => !!title.trim() && !!listId

/** What the assistant is asked to propose, or nothing while some of it is missing. */
export function followUpsOf(
  rows: readonly FollowUpRow[],
  { text, channelId }: FollowUpMessage,
): Omit<InputOf<typeof proposeMeetingFollowUp>, 'jobId'> | undefined {
  const selected = rows.map((row, index) => ({ ...row, index })).filter(({ isSelected }) => isSelected)
  const hasMessage = !!text.trim()
  if ((!selected.length && !hasMessage) || !selected.every(isFilled) || (hasMessage && !channelId)) return
  return {
    tasks: selected.map(({ index, title, dueDate, listId, assignees }) => ({
      index,
      title: title.trim(),
      dueDate: dueDate || null,
      listId,
      assigneeEmails: parseInviteEmailList(assignees).map(({ email }) => email),
    })),
    message: hasMessage ? { text, channelId } : undefined,
  }
}
