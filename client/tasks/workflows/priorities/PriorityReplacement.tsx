/*
 * Turns the priorities that tasks still use after their removal into the texts, rows and choices
 * of a `ReplacementDialog`. The old ones are described from `before` and the choices from `rows`,
 * while the error, the saving state and both callbacks pass through `rest` unchanged.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { ReplacementDialog } from '#client/tasks/workflows/ReplacementDialog.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { describeTaskPriority, type TaskPriority } from '#common/tasks/priorities.ts'
import type { PriorityInUse } from '#common/workflows/functions.ts'

interface PriorityReplacementProps {
  /**
   * Each entry gives a priority's value and how many tasks have it. A count of 1 picks the
   * singular text, and any other number the plural.
   */
  used: PriorityInUse['affected_priorities']
  /** The priorities before the change. */
  before: readonly TaskPriority[]
  /** From these people choose. */
  rows: readonly TaskPriority[]
  error: string
  isSaving: boolean
  onCancel: () => void
  onReplace: (replacements: Record<string, string>) => void
}

/** Asks which priority the tasks of a deleted one are to have. */
export function PriorityReplacement({ used, before, rows, ...rest }: PriorityReplacementProps) {
  const t = useText()
  const { language } = useLanguage()
  // Each side needs its own list for names and flags: a removed priority is no longer among
  // `rows`, so its label has to be looked up in `before`.
  return (
    <ReplacementDialog
      title={t('Different priorities')}
      description={t(
        'These removed priorities are still used. Choose a new priority for their tasks before applying the change.',
      )}
      words={{
        before: t('Old priority'),
        after: t('New priority'),
        select: t('Select priority'),
        search: t('Search priorities...'),
        none: t('No priorities found.'),
      }}
      used={used.map(({ value, count }) => ({
        value,
        name: describeTaskPriority(value, language, before).label,
        look: <TaskPriorityFlag value={value} priorities={before} />,
        count: count === 1 ? t('{0} task', count) : t('{0} tasks', count),
      }))}
      groups={[
        {
          options: rows.map(({ value }) => ({
            value,
            name: describeTaskPriority(value, language, rows).label,
            look: <TaskPriorityFlag value={value} priorities={rows} />,
          })),
        },
      ]}
      {...rest}
    />
  )
}
