import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { interactionErrorText } from '#client/interactions/interactionErrorText.ts'
import { getSharedWork } from '#client/interactions/work/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { SharedWork } from '#common/interactions/work/functions.ts'

const kinds = ['Interaction', 'SharedTask', 'Folder', 'List', 'EntityAccess']

/** What two workspaces have in their shared space, and the one way in which the screens change it. */
export function useSharedWork(id: string, workspace_id: string) {
  const { language } = useLanguage()
  const { answer, error, reload, show } = useAnswer(
    () => getSharedWork({ id, workspace_id }),
    ({ entity }) => kinds.includes(entity),
    `${id} ${workspace_id}`,
  )
  const [isBusy, setIsBusy] = useState(false)

  /** Does one thing after the other, and shows what came of it. Answers whether it has worked. */
  async function change(work: () => Promise<SharedWork>, failed: string) {
    if (isBusy) return false
    setIsBusy(true)
    try {
      show({ answer: await work() })
      return true
    } catch (problem) {
      toast({ variant: 'destructive', title: failed, description: interactionErrorText(problem, language) })
      return false
    } finally {
      setIsBusy(false)
    }
  }
  return { work: answer, error, reload, isBusy, change }
}
export type SharedWorkState = ReturnType<typeof useSharedWork>
