import { usePeople } from '#client/chat/shared/usePeople.ts'
import { type ShownActivity, useShownActivity } from '#client/tasks/activity/ActivityFilter.tsx'
import { commentScope } from '#client/tasks/activity/commentScope.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { Feed } from '#client/tasks/activity/Feed.tsx'
import { Story } from '#client/tasks/activity/Story.tsx'
import { useStory } from '#client/tasks/activity/useStory.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'

/** There may be other activity than what the person wants to see. */
const emptyTitles: Partial<Record<ShownActivity, 'Nothing has happened here yet' | 'Nobody has said anything yet'>> = {
  all: 'Nothing has happened here yet',
  comments: 'Nobody has said anything yet',
}

interface TimelineProps {
  targetId?: string | null
  openThread: (commentId: string) => void
}

/** Comments and changes of the open task. */
export function Timeline({ targetId, openThread }: TimelineProps) {
  const t = useText()
  const { task } = useTaskDetail()
  const [shown] = useShownActivity()
  const people = usePeople(task)
  const { blocks, comments, ...story } = useStory(task, targetId ? 'all' : shown)
  return (
    <Feed
      label={t('Activity')}
      scope={commentScope(task.id)}
      known={comments}
      {...story}
      targetId={targetId}
      isTargetThere={blocks.some(block => 'comments' in block && block.comments.some(({ id }) => id === targetId))}
    >
      {!blocks.length && !story.error && (
        <EmptyState icon={RiridaActivity} title={t(emptyTitles[shown] ?? 'No matching activity')} />
      )}
      <Story blocks={blocks} people={people} targetId={targetId} openThread={openThread} />
    </Feed>
  )
}
