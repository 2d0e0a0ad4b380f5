import type {
  WidgetAction,
  WidgetAppearance,
  WidgetCard,
  WidgetKind,
  WidgetSnapshot,
} from '#client/core/native/widgetSnapshot.ts'
import { textIn } from '#client/widgets/copy.ts'
import { destinations } from '#client/widgets/windows/cardData.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

const FRESH_MS = 2 * 3_600_000

/** When the data was current, in milliseconds since 1970, as all times here. */
interface Read {
  at: number
}

interface Summary {
  language: Language
  /** Of the person. Without one, or with one that the device does not know, it is the device's. */
  timeZone?: string | null
  appearance: WidgetAppearance
  /** What the person may see and do in the open workspace. */
  access: { tasks: boolean; meetings: boolean; calendar: boolean; create: boolean }
  tasks: (Read & { today: number; overdue: number }) | null
  /** When each begins, the earliest first: those of the whole day, and what comes after it. */
  meetings: (Read & { starts: readonly number[] }) | null
  /** `partial`: there may be more than these. */
  inbox: (Read & { count: number; partial: boolean }) | null
  now?: number
}

type Content = Partial<WidgetCard> & { at: number; until: number }

/** What the widgets outside of the application show, until somebody opens it again or the data is too old. */
export function buildSystemWidgetSummary(summary: Summary): WidgetSnapshot {
  const { language, appearance, access, now = Date.now() } = summary
  const t = textIn(language)
  const timeZone = summary.timeZone && isTimeZone(summary.timeZone) ? summary.timeZone : undefined
  const format = (at: number, options: Intl.DateTimeFormatOptions) => formatDate(at, language, { ...options, timeZone })
  const clock = (at: number) => format(at, { timeStyle: 'short' })
  const dayOf = (at: number) => clockIn(timeZone, new Date(at)).day
  const number = (value: number) => value.toLocaleString(language)
  const midnight = new Date(now).setHours(24, 0, 0, 0)

  const isFresh = ({ at }: Read) => at <= now && at >= now - FRESH_MS
  const fresh = <Kind extends Read>(read: Kind | null) => (read && isFresh(read) ? read : null)
  const isOfToday = ({ at }: Read) => new Date(at).toDateString() === new Date(now).toDateString()

  const open: WidgetAction = { label: t('Open Ririda'), path: destinations.inbox, icon: 'inbox' }
  const actions = {
    create: { label: t('New task'), path: destinations.create, icon: 'add' },
    tasks: { label: t('My Tasks'), path: destinations.tasks, icon: 'today' },
    today: { label: t('My Tasks'), path: destinations.today, icon: 'today' },
    calendar: { label: t('Calendar'), path: destinations.calendar, icon: 'calendar' },
    meetings: { label: t('Next Meetings'), path: destinations.meetings, icon: 'meetings' },
    inbox: { label: t('Inbox'), path: destinations.inbox, icon: 'inbox' },
  } satisfies Record<string, WidgetAction>

  function card(title: string, isAllowed: boolean, action: WidgetAction, content?: Content | null): WidgetCard {
    const { at, until, ...shown } = (isAllowed && content) || { at: 0, until: now + FRESH_MS }
    return {
      title,
      value: '',
      label: isAllowed ? t('Open Ririda to refresh') : t('Unavailable in this workspace'),
      detail: '',
      secondaryValue: '',
      secondaryLabel: '',
      warning: false,
      ...shown,
      updated: at ? t('As of {0}', clock(at)) : '',
      validUntil: until,
      path: isAllowed ? action.path : open.path,
      actions: [isAllowed ? action : open],
    }
  }

  const tasks = fresh(summary.tasks)
  const today = tasks &&
    isOfToday(tasks) && {
      value: number(tasks.today),
      label: t('Due today'),
      detail: t('{0} overdue', number(tasks.overdue)),
      secondaryValue: number(tasks.overdue),
      secondaryLabel: t('overdue'),
      warning: tasks.overdue > 0,
      at: tasks.at,
      until: Math.min(tasks.at + FRESH_MS, midnight),
    }

  function describeMeetings({ starts, at }: NonNullable<Summary['meetings']>): Content {
    const next = starts.find(start => start > now)
    const count = number(starts.filter(start => dayOf(start) === dayOf(now)).length)
    const day = next && format(next, { weekday: 'short', month: 'short', day: 'numeric' })
    return {
      value: next ? clock(next) : '',
      label: day ? t('Next meeting · {0}', day) : t('No upcoming meetings'),
      detail: t('Meetings today · {0}', count),
      secondaryValue: count,
      secondaryLabel: t('Meetings today'),
      at,
      until: Math.min(at + FRESH_MS, next ?? Infinity, midnight),
    }
  }
  const meetings = fresh(summary.meetings)

  const inbox = fresh(summary.inbox)
  const unread = inbox && {
    value: number(inbox.count) + (inbox.partial ? '+' : ''),
    label: inbox.count ? t('Unread') : t('You’re caught up'),
    at: inbox.at,
    until: inbox.at + FRESH_MS,
  }

  const quick = [
    access.create && actions.create,
    access.tasks && actions.tasks,
    access.calendar && actions.calendar,
    access.meetings && actions.meetings,
    access.tasks && actions.inbox,
  ].filter(action => !!action)

  return {
    version: 1,
    language,
    appearance,
    validUntil: now + FRESH_MS,
    refresh: t('Open Ririda to refresh'),
    open: open.label,
    cards: {
      today: card(t('Today & Overdue'), access.tasks, actions.today, today || null),
      meetings: card(t('Next Meetings'), access.meetings, actions.meetings, meetings && describeMeetings(meetings)),
      inbox: card(t('Inbox'), access.tasks, actions.inbox, unread),
      quick: {
        ...card(t('Quick Actions'), true, open),
        label: '',
        actions: quick.length ? quick.slice(0, 3) : [open],
      },
    } satisfies Record<WidgetKind, WidgetCard>,
  }
}
