import { Bubble } from '#client/chat/shared/stream/Bubble.tsx'
import { Said } from '#client/chat/shared/stream/Said.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { toggleCommentReaction } from '#client/tasks/activity/data.ts'
import type { Comment } from '#client/tasks/activity/timeline.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'

interface CommentsProps {
  /** What one person has said without a break. */
  comments: readonly Comment[]
  isContinued?: boolean
  people: ReturnType<typeof usePeople>
  /** The comment that the person came for. */
  targetId?: string | null
  /** Without it there are no threads, as within one. */
  openThread?: (commentId: string) => void
}

export function Comments({ comments, isContinued, people, targetId, openThread }: CommentsProps) {
  const { formatDate } = useDates()
  const { user } = useAuth()
  const { capabilities } = useTaskDetail()
  const [first] = comments as [Comment]
  const { name, avatar_url } = people(first.created_by)
  const isOwn = first.created_by === user?.email
  const time = ({ created_date }: Comment) => (
    <time dateTime={created_date} title={formatDate(created_date, { dateStyle: 'full', timeStyle: 'short' })}>
      {formatDate(created_date, { timeStyle: 'short' })}
    </time>
  )
  return (
    <Said
      isOwn={isOwn}
      name={name}
      avatarUrl={avatar_url}
      time={time(first)}
      end={isOwn && time(comments.at(-1)!)}
      isContinued={isContinued}
    >
      {comments.map(comment => {
        const { id, client_request_id, body_rich, reply_count = 0, reply_emails = [] } = comment
        const isWaiting = 'optimistic' in comment && !!comment.optimistic
        return (
          <Bubble
            key={client_request_id}
            said={comment}
            isOwn={isOwn}
            people={people}
            react={
              capabilities.canComment && !isWaiting
                ? (emoji, isOn) => toggleCommentReaction({ comment_id: id, emoji, isOn })
                : undefined
            }
            thread={
              openThread && !isWaiting
                ? { count: reply_count, emails: reply_emails, open: () => openThread(id) }
                : undefined
            }
            attributes={{
              dir: detectTextDirection(body_rich),
              tabIndex: -1,
              'data-task-activity-comment-id': id,
              'data-anchor': id === targetId || undefined,
              'data-waiting': isWaiting || undefined,
            }}
          />
        )
      })}
    </Said>
  )
}
