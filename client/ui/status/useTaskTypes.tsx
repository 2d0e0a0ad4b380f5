import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { DEFAULT_TASK_TYPES, findTaskType, taskTypeLabel } from '#common/tasks/types/taskTypes.ts'

type TaskType = RecordOf<'TaskType'>

/** Those that came with the workspace first, and then all others by their names. */
function inOrder(types: readonly TaskType[], language: Language) {
  const placeOf = ({ value }: TaskType) => {
    const at = DEFAULT_TASK_TYPES.findIndex(type => type.value === value)
    return at < 0 ? DEFAULT_TASK_TYPES.length : at
  }
  const label = ({ value }: TaskType) => taskTypeLabel(value, language, types)
  return types.toSorted((a, b) => placeOf(a) - placeOf(b) || label(a).localeCompare(label(b), language))
}

/** What a task can be in a workspace, and how that is shown. */
export function useTaskTypes(workspaceId?: string | null) {
  const { language } = useLanguage()
  const { records, isLoading, error, reload } = useRecords(
    'TaskType',
    {},
    { workspaceId: workspaceId ?? undefined, isWhole: true },
  )
  const types = useMemo(() => inOrder(records, language), [records, language])
  const shown = useMemo(() => {
    const labelOf = (type: string | null | undefined) => taskTypeLabel(type, language, types)
    return {
      types,
      labelOf,
      /** The value by which a task's type stands in the menu. */
      valueOf: (type: string | null | undefined) => findTaskType(types, type)?.value ?? type ?? '',
      /** For a ChoiceMenu. */
      options: types.map(({ value, icon }) => ({
        value,
        name: labelOf(value),
        look: (
          <span className="flex items-center gap-sm">
            <NamedIcon name={icon} size={16} />
            <bdi>{labelOf(value)}</bdi>
          </span>
        ),
      })),
    }
  }, [types, language])
  return { ...shown, isLoading, error, reload }
}
