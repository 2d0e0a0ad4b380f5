import { useRef, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/sprints/copy.ts'
import { closeSprint } from '#client/sprints/data.ts'
import { proposeDates } from '#client/sprints/space/proposeDates.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isOpenSprint, normalizeConfig } from '#common/sprints/scrumRules.ts'

interface CloseSprintDialogProps {
  space: RecordOf<'Space'>
  sprint: RecordOf<'Sprint'>
  sprints: readonly RecordOf<'Sprint'>[]
  outcome: 'finished' | 'cancelled'
  /** How many tasks are not finished. */
  left: number
  onClose: (isDone: boolean) => void
}

/** Ends a sprint, and asks what becomes of the rest. */
export function CloseSprintDialog({ space, sprint, sprints, outcome, left, onClose }: CloseSprintDialogProps) {
  const t = useText()
  const { formatDate } = useDates()
  const next = sprints.filter(other => other.id !== sprint.id && isOpenSprint(other))
  const isDone = useRef(false)
  const [target, setTarget] = useState(outcome === 'finished' ? (next[0]?.id ?? 'backlog') : 'backlog')
  // A space that follows another one has its dates from there.
  const config = normalizeConfig(space.scrum)
  const [finished_at] = useState(() => new Date().toISOString())
  const ended = { ...sprint, finished_at, status: outcome }
  const follower =
    config.sync_space_id || next.length
      ? undefined
      : {
          name: t('Sprint {0}', sprints.length + 1),
          ...proposeDates([...sprints.filter(({ id }) => id !== sprint.id), ended], config),
        }
  async function close() {
    // Somebody else may have planned the next one meanwhile.
    const unfinished_to = target === 'new' ? (next[0]?.id ?? null) : target === 'backlog' ? null : target
    const planned = target === 'new' ? follower : undefined
    const { moved_tasks } = await closeSprint({ sprint_id: sprint.id, outcome, unfinished_to, next: planned })
    isDone.current = true
    const place = planned ?? next.find(({ id }) => id === unfinished_to) ?? { name: t('Product Backlog') }
    toast({
      title: outcome === 'finished' ? t('Sprint closed') : t('Sprint cancelled'),
      description: moved_tasks > 0 && t('Unfinished tasks moved to {0}: {1}', place.name, moved_tasks),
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
      onClose={() => onClose(isDone.current)}
    >
      {left ? (
        <ChoiceField
          label={t('Unfinished tasks ({0}) go to', left)}
          value={target}
          onChange={setTarget}
          options={[
            ...next.map(({ id, name }) => [id, name] as const),
            ['backlog', t('Product Backlog')],
            ...(follower
              ? [
                  [
                    'new',
                    `${t('New sprint')} · ${formatDate(follower.start_date)} – ${formatDate(follower.end_date)}`,
                  ] as const,
                ]
              : []),
          ]}
        />
      ) : (
        <p>{t('No unfinished task is left in it.')}</p>
      )}
    </FormDialog>
  )
}
