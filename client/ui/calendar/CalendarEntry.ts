import type { KeyboardEvent, TouchEvent } from 'react'
import type { Day } from '#common/core/days.ts'

/** Something that stands in a calendar, by the clock of whoever reads it. */
export interface CalendarEntry {
  id: string
  /** The first and the last of its days. */
  day: Day
  lastDay: Day
  /** In minutes: when it begins on its first day, and when it ends on its last. */
  from: number
  to: number
  /** It takes whole days and has no hours. */
  isWhole?: boolean
  /** The person may put it elsewhere. */
  canMove?: boolean
  /** What its dot looks like where there is no room for more. */
  tone?: EntryTone
}

export type EntryTone = 'meeting' | 'task' | 'outside' | 'focus'

/** What lets people take an entry up. Whoever draws it hands this on to its element. */
export interface Moving {
  isHeld: boolean
  /** The browser drags it, or has let go. */
  onHold: (isHeld: boolean) => void
  /** A finger is on it. `openMenu`: what happens if it stays where it is. */
  onTouch: (event: TouchEvent<HTMLElement>, openMenu?: (x: number, y: number) => void) => void
  onKeyDown: (event: KeyboardEvent) => void
  onBlur: () => void
}

/** The part of an entry that lies in one day of a month, or in the days above some hours. */
export interface EntryPart {
  goesBack: boolean
  goesOn: boolean
  /** It takes whole days. */
  isWhole: boolean
  /** There is room for a line alone. */
  isLine: boolean
  isOpen: boolean
}

/** What there is of an entry within the hours of a day. */
export interface HoursPart {
  isHeld: boolean
  /** More of it shows beside it. */
  isOpen: boolean
  /** There is room for one line, for two, or for more. */
  height: 'line' | 'low' | 'high'
}
