import type { CrmField } from '#common/crm/records/fields.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** What has been made of some fields, by their names. */
export type FieldChanges = Readonly<Record<string, { from: unknown; to: unknown } | undefined>>

/**
 * All that can be told of a customer or a record, with what is told of it. A feature adds its own here, tells of them in its
 * `offerToTimeline.ts`, and says in a file `….activity.tsx` how they read.
 */
export interface CrmActivities {
  /** From nothing to what stood there then. */
  CREATED: { changed?: FieldChanges }
  UPDATED: { changed: FieldChanges }
  NOTE_ADDED: { body: string }
}
export type CrmActivityKind = keyof CrmActivities

/** What is told of everything. */
export interface Happened {
  id: string
  created_date: string
  /** Who has done it, by e-mail. */
  created_by: string
  /** Missing if it is the customer itself. */
  record?: { id: string; kind: CrmRecordKind; title: string }
}

/** Something that has happened with a customer, or with one of the records around it. */
export type CrmActivityEvent<Kind extends CrmActivityKind = CrmActivityKind> = {
  [Each in Kind]: Happened & { kind: Each } & CrmActivities[Each]
}[Kind]

/** Long texts, and the ways to reach somebody, change without their old and new words. */
const untold = ['textarea', 'contacts']

/** Whether timelines tell what stood in a field before. */
export const isTold = ({ uses, type }: CrmField) => uses.includes('history') && !untold.includes(type)
