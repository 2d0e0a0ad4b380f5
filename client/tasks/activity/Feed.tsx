import '#client/chat/shared/stream/Stream.css'
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { copyMarked } from '#client/chat/shared/composer/copyStored.ts'
import { followSpeaker } from '#client/chat/shared/outgoing/createOutbox.ts'
import { WaitingMessages } from '#client/chat/shared/outgoing/WaitingMessages.tsx'
import { holdPlace } from '#client/chat/shared/stream/holdPlace.ts'
import { Edge, End, UNCOUNTED_ROOM } from '#client/chat/shared/stream/StreamEdges.tsx'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { outgoingComments } from '#client/tasks/activity/outgoingComments.ts'
import type { Comment } from '#client/tasks/activity/timeline.ts'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'

interface FeedProps {
  label: string
  isLoading: boolean
  error?: Error | null
  reload: () => void
  hasOlder: boolean
  loadOlder: () => void
  /** How much is known. */
  size: number
  /** The comment that the person came for. */
  targetId?: string | null
  isTargetThere: boolean
  /** The place in which people write, and what stands there already. */
  scope: string
  known: readonly Comment[]
  children: ReactNode
}

/** What happens to a task, the newest at the bottom. It reads on when somebody scrolls up. */
export function Feed({ label, isLoading, error, hasOlder, size, targetId, isTargetThere, ...feed }: FeedProps) {
  const t = useText()
  const { loadOlder, reload, scope, known, children } = feed
  const [isNearEnd, setIsNearEnd] = useState(true)
  const scroller = useRef<HTMLDivElement>(null)
  const place = useRef<ReturnType<typeof holdPlace>>(null)
  useLayoutEffect(() => {
    place.current = holdPlace(scroller.current!)
    return place.current.stop
  }, [])

  const shownTarget = isTargetThere && !isLoading ? targetId : null
  useLayoutEffect(() => {
    const stream = scroller.current!
    const comment =
      shownTarget && stream.querySelector<HTMLElement>(`[data-task-activity-comment-id="${CSS.escape(shownTarget)}"]`)
    if (!comment) return
    place.current!.show(comment, Math.max(16, (stream.clientHeight - comment.offsetHeight) / 2))
    comment.focus({ preventScroll: true })
  }, [shownTarget])
  const isSought = !!targetId && !isTargetThere && hasOlder && !isLoading && !error
  useEffect(() => {
    if (isSought) loadOlder()
  }, [isSought, loadOlder, size])

  const toEnd = () => place.current?.toEnd()
  // Whoever writes something wants to see it.
  useEffect(() => followSpeaker(scope, () => place.current?.toEnd()), [scope])

  return (
    <div className="chat-stream-frame">
      <div
        ref={scroller}
        className="chat-stream"
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls it too
        tabIndex={0}
        role="log"
        aria-label={label}
        aria-busy={isLoading}
        onCopy={copyMarked}
      >
        <div className="chat-stream-content">
          {hasOlder && !isLoading && !error && <Edge key={size} onNear={loadOlder} room={UNCOUNTED_ROOM} />}
          {isLoading ? <ContentSkeleton variant="messages" /> : <div className="chat-known">{children}</div>}
          <WaitingMessages outbox={outgoingComments} scope={scope} known={known} />
          <End onChange={setIsNearEnd} />
          {error && (
            <Notice tone="danger" onRetry={reload}>
              {localizeUiError(error) || t('The activity could not be loaded.')}
            </Notice>
          )}
        </div>
        {!isNearEnd && !isLoading && (
          <div className="contents" aria-live="off">
            <Button variant="secondary" size="sm" className="chat-to-latest" onClick={toEnd}>
              <RiridaArrowDown size={16} />
              {t('Newest activity')}
            </Button>
          </div>
        )}
      </div>
    </div>
  )
}
