import { useState } from 'react'
import { useText } from '#client/sprints/copy.ts'
import { closeSprint } from '#client/sprints/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isOpenSprint } from '#common/sprints/scrumRules.ts'

interface CloseSprintDialogProps {
  sprint: RecordOf<'Sprint'>
  sprints: readonly RecordOf<'Sprint'>[]
  outcome: 'finished' | 'cancelled'
  /** How many tasks are not finished. */
  left: number
  onClose: () => void
}

/** Ends a sprint, and asks what becomes of the rest. */
export function CloseSprintDialog({ sprint, sprints, outcome, left, onClose }: CloseSprintDialogProps) {
  const t = useText()
  const next = sprints.filter(other => other.id !== sprint.id && isOpenSprint(other))
  const [target, setTarget] = useState(outcome === 'finished' ? (next[0]?.id ?? 'backlog') : 'backlog')
  async function close() {
    const unfinished_to = target === 'backlog' ? null : target
    const { moved_tasks } = await closeSprint({ sprint_id: sprint.id, outcome, unfinished_to })
    const place = next.find(({ id }) => id === unfinished_to)?.name ?? t('Product Backlog')
    toast({
      title: outcome === 'finished' ? t('Sprint closed') : t('Sprint cancelled'),
      description: moved_tasks > 0 && t('Unfinished tasks moved to {0}: {1}', place, moved_tasks),
    })
  }
  return (
    <FormDialog
      title={outcome === 'finished' ? t('Close “{0}”', sprint.name) : t('Cancel “{0}”', sprint.name)}
      description={t('The sprint stays in the reports as it is now.')}
      saveLabel={outcome === 'finished' ? t('Close sprint') : t('Cancel sprint')}
      closeLabel={t('Back')}
      tone={outcome === 'cancelled' ? 'danger' : undefined}
      save={close}
      onClose={onClose}
    >
      {left ? (
        <ChoiceField
          label={t('Unfinished tasks ({0}) go to', left)}
          value={target}
          onChange={setTarget}
          options={[...next.map(({ id, name }) => [id, name] as const), ['backlog', t('Product Backlog')]]}
        />
      ) : (
        <p>{t('No unfinished task is left in it.')}</p>
      )}
    </FormDialog>
  )
}
