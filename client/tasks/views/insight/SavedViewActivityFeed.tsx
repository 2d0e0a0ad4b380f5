/*
 * Lays out activities that are already worded, in one section per day. It knows nothing of changes
 * or comments: the summary arrives as a finished node, and the rest is an avatar, a link to the
 * task and the age of the entry. Nothing is sorted here, so the order of the activities given is
 * the order on the page.
 */
import '#client/tasks/views/insight/insight.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useText } from '#client/tasks/views/insight/copy.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import type { PersonFields } from '#client/ui/people/personProfile.ts'

export interface ShownActivity {
  id: string
  summary: ReactNode
  createdAt: string
  /**
   * Without an actor a plain icon stands in the place of the avatar.
   */
  actor?: PersonFields
  /**
   * Without a task the entry has no link.
   */
  task?: { id: string; title: string; task_code?: string }
  /** Where in the task it stands. */
  place?: Parameters<typeof taskAddress>[1]
}

/** What has happened, day by day, the newest first. */
export function SavedViewActivityFeed({ activities }: { activities: readonly ShownActivity[] }) {
  const t = useText()
  const { dayOf, dayName } = useDays()
  const { formatDate } = useDates()
  const ageLabel = useAgeLabel()
  if (!activities.length)
    return <AppEmptyState icon={RiridaActivity} title={t('No activity yet. Start by creating tasks!')} />
  // A Map keeps the order in which its keys were first set, so the day of the first activity comes
  // first. Three activities on Monday, Sunday and Monday give two sections, Monday with two
  // entries and then Sunday.
  const days = new Map<string, ShownActivity[]>()
  for (const activity of activities) {
    const day = dayOf(activity.createdAt)
    days.set(day, [...(days.get(day) ?? []), activity])
  }
  // The heading is named after the first entry of its day, which exists because a day enters the
  // map only together with an activity. The exact time is in the tooltip, as the label tells only
  // the age.
  return (
    <div className="insight-feed">
      {[...days].map(([day, items]) => (
        <section key={day}>
          <h2>{dayName(items[0]!.createdAt)}</h2>
          <ul>
            {items.map(({ id, summary, createdAt, actor, task, place }) => (
              <li key={id}>
                {actor ? <PersonAvatar profile={actor} size={24} aria-hidden /> : <RiridaActivity size={16} />}
                <div>
                  <p>{summary}</p>
                  {task && (
                    <Link to={taskAddress(task.id, place)}>
                      <bdi>{task.title}</bdi>{' '}
                      <small dir="ltr" className="whitespace-nowrap">
                        {task.task_code}
                      </small>
                    </Link>
                  )}
                </div>
                <time dateTime={createdAt} title={formatDate(createdAt, { dateStyle: 'long', timeStyle: 'short' })}>
                  {ageLabel(createdAt)}
                </time>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}
