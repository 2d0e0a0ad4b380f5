import type { SharedKind } from '#common/sharing/functions.ts'

/** What somebody would like to do with an item: see it, or change it too. */
export type AskedAccess = 'VIEW' | 'EDIT'

/** ONCE waits until the person opens the item. From then on it is a SESSION, and USED at its end. */
export type ItemAccessStatus = 'PENDING' | 'DENIED' | 'ONCE' | 'ALWAYS' | 'SESSION' | 'USED' | 'REVOKED'

interface Asked {
  kind: SharedKind
  action: AskedAccess
  status: ItemAccessStatus
  /** The instant at which a SESSION ends. */
  valid_until?: string | null
}

declare module '#common/core/records.ts' {
  interface Records {
    /** What a person has asked for. It belongs to them alone, and is there for items that do not exist just the same. */
    AccessRequest: Asked & {
      /** As the person knows the item: by its id, or by the code of a task. */
      item: string
      /** It was opened in another workspace, to which the person is invited. */
      is_elsewhere?: boolean
    }
    /** The same for those who decide about the item. */
    ItemAccessRequest: Asked & {
      item_id: string
      requester_email: string
      /** The workspace in which the person has asked, if that is not the item's: they are no member here. */
      asked_from?: string | null
      /** The level that the person held on the item by name before, and gets back when this ends. */
      earlier_level?: string | null
    }
  }
}
