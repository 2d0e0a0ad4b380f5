import { useEffect } from 'react'
import { recordStore } from '#client/core/data/records.ts'
import type { TaskEdit } from '#client/core/tasks/keptEdits.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { findRefusedTaskEdits } from '#client/core/tasks/useRefusedTaskEdits.ts'
import { subscribeToTaskEdits } from '#client/core/tasks/useUnsentTaskEdits.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { openRefusedEdits } from '#client/tasks/openRefusedEdits.ts'
import { textIn } from '#client/tasks/refused/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

/** Tells on any page when the server refuses what somebody wrote without a connection, and what an earlier page has left. */
export default function RefusedEditsCompanion() {
  useEffect(() => {
    const waiting = new Set<string>()
    function follow() {
      const edits = taskEditStore.pending()
      // Whoever waits for the answer is told at once, where they write.
      const refused = edits.filter(edit => edit.state === 'REVIEW_REQUIRED' && waiting.delete(edit.mutation_id))
      const written = new Set(findRefusedTaskEdits().map(edit => edit.mutation_id))
      if (refused.some(edit => written.has(edit.mutation_id))) tell()
      for (const edit of refused) if (!written.has(edit.mutation_id)) tellOfChange(edit)
      for (const { state, error, mutation_id } of edits) if (state === 'PENDING' && error) waiting.add(mutation_id)
    }
    if (findRefusedTaskEdits().length) tell()
    follow()
    return subscribeToTaskEdits(follow)
  }, [])
  return null
}

/** Of a status, a date or a person there is nothing to keep, but nobody should find it changed back without a word. */
function tellOfChange({ task_id, error }: TaskEdit) {
  const t = textIn()
  const title = (recordStore.find('Task', task_id) as { title?: string } | undefined)?.title
  toast({
    variant: 'destructive',
    title: title ? t('“{0}” stays as it was.', title) : t('A task stays as it was.'),
    description: error && localizeUiError(error),
  })
}

function tell() {
  const t = textIn()
  toast({
    variant: 'destructive',
    title: t('Something you wrote was not saved.'),
    action: <ToastAction onClick={() => openRefusedEdits()}>{t('Show')}</ToastAction>,
  })
}
