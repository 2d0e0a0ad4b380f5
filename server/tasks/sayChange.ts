import type { Records } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import { describeChange } from '#common/tasks/activity/describeChange.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { textIn } from '#server/tasks/copy.ts'

type Around = Omit<Parameters<typeof describeChange>[1], 'language'>

/** What notifications say of a change, after the name of whoever made it. They are shorter than the history of the task. */
export function sayChange(change: Records['ActivityLog'], around: Around, language: Language) {
  const t = textIn(language)
  const { field, to } = change
  const day = (value: unknown) => formatDate(String(value), language)
  switch (field) {
    case 'title':
      return t('renamed the task')
    case 'status': {
      const status = findStatusOption(around.statuses, { status: to }) ?? String(to)
      return t('changed status to {0}', localizedStatusLabel(status, language))
    }
    case 'priority':
      return to
        ? t('changed priority to {0}', describeTaskPriority(to, language, around.priorities).label)
        : t('cleared the priority')
    case 'due_date':
      return to ? t('set the due date to {0}', day(to)) : t('removed the due date')
    case 'start_date':
      return to ? t('set the start date to {0}', day(to)) : t('removed the start date')
    case 'time_estimate_minutes':
      return to ? t('set the time estimate to {0} minutes', Number(to)) : t('removed the time estimate')
    case 'list_id':
      return to ? t('moved the task to another list') : t('removed the task from its list')
  }
  return describeChange(change, { ...around, language })
}
