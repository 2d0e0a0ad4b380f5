import type { AssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { BriefingItem, DailyBriefing } from '#common/assistant/settings/briefing.ts'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { assignedTo } from '#common/interactions/work/assignedTo.ts'
import { formatMeetingTimeRange } from '#common/meetings/formatMeetingTimeRange.ts'
import { hasTakenPlace } from '#common/meetings/isMeetingOver.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import { rankFocusTasks } from '#common/tasks/focus.ts'
import { taskDueBucket, taskDueDateKey } from '#common/tasks/taskVocabulary.ts'
import { listMeetingsOn } from '#server/assistant/listMeetingsOn.ts'
import { type Narrowed, narrowed } from '#server/assistant/narrowed.ts'
import { textIn } from '#server/assistant/settings/copy.ts'
import { listOwnMeetings } from '#server/assistant/settings/listOwnMeetings.ts'
import { listConversations } from '#server/chat/shared/listConversations.ts'
import type { Reading } from '#server/core/feature.ts'
import { findRoutedTasks } from '#server/interactions/shared/findRoutedTasks.ts'
import { readAllPriorities } from '#server/planning/shared/readAllPriorities.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'

/** So many of one sort somebody still reads. */
const MOST_ITEMS = 10
/** More tasks than anybody has in hand. */
const ENOUGH = 5000
const SOON_DAYS = 3
const SHORT_DAY = { weekday: 'short', month: 'short', day: 'numeric' } as const

interface Asked {
  settings: AssistantSettings
  language: Language
  now?: Date
}

/** Puts together what waits for the caller today, as far as they let the assistant read it. */
export async function buildBriefing(
  c: Reading,
  { settings, language, now = new Date() }: Asked,
): Promise<DailyBriefing> {
  const t = textIn(language)
  const { timeZone, scopeMode } = settings
  const reads = narrowed(c, settings)
  const { day } = clockIn(timeZone, now)
  const [{ name }, tasks, meetings, talks] = await Promise.all([
    c.get('Workspace', c.caller.workspace),
    findTasks(c, reads, day),
    findMeetings(c, reads, day, { timeZone, now }),
    findTalks(c, settings),
  ])

  const toTask = ({ id, title }: RecordOf<'Task'>): BriefingItem => ({ id, title, type: 'Task', taskId: id })
  const withDay = (task: RecordOf<'Task'>) => ({
    ...toTask(task),
    detail: t('Due {0}', formatDate(taskDueDateKey(task, dayOf), language, SHORT_DAY)),
  })
  const toMeeting = (meeting: RecordOf<'Meeting'>): BriefingItem => ({
    id: meeting.id,
    title: meeting.title,
    type: 'Meeting',
    detail: formatMeetingTimeRange({ ...meeting, timezone: timeZone }, language),
  })
  const toTalk = ({ id, name = '', otherParticipant: other, unread_count, mention_count }: Talk): BriefingItem => ({
    id,
    title: other ? other.full_name || other.email : name,
    channelId: id,
    detail: mention_count ? t('Mentions: {0}', mention_count) : t('Unread messages: {0}', unread_count),
  })
  const mentioned = await findMentions(c, reads)
  function section(key: string, title: string, all: BriefingItem[]) {
    const items = all.slice(0, MOST_ITEMS)
    const rest = all.length - items.length
    if (rest) items.push({ id: 'more', title: t('and {0} more', rest) })
    return { key, title, count: all.length, items }
  }
  return {
    title: t('Daily briefing for {0}', formatDate(day, language, { dateStyle: 'full' })),
    coverage:
      scopeMode === 'all'
        ? t('Your meetings, tasks, mentions and unread conversations in {0}.', name)
        : t('Only what lies in the spaces and channels that you have chosen for Orlek in {0}.', name),
    sections: [
      section('meetings', t('Meetings today'), meetings.map(toMeeting)),
      section('overdue', t('Overdue tasks'), tasks.overdue.map(withDay)),
      section('today', t('Due today'), tasks.today.map(toTask)),
      section('soon', t('Due soon'), tasks.soon.map(withDay)),
      section('mentions', t('Mentions of you'), [
        ...talks.filter(({ mention_count }) => mention_count).map(toTalk),
        ...mentioned,
      ]),
      section('conversations', t('Unread conversations'), talks.filter(talk => !talk.mention_count).map(toTalk)),
    ],
  }
}

/** What the caller is assigned to, and what they keep for themselves: the most pressing first. */
async function findTasks(c: Reading, reads: Narrowed, today: string) {
  const lean = { projection: 'task_count', limit: ENOUGH }
  const inUse = notPutAway(await readPutAway(c))
  const { query, where } = assignedTo([c.caller.email, ...(await findRoutedTasks(c))])
  const [assigned, personal] = await Promise.all([
    reads.list('Task', { query, where: [...inUse, ...where], ...lean }),
    reads.list('Task', { query: { personal_list: true }, where: inUse, ...lean }),
  ])
  const tasks = [...new Map([...assigned, ...personal].map(task => [task.id, task])).values()]
  const ranked = rankFocusTasks(tasks, await readAllPriorities(c), { limit: Infinity, today })
  const dueIn = (bucket: string) => ranked.filter(task => taskDueBucket(task, today, dayOf) === bucket)
  const last = addDays(today, SOON_DAYS)
  return {
    overdue: dueIn('overdue'),
    today: dueIn('today'),
    soon: dueIn('next').filter(task => taskDueDateKey(task, dayOf) <= last),
  }
}
const dayOf = (date: Date) => date.toISOString().slice(0, 10)

async function findMeetings(
  c: Reading,
  reads: Narrowed,
  today: string,
  { timeZone, now }: { timeZone: string; now: Date },
) {
  const all = await listMeetingsOn({ from: today, until: today, timeZone }, search => listOwnMeetings(c, reads, search))
  return all.filter(meeting => !hasTakenPlace(meeting, now.getTime()))
}

type Talk = Awaited<ReturnType<typeof listConversations>>[number]

/** Conversations with something new for the caller, those of this workspace and what people write to them alone. */
async function findTalks(c: Reading, { scopeMode, channelIds, crossWorkspace }: AssistantSettings) {
  const talks = await listConversations(c, scopeMode === 'selected' ? channelIds : undefined)
  const isQuiet = ({ notification_mode }: Talk) => notification_mode === 'none'
  const isHere = ({ workspace_id }: Talk) => crossWorkspace || !workspace_id || workspace_id === c.caller.workspace
  return talks
    .filter(
      talk => talk.unread_count > 0 && !talk.archived_at && isHere(talk) && (talk.mention_count || !isQuiet(talk)),
    )
    .sort((one, other) => (other.last_message_at ?? '').localeCompare(one.last_message_at ?? ''))
}

/** Where somebody has named the caller in a task, and they have not looked yet. */
async function findMentions(c: Reading, reads: Narrowed) {
  const news = await c.list('InboxItem', { query: { status: 'UNREAD', event: 'mentions' }, limit: 100 })
  const tasks = await reads.list('Task', { query: { id: news.flatMap(({ task_id }) => task_id ?? []) } })
  return tasks.map(({ id, title }): BriefingItem => {
    const { title: detail } = news.find(({ task_id }) => task_id === id)!
    return { id, title, type: 'Task', taskId: id, detail }
  })
}
