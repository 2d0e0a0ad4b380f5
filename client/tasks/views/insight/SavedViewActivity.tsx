/*
 * Shows a field for new tasks and, below it, what has happened to the tasks of a saved view.
 * Activity fetches the items, drops changes that are not worth telling and turns each item into a
 * sentence with a name in front. Summary words the rest, either a comment or a list of changes,
 * and SavedViewActivityFeed lays it all out by day.
 */
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { silentFields } from '#client/tasks/activity/timeline.ts'
import { QuickCapturePanel } from '#client/tasks/capture/QuickCapturePanel.tsx'
import { useAllCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import type { TaskPlace } from '#client/tasks/TaskTable.tsx'
import { useText } from '#client/tasks/views/insight/copy.ts'
import { getActivityFeed } from '#client/tasks/views/insight/data.ts'
import { SavedViewActivityFeed } from '#client/tasks/views/insight/SavedViewActivityFeed.tsx'
import { useViewAnswer } from '#client/tasks/views/insight/useViewAnswer.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { describeChange } from '#common/tasks/activity/describeChange.ts'
import type { ActivityFeedItem } from '#common/tasks/insight/functions.ts'

/**
 * Counts the items that are asked for. Fewer can appear, because silent changes are removed
 * afterwards.
 */
const MOST_ITEMS = 50

/** What has happened to the tasks of a saved view, below a field for new ones. */
export default function SavedViewActivity({ view }: { view: RecordOf<'View'> }) {
  return (
    <>
      <QuickCapturePanel view={view} />
      <Activity view={view} />
    </>
  )
}

function Activity({ view }: { view: RecordOf<'View'> }) {
  const { answer, error, reload } = useViewAnswer(view, () => getActivityFeed({ view_id: view.id, limit: MOST_ITEMS }))
  const t = useText()
  const people = usePeople({ workspace_id: view.workspace_id ?? '' })
  const { placeOf } = useTaskPlaces()
  // An error takes the place of the feed only while there is no answer to show.
  if (!answer)
    return <UnreadRecords waitingLabel={t('Loading activity')} error={(error as Error) ?? null} reload={reload} />
  // An item whose changes are all silent ends with an empty list and is dropped. A comment has no
  // changes at all, so its length is undefined rather than 0, and it stays.
  const told = answer.items
    .map(item => ({ ...item, changes: item.changes?.filter(({ field }) => !silentFields.includes(field)) }))
    .filter(({ changes }) => changes?.length !== 0)
  // The id of a comment's item is also the id of the comment, which lets the link lead to that
  // comment within the task. Other items get no place.
  return (
    <SavedViewActivityFeed
      activities={told.map(({ id, createdAt, actor, task, ...said }) => ({
        id,
        createdAt,
        task,
        place: said.comment && { comment_id: id, root_comment_id: said.comment.root_comment_id },
        actor: people(actor),
        summary: (
          <>
            <bdi className="font-bold">{people(actor).name}</bdi>{' '}
            <Summary item={{ ...said, task }} place={placeOf(task)} nameOf={email => people(email).name} />
          </>
        ),
      }))}
    />
  )
}

interface SummaryProps {
  item: Pick<ActivityFeedItem, 'task' | 'changes' | 'comment'>
  place: TaskPlace
  nameOf: (email: string) => string
}

/** Words that follow the name of whoever did it. */
function Summary({ item: { task, changes, comment }, place: { statuses }, nameOf }: SummaryProps) {
  // All hooks run before the early return for comments, even though only changes need most of
  // them.
  const t = useText()
  const { language } = useLanguage()
  const { lists } = usePlaces()
  const { labelOf: typeNameOf } = useTaskTypes()
  const { records: customFields } = useAllCustomFields(undefined)
  const priorities = useTaskPriorities(task)
  // Without changes the item is a comment.
  if (!changes) return t('commented: {0}', comment?.text ?? '')
  const listNameOf = (id: string) => lists.find(list => list.id === id)?.name
  // Changes hold ids, emails and raw values, and describeChange needs these lookups to put them
  // into words. A list that is not among the known ones has no name here.
  const around = { language, statuses, nameOf, listNameOf, typeNameOf, customFields, priorities }
  return changes.map(change => describeChange(change, around)).join(t('; '))
}
