import type { WidgetAction, WidgetKind, WidgetLanguage, WidgetSnapshot } from '#client/core/native/widgetSnapshot.ts'

/** Where the actions of a widget lead, by their verbs in the card. */
export const destinations = {
  tasks: '/MyTasks',
  today: '/MyTasks?tab=today-overdue',
  create: '/MyTasks?widgetAction=new-task',
  meetings: '/Meet',
  inbox: '/Inbox',
  calendar: '/Calendar',
}
export type Verb = keyof typeof destinations

const verbs = Object.keys(destinations) as Verb[]
const verbFor = (path: string) => verbs.find(verb => destinations[verb] === path) ?? 'inbox'

/** Until the application has written a snapshot. The worker knows no other texts. */
const fallbackTexts: Record<WidgetLanguage, Record<WidgetKind | 'open' | 'refresh', string>> = {
  en: {
    today: 'Today & Overdue',
    meetings: 'Next Meetings',
    inbox: 'Inbox',
    quick: 'Quick Actions',
    open: 'Open Ririda',
    refresh: 'Open Ririda to refresh',
  },
  fa: {
    today: 'امروز و عقب‌افتاده',
    meetings: 'جلسه‌های بعدی',
    inbox: 'صندوق ورودی',
    quick: 'اقدام‌های سریع',
    open: 'باز کردن ریریدا',
    refresh: 'برای تازه‌سازی، ریریدا را باز کنید',
  },
  tr: {
    today: 'Bugün ve Gecikenler',
    meetings: 'Sıradaki Toplantılar',
    inbox: 'Gelen Kutusu',
    quick: 'Hızlı İşlemler',
    open: 'Ririda’yı aç',
    refresh: 'Yenilemek için Ririda’yı açın',
  },
}

interface Surroundings {
  now: number
  /** Of the system, as `tr-TR`. */
  language: string
  origin: string
}

/** What is shown in one widget: the snapshot's card while it is fresh, else its title and a way into the application. */
export function readCard(kind: WidgetKind, snapshot: WidgetSnapshot | null, { now, language }: Surroundings) {
  const primary = language.toLowerCase().split('-')[0]
  const shown = snapshot?.language ?? (primary === 'fa' || primary === 'tr' ? primary : 'en')
  const texts = fallbackTexts[shown] ?? fallbackTexts.en
  const stored = snapshot?.cards[kind]
  const isFresh = !!snapshot && !!stored && Math.min(snapshot.validUntil, stored.validUntil) > now
  const card = isFresh ? stored : null
  const open: WidgetAction = { label: snapshot?.open || texts.open, path: '/Inbox', icon: 'inbox' }
  return {
    card,
    isRtl: shown === 'fa',
    title: stored?.title || texts[kind],
    label: card ? card.label : snapshot?.refresh || texts.refresh,
    actions: card?.actions.length ? card.actions.slice(0, 3) : [open],
  }
}

/** What the card's template is filled with. `badge` and `backdrop` are painted pictures, or empty texts. */
export function cardData(
  kind: WidgetKind,
  { card, isRtl, title, label, actions }: ReturnType<typeof readCard>,
  art: { badge: string; backdrop: string; icons: string[] },
  origin: string,
) {
  const favicon = `${origin}/branding/ririda-favicon-32.png`
  const { value = '', detail = '', updated = '', secondaryValue = '', secondaryLabel = '' } = card ?? {}
  return {
    rtl: isRtl,
    artworkAlignment: isRtl ? 'left' : 'right',
    backdrop: art.backdrop,
    brand: art.badge || favicon,
    detailColor: card?.warning ? 'Attention' : 'Default',
    title,
    quickActions: kind === 'quick',
    compactDetail: kind === 'today',
    tally: kind === 'today' && !!secondaryValue,
    value,
    label,
    detail,
    updated,
    secondaryValue,
    secondaryLabel,
    actions: actions.map((action, index) => {
      const verb = verbFor(action.path)
      return {
        label: action.label,
        primary: index < 2,
        verb,
        iconUrl: kind === 'quick' ? art.icons[index] || favicon : '',
        url: origin + destinations[verb],
      }
    }),
    hasValue: !!value,
    hasLabel: !!label,
    hasDetail: !!detail,
    hasUpdated: !!updated,
  }
}
