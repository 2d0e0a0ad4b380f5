import { useEffect } from 'react'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { findRefusedTaskEdits } from '#client/core/tasks/useRefusedTaskEdits.ts'
import { subscribeToTaskEdits } from '#client/core/tasks/useUnsentTaskEdits.ts'
import { openRefusedEdits } from '#client/tasks/openRefusedEdits.ts'
import { textIn } from '#client/tasks/refused/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

/** Tells on any page when the server refuses what somebody wrote without a connection, and what an earlier page has left. */
export default function RefusedEditsCompanion() {
  useEffect(() => {
    const waiting = new Set<string>()
    function follow() {
      // Whoever waits for the answer is told at once, where they write.
      if (findRefusedTaskEdits().some(({ mutation_id }) => waiting.delete(mutation_id))) tell()
      for (const { state, error, mutation_id } of taskEditStore.pending())
        if (state === 'PENDING' && error) waiting.add(mutation_id)
    }
    if (findRefusedTaskEdits().length) tell()
    follow()
    return subscribeToTaskEdits(follow)
  }, [])
  return null
}

function tell() {
  const t = textIn()
  toast({
    variant: 'destructive',
    title: t('Something you wrote was not saved.'),
    action: <ToastAction onClick={() => openRefusedEdits()}>{t('Show')}</ToastAction>,
  })
}
