import type { CrmRecordKind } from '#common/crm/records/records.ts'

export const OFFLINE_PACK_FORMAT = 'RIRIDA_OFFLINE_RECORDS_V1'
export const MOST_OFFLINE_RECORDS = 20
/** How many letters people can write for a record while they are without a connection: a new title, or a note. */
export const OFFLINE_EDIT_LENGTHS = { RENAME: 200, NOTE: 12_000 } as const

export interface OfflineEdit {
  operation: keyof typeof OFFLINE_EDIT_LENGTHS
  body: string
}

/** What somebody takes along of a record. */
export interface OfflineRecordItem {
  id: string
  /** The instant of its last change, in ms. What is changed offline is refused if somebody has changed the record since. */
  revision: number
  kind: CrmRecordKind
  title: string
  customerName: string
  canEdit: boolean
  /** What they have changed since. */
  edit?: OfflineEdit | null
}

/** Lies in an encrypted file on somebody's device, for some hours. */
export interface OfflineRecordPack {
  format: typeof OFFLINE_PACK_FORMAT
  packId: string
  /** In ms. */
  expiresAt: number
  items: OfflineRecordItem[]
}
