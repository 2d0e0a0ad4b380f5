import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { taskTitleFromMessage } from '#common/tasks/taskTitleFromMessage.ts'
import type { TranscriptTurn } from '#common/transcripts/groupTranscriptSegments.ts'
import type { TurnTaskSuggestion } from '#common/transcripts/records.ts'
import type { TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'

interface TurnTasksProps {
  call: Pick<RecordOf<'CallSession'>, 'id' | 'workspace_id'>
  turn: TranscriptTurn
  reportActions: readonly TurnTaskSuggestion[]
  /** The `client_request_id` of all tasks that were made of this call. */
  made: ReadonlySet<string | undefined>
}

interface Entry {
  id: string
  action: TurnTaskSuggestion
  source: TranscriptSegment
}

/** What was found in a turn, or all of it if nothing was. */
function findEntries({ segments, ...turn }: TranscriptTurn, reportActions: readonly TurnTaskSuggestion[]): Entry[] {
  const found = segments.flatMap(source => {
    const own = source.metadata?.suggested_tasks ?? []
    const reported = reportActions.filter(({ evidenceSegmentIds }) => evidenceSegmentIds?.at(-1) === source.id)
    return (own.length ? own : reported).map((action, at) => ({ id: `${source.id}-${at}`, action, source }))
  })
  return found.length ? found : [{ id: `${turn.id}-manual`, action: { title: turn.text }, source: turn }]
}

/** Makes tasks of what somebody has said, each only once. */
export function TurnTasks({ call, turn, reportActions, made }: TurnTasksProps) {
  const t = useText()
  const email = useAuth().user?.email
  const workspaceId = call.workspace_id ?? undefined
  const keyOf = ({ id }: Entry) => `meeting-transcript:${id}`
  const isMade = (entry: Entry) => !!entry.action.taskId || made.has(keyOf(entry))

  function begin({ action, source }: Entry, submitOnceKey: string) {
    const { title, ownerEmail, dueDate } = action
    openTaskCreation({
      workspaceId,
      submitOnceKey,
      values: {
        title: taskTitleFromMessage(title),
        description: `${source.speaker}\n${source.text}`,
        assignee_emails: ownerEmail?.includes('@') ? [ownerEmail] : [],
        due_date: dueDate,
        source_call_id: source.call_id,
        source_transcript_id: source.id,
      },
    })
  }
  return findEntries(turn, reportActions).map(entry => {
    const { id, action } = entry
    const isManual = id === `${turn.id}-manual`
    const isMine = action.ownerEmail?.trim().toLowerCase() === email
    const label = isManual
      ? t('Create task')
      : `${isMine ? t('Suggested for you') : t('Review task')} · ${action.title}`
    return (
      <Button
        key={id}
        variant="ghost"
        size="sm"
        data-quiet={isManual && !isMade(entry)}
        disabled={isMade(entry)}
        onClick={() => begin(entry, keyOf(entry))}
      >
        {isMade(entry) ? t('Task created') : label}
      </Button>
    )
  })
}
