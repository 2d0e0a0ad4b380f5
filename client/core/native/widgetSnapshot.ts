// What the widgets on a person's home screen or widgets board show. The service worker reads it too.

export const WIDGET_KINDS = ['today', 'meetings', 'inbox', 'quick'] as const
export type WidgetKind = (typeof WIDGET_KINDS)[number]

export type WidgetLanguage = 'en' | 'fa' | 'tr'

export interface WidgetAction {
  label: string
  /** Inside the application. */
  path: string
  icon: WidgetKind | 'add' | 'calendar'
}

export interface WidgetCard {
  title: string
  /** The main figure as it is shown, or an empty text, as for all texts below. */
  value: string
  label: string
  detail: string
  secondaryValue: string
  secondaryLabel: string
  /** The figure needs attention. */
  warning: boolean
  updated: string
  /** In milliseconds since 1970. After it only the title is shown. */
  validUntil: number
  path: string
  /** Three at most. */
  actions: WidgetAction[]
}

type WidgetColor = 'accent' | 'surface' | 'text' | 'muted' | 'warning' | 'info' | 'soft'
/** Each as `#0a0b0c`. */
export type WidgetAppearance = Partial<Record<WidgetColor, string | null>>

export interface WidgetSnapshot {
  version: 1
  language: WidgetLanguage
  appearance: WidgetAppearance | null
  validUntil: number
  /** "Open Ririda to refresh" and "Open Ririda" in the language of the snapshot. */
  refresh: string
  open: string
  cards: Partial<Record<WidgetKind, WidgetCard>>
}

/** Characters of its JSON. */
const LONGEST_SNAPSHOT = 8192

/** The snapshot as it is stored, or null for one that no widget would take. */
export function writeSnapshot(snapshot: WidgetSnapshot) {
  const json = JSON.stringify(snapshot)
  return snapshot.version === 1 && json.length <= LONGEST_SNAPSHOT ? json : null
}
