import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { BoardPlace } from '#client/ui/table/boardContext.ts'
import type { Language } from '#common/core/text/language.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/** The column of a status on a board. Also tasks without a status have one. */
export const statusPlace = ({ status, count }: CountedStatus, language: Language): BoardPlace => ({
  id: `status:${status.value ?? ''}`,
  label: localizedStatusLabel(status, language),
  count,
})
